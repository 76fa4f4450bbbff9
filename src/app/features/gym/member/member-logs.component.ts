/*
 * Gives the template one member's detail, the tones for its states and a short form for times; it
 * loads and changes nothing itself.
 */
import { Component, inject, input } from '@angular/core';

import { TranslationService } from '../../../core/i18n/translation.service';
import type { MemberDetail } from '../../../core/records/gym';
import type { DateTime } from '../../../core/records/values';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { resultTone, statusTone } from '../gym-rules';

/** What has been with a member: subscriptions, visits, who did what, and pauses. */
@Component({
  selector: 'app-member-logs',
  imports: [AmountComponent, MoneyPipe],
  templateUrl: './member-logs.component.html',
  styleUrls: ['../gym.css', './member-logs.component.css'],
})
export class MemberLogsComponent {
  readonly detail = input.required<MemberDetail>();

  protected readonly texts = inject(TranslationService);
  /**
   * A template reaches only what the class holds, so the imported functions are kept as fields.
   */
  protected readonly statusTone = statusTone;
  protected readonly resultTone = resultTone;

  /** 2026-03-07 21:05 */
  protected dateTime(at: DateTime | null | undefined): string {
    // Cut as text, without a Date, so no time zone shifts the hour. A missing time gives an empty
    // text.
    return at?.slice(0, 16).replace('T', ' ') ?? '';
  }
}
