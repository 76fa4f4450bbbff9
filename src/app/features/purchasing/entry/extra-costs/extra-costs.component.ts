/*
 * Lets extra costs be added to the purchase, with a free label or a preset one. The costs
 * themselves live in the totals of the injected PurchaseScreen; only whether the section was
 * opened by hand is kept here. Adding one changes the totals first and moves the focus once the
 * new row is drawn.
 */
import {
  afterNextRender,
  Component,
  computed,
  ElementRef,
  inject,
  Injector,
  signal,
} from '@angular/core';
import { ChevronDown, Plus, X } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import { AmountComponent } from '../../../../ui/amount/amount.component';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { MoneyInPipe } from '../../../../ui/pipes/money.pipes';
import { PurchaseScreen } from '../purchase-screen';

/** What the goods cost besides: transport, customs and the like. */
@Component({
  selector: 'app-extra-costs',
  imports: [AmountComponent, IconDirective, MoneyInPipe, NumberDirective, TextDirective],
  templateUrl: './extra-costs.component.html',
  styleUrl: './extra-costs.component.css',
})
export class ExtraCostsComponent {
  protected readonly icons = { chevronDown: ChevronDown, plus: Plus, x: X };

  private readonly screen = inject(PurchaseScreen);
  protected readonly totals = this.screen.totals;
  protected readonly code = this.screen.currency.code;
  protected readonly texts = inject(TranslationService);

  protected readonly extraCostPresetKeys = [
    'extraCostShipping',
    'extraCostCustoms',
    'extraCostClearance',
    'extraCostTransport',
    'extraCostInsurance',
  ] as const;

  protected readonly extraCostsOpen = signal(false);
  /**
   * Once there is a cost the section stays visible, whatever extraCostsOpen says.
   */
  protected readonly extraCostsShown = computed(
    () => this.extraCostsOpen() || this.totals.extraCosts().length > 0,
  );

  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);

  /** What is still to be typed has the focus: the name, or after a chosen one the amount. */
  protected add(label = ''): void {
    this.totals.addExtraCost(label);
    // Counts from the end, as the new row's inputs come last: with four inputs, a preset label
    // leads to index 3, an empty one to index 2.
    const focus = () => {
      const fields = this.host.querySelectorAll('input');
      fields[fields.length - (label ? 1 : 2)]?.focus();
    };
    // The new row has no inputs until Angular has rendered it.
    afterNextRender(focus, { injector: this.injector });
  }
}
