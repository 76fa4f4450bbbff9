/*
 * Shows and edits the profile of one member for a dialog that does the saving. It sends nothing
 * and checks nothing itself; it only adds the choice of gender, today's date and the age beside
 * the birth date.
 */
import { Component, inject, input, model } from '@angular/core';
import { ChevronDown } from 'lucide';

import { ageOn } from '../../../core/days/calendar';
import type { TextKey } from '../../../core/i18n/dictionary';
import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { MemberProfile } from '../../../core/records/gym';
import { FocusSoonDirective } from '../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../ui/field/field.component';
import { LatinDigitsDirective } from '../../../ui/form/latin-digits.directive';
import { ScannedTextDirective } from '../../../ui/form/scanned-text.directive';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { todayIsoDate } from '../gym-rules';

/** The fields of one member. They write straight into the record that the dialog around them saves. */
@Component({
  selector: 'app-gym-member-form',
  imports: [
    FieldComponent,
    FocusSoonDirective,
    IconDirective,
    LatinDigitsDirective,
    ScannedTextDirective,
    TextDirective,
  ],
  templateUrl: './gym-member-form.component.html',
  styleUrl: './gym-member-form.component.css',
})
export class GymMemberFormComponent {
  protected readonly icons = { chevronDown: ChevronDown };

  /**
   * The fields change this object in place. The surrounding dialog must therefore save the very
   * object it passed in, not a copy taken earlier.
   */
  readonly model = input.required<MemberProfile>();
  /** The fields that a quick enrolment does without are unfolded. */
  readonly showExtra = model(false);

  protected readonly texts = inject(TranslationService);
  protected readonly genders: readonly [MemberProfile['gender'], TextKey][] = [
    ['MALE', 'gymGender_MALE'],
    ['FEMALE', 'gymGender_FEMALE'],
  ];

  /**
   * A getter, so a form left open past midnight gets the new day at the next check.
   */
  protected get today(): string {
    return todayIsoDate();
  }

  protected get birthDateLabel(): string {
    const label = this.texts.instant('gymBirthDate');
    const n = ageOn(this.today, this.model().birthDate);
    // Without an age the label stands alone; otherwise the age follows in brackets. The test is
    // for null, so an age of 0 is shown too.
    return n === null ? label : `${label} (${fillText(this.texts.instant('gymAgeYears'), { n })})`;
  }
}
