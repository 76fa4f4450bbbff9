/*
 * Lets the user choose the hour at which the cash book's day opens and the hour at which it
 * closes. Both selects show one shared signal: a new closing hour replaces just that part, while a
 * new opening hour goes through withOpenHour, which may move the closing hour as well. The stored
 * hours are handed to the edit when they arrive, and a submit sends the current hours together
 * with the revision that the edit supplies.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { BookOpen } from 'lucide';

import { formatHour12 } from '../../../core/days/business-hours';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { CashBookSettings } from '../../../core/records/settings';
import { CashBookSettingsService } from '../../../core/settings/cash-book-settings.service';
import { asFigure } from '../../../core/text/direction';
import { FieldComponent } from '../../../ui/field/field.component';
import { formIn, RecordEdit } from '../../../ui/form/record-edit';
import { SectionSaving } from '../section/section-saving';
import { SettingsFormComponent } from '../section/settings-form.component';
import { SettingsSectionComponent } from '../section/settings-section.component';
import { computeCloseHourOptions, hourOptions, withOpenHour } from './business-hours';

/**
 * The test is against null and not for a falsy value, because hour 0 is midnight and has to be
 * written out like any other hour.
 */
const hourText = (hour: number | null) => (hour === null ? '' : formatHour12(hour));

/** The hours that a day of the cash book has. */
@Component({
  selector: 'app-business-day',
  imports: [FieldComponent, SettingsFormComponent, SettingsSectionComponent],
  template: `
    <app-settings-section
      [icon]="icon"
      [heading]="texts.instant('cashBookSettingsSection')"
      [text]="texts.instant('cashBookSettingsDesc')"
    >
      <app-settings-form [saving]="saving" (submitted)="saveCashBookSettings()">
        <div class="pad fields">
          <app-field
            [label]="texts.instant('cashBookOpenHourLabel')"
            [hint]="texts.instant('cashBookOpenHourHint')"
          >
            <span class="input">
              <select #open (change)="onOpenHourChange(open.value)">
                <option value="" [selected]="hours().openHour === null">—</option>
                @for (hour of hourOptions; track hour) {
                  <option [value]="hour" [selected]="hour === hours().openHour">
                    {{ formatHour(hour) }}
                  </option>
                }
              </select>
            </span>
          </app-field>
          <app-field
            [label]="texts.instant('businessDayStartHourLabel')"
            [hint]="texts.instant('businessDayStartHourHint')"
          >
            <span class="input">
              <select #close (change)="onCloseHourChange(close.value)">
                @for (hour of closeHourOptions(); track hour) {
                  <option [value]="hour" [selected]="hour === hours().businessDayStartHour">
                    {{ formatHour(hour) }}
                  </option>
                }
              </select>
            </span>
          </app-field>
        </div>
      </app-settings-form>
    </app-settings-section>
  `,
})
export class BusinessDayComponent {
  private readonly settings = inject(CashBookSettingsService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = BookOpen;
  protected readonly hourOptions = hourOptions;
  /** A choice has no markup to hold "AM" at its place in Arabic. */
  protected readonly formatHour = (hour: number) => asFigure(formatHour12(hour));

  /**
   * Both hours sit in one value, so a change that moves the two of them is a single update. A null
   * opening hour stands for calendar days, where all 24 closing hours are on offer.
   */
  protected readonly hours = signal<CashBookSettings>({ openHour: null, businessDayStartHour: 0 });
  /** With a stored hour that is not offered any more: it stays until another one is chosen. */
  protected readonly closeHourOptions = computed(() => {
    const { openHour, businessDayStartHour } = this.hours();
    // The Set keeps the current hour from being listed twice. With opening hour 9 the offered
    // hours run from 10 to 4, so a stored 6 is added at the end; without it the select would have
    // no option to mark as selected.
    return [...new Set([...computeCloseHourOptions(openHour), businessDayStartHour])];
  });
  /**
   * An absent opening hour is read as null, since the empty option and computeCloseHourOptions
   * both test for null with ===, which undefined would not meet.
   */
  private readonly edit = new RecordEdit(
    formIn(
      this.hours,
      ({ openHour, businessDayStartHour }: CashBookSettings) => ({
        openHour: openHour ?? null,
        businessDayStartHour,
      }),
      {
        openHour: ['cashBookOpenHourLabel', hourText],
        businessDayStartHour: ['businessDayStartHourLabel', hourText],
      },
    ),
  );
  protected readonly saving = new SectionSaving(this.hours, this.edit);

  constructor() {
    this.saving.load(this.settings.present(), 'cashBookSettingsLoadFailed', (stored) =>
      this.edit.begin(stored),
    );
  }

  protected onOpenHourChange(chosen: string): void {
    // The empty choice is caught first, because Number('') is 0 and would open the day at
    // midnight. A closing hour that no longer fits moves to the first one offered: closing 20 with
    // a new opening of 22 becomes 23.
    this.hours.update((hours) => withOpenHour(hours, chosen === '' ? null : Number(chosen)));
  }

  protected onCloseHourChange(chosen: string): void {
    // The select hands over text, while the options are compared with === against numbers, so the
    // hour is converted before it is stored.
    this.hours.update((hours) => ({ ...hours, businessDayStartHour: Number(chosen) }));
  }

  protected saveCashBookSettings(): void {
    // Until the stored hours are there, the signal holds null and 0, and a save would send those
    // in place of the real ones.
    if (!this.saving.isLoaded()) return;
    this.saving.save(
      this.edit.save((revision) => this.settings.save({ ...this.hours(), revision })),
      'cashBookSettingsSaved',
      'cashBookSettingsSaveFailed',
    );
  }
}
