/*
 * Lets the user pick the supplier of the purchase or enter a new one in a small form. The choice
 * is not kept here but in the supplier part of the surrounding PurchaseScreen, from which the
 * request is later built. A new supplier is first created on the server, then added to that shared
 * list and chosen, and only then is the form closed and emptied.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  signal,
  viewChild,
} from '@angular/core';
import { Plus, Truck } from 'lucide';

import { SupplierService } from '../../../../core/data/supplier.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { accountRefusal } from '../../../../core/server/account-refusal';
import { phoneFault } from '../../../../core/text/phone';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FormSaving } from '../../../../ui/form/form-saving';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { PurchaseScreen } from '../purchase-screen';

/** Whom the goods come from; somebody new is entered on the spot. */
@Component({
  selector: 'app-supplier-choice',
  imports: [BusyComponent, FocusSoonDirective, IconDirective, SubmitDirective, TextDirective],
  templateUrl: './supplier-choice.component.html',
  styleUrl: './supplier-choice.component.css',
})
export class SupplierChoiceComponent {
  protected readonly icons = { plus: Plus, truck: Truck };

  private readonly service = inject(SupplierService);
  /**
   * The screen's own object, not a copy: a choice made here also loads the supplier's credit and
   * sets the currency of the purchase.
   */
  protected readonly supplier = inject(PurchaseScreen).supplier;
  protected readonly texts = inject(TranslationService);

  /**
   * As text for the choice in the template; no supplier is the empty text, which choose() turns
   * back into null.
   */
  protected readonly chosen = computed(() => String(this.supplier.supplierId() ?? ''));

  protected readonly showNewSupplierForm = signal(false);
  protected readonly newSupplierName = signal('');
  protected readonly newSupplierPhone = signal('');
  protected readonly newSupplierAddress = signal('');
  /**
   * Separate from the saving of the purchase, so a refused supplier does not show up as an error
   * of the purchase.
   */
  protected readonly saving = new FormSaving();
  protected readonly phoneFault = computed(() => phoneFault(this.newSupplierPhone(), this.texts));
  /**
   * A name of spaces only does not count, as it is trimmed before it is sent.
   */
  protected readonly canCreate = computed(
    () => this.newSupplierName().trim() !== '' && !this.phoneFault(),
  );

  private readonly opener = viewChild<ElementRef<HTMLElement>>('opener');
  private readonly injector = inject(Injector);

  protected choose(id: string): void {
    // "7" becomes 7. The empty text gives 0, and anything that is not a number gives NaN; both end
    // up as null, no supplier.
    this.supplier.choose(Number(id) || null);
  }

  protected closeNewSupplierForm(): void {
    this.saving.restart();
    this.showNewSupplierForm.set(false);
    this.newSupplierName.set('');
    this.newSupplierPhone.set('');
    this.newSupplierAddress.set('');
    // Focus has to wait until the view is drawn without the form. The injector is passed because
    // this runs outside construction, and without an opener in the view nothing happens.
    afterNextRender(() => this.opener()?.nativeElement.focus(), { injector: this.injector });
  }

  protected saveNewSupplier(): void {
    if (!this.canCreate()) return;
    const [phoneNumber, address] = [
      this.newSupplierPhone().trim(),
      this.newSupplierAddress().trim(),
    ];
    // Phone and address are left out when they are blank, rather than sent as empty texts.
    const body = {
      name: this.newSupplierName().trim(),
      ...(phoneNumber && { phoneNumber }),
      ...(address && { address }),
    };
    this.saving.send(
      this.service.create(body),
      (error) => accountRefusal(error, 'SUPPLIER', this.texts),
      (created) => {
        // Adding also chooses the new supplier. Both steps run on success only, so after a refusal
        // the form stays open with what was typed.
        this.supplier.add(created);
        this.closeNewSupplierForm();
      },
    );
  }
}
