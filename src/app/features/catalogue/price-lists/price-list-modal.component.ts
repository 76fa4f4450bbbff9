/*
 * Edits the names, description and default flag of a price list, or creates one when `list` is
 * null. `edit` is started on init and wraps the request on saving, giving it the revision to send.
 * Name errors stay hidden until a field is touched; `save` marks both names as touched and goes no
 * further while one is too short.
 */
import { Component, inject, input, type OnInit, output, signal } from '@angular/core';
import { Tag } from 'lucide';

import { PriceListService } from '../../../core/data/price-list.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { PriceList } from '../../../core/records/catalogue';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { FormSaving } from '../../../ui/form/form-saving';
import { fieldsForm, RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { TextDirective } from '../../../ui/form/text.directive';

/**
 * Counted in characters for each of the two names: 1 is refused, 2 pass.
 */
const SHORTEST_NAME = 2;

/** Names a price list, new or old, and says whether its prices are the usual ones. */
@Component({
  selector: 'app-price-list-modal',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    SubmitDirective,
    TextDirective,
  ],
  templateUrl: './price-list-modal.component.html',
  styles: `
    form {
      display: grid;
      gap: 14px;
    }
  `,
})
export class PriceListModalComponent implements OnInit {
  /** Null for a new one. */
  readonly list = input.required<PriceList | null>();
  readonly closed = output();

  private readonly priceLists = inject(PriceListService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = Tag;

  protected readonly nameEn = signal('');
  protected readonly nameAr = signal('');
  protected readonly description = signal('');
  protected readonly isDefault = signal(false);
  protected readonly touched = signal({ nameEn: false, nameAr: false });
  /**
   * Maps a record to form values and ties each value to its signal and a text key. The defaults
   * let an empty object stand for a new list: names and description empty, the flag false.
   */
  private readonly edit = new RecordEdit(
    fieldsForm(
      ({ nameEn = '', nameAr = '', description, isDefault = false }: Partial<PriceList>) => ({
        nameEn,
        nameAr,
        description: description ?? '',
        isDefault,
      }),
      {
        nameEn: [this.nameEn, 'priceListNameEn'],
        nameAr: [this.nameAr, 'priceListNameAr'],
        description: [this.description, 'description'],
        isDefault: [this.isDefault, 'default'],
      },
    ),
  );
  protected readonly saving = new FormSaving();

  ngOnInit(): void {
    const list = this.list();
    // A new list starts from an empty object and passes null, so nothing is fetched for it; an
    // existing one comes with a request for its current record.
    this.edit.begin(list ?? {}, list && this.priceLists.getById(list.id));
  }

  protected isValid(): boolean {
    return [this.nameEn(), this.nameAr()].every((name) => name.length >= SHORTEST_NAME);
  }

  protected nameError(field: 'nameEn' | 'nameAr'): string {
    const isMissing = this.touched()[field] && this[field]().length < SHORTEST_NAME;
    return isMissing ? this.texts.instant('nameRequired') : '';
  }

  protected touch(field: 'nameEn' | 'nameAr'): void {
    // A new object, since a signal compares by identity and would not notify if the old one were
    // changed in place.
    this.touched.update((touched) => ({ ...touched, [field]: true }));
  }

  protected save(): void {
    // Makes the errors of both names visible even if the user never entered the fields.
    this.touched.set({ nameEn: true, nameAr: true });
    if (!this.isValid()) return;
    const list = this.list();
    const request = this.edit.save((revision) => {
      const body = {
        nameEn: this.nameEn(),
        nameAr: this.nameAr(),
        description: this.description(),
        isDefault: this.isDefault(),
        revision,
      };
      // The same body serves both calls; just the presence of a list decides between update and
      // create.
      return list ? this.priceLists.update(list.id, body) : this.priceLists.create(body);
    });
    this.saving.send(request, this.texts.instant('priceListNotSaved'), () => this.closed.emit());
  }
}
