/*
 * Shows the answer to a check-in. Tone, sign, words and note are all computed from the `result`
 * input, so a new answer changes them together. The component sends nothing itself: its outputs
 * tell the parent what was asked for. The tone also becomes a class of the host element, for the
 * styles to use.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { Check, HandCoins, IdCard, Info, RefreshCw, TriangleAlert, X } from 'lucide';

import { fillText } from '../../../core/i18n/fill-text';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { CheckInResult, Member, Subscription } from '../../../core/records/gym';
import { PermissionsService } from '../../../core/session/permissions.service';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyPipe } from '../../../ui/pipes/money.pipes';
import { FaceComponent } from '../face.component';
import {
  daysPercent,
  daysTone,
  percentOf,
  resultTone,
  SOON_DAYS,
  statusTone,
  time,
} from '../gym-rules';

/** From here on the words are set smaller, so that they stay on two lines. */
const LONG = 18;

/**
 * What the door says, to be read from two metres: the sign means yes or no, the words say why. It is
 * the one place where a tone fills a surface.
 */
@Component({
  selector: 'app-verdict',
  imports: [AmountComponent, FaceComponent, IconDirective, MoneyPipe],
  templateUrl: './verdict.component.html',
  styleUrls: ['../gym.css', './verdict.component.css'],
  host: { '[class]': '"tone-" + tone()' },
})
export class VerdictComponent {
  protected readonly icons = { handCoins: HandCoins, idCard: IdCard, refreshCw: RefreshCw };

  readonly result = input.required<CheckInResult>();
  readonly member = input.required<Member>();
  readonly busy = input.required<boolean>();
  readonly overridden = output();
  readonly renewed = output();
  readonly paid = output();
  readonly opened = output();

  protected readonly texts = inject(TranslationService);
  /**
   * Read once, at creation: a later change of rights does not reach a verdict already on show.
   */
  protected readonly isAdmin = inject(PermissionsService).isAdmin();

  protected readonly tone = computed(() => resultTone(this.result().result));
  /**
   * Goes by `admitted` and not by the tone: someone let in with a warning still gets the tick, and
   * `caveat` adds the second icon.
   */
  protected readonly sign = computed(() => (this.result().admitted ? Check : X));
  protected readonly caveat = computed(() => {
    const tone = this.tone();
    return tone === 'warn' ? TriangleAlert : tone === 'info' ? Info : null;
  });
  /**
   * The key is built from the result, as in `gymResult_DENIED_EXPIRED`, so a new result needs a
   * text under its own key.
   */
  protected readonly words = computed(() =>
    this.texts.translate(`gymResult_${this.result().result}`),
  );
  /**
   * Measures the translated words, so the same result may be long in one language only: 18
   * characters are not yet long, 19 are.
   */
  protected readonly isLong = computed(() => this.words().length > LONG);
  protected readonly note = computed(() => {
    const { result, checkIn } = this.result();
    if (result !== 'ALREADY_CHECKED_IN') return '';
    const text = this.texts.instant('gymAlreadyCheckedInNote');
    return fillText(text, { time: time(checkIn.checkedInAt) });
  });
  /**
   * Anyone refused is offered a renewal, even without a subscription. Anyone admitted is offered
   * it only with a subscription that has `SOON_DAYS` or fewer left.
   */
  protected readonly offersRenewal = computed(() => {
    const { admitted, subscription } = this.result();
    return !admitted || (!!subscription && subscription.daysLeft <= SOON_DAYS);
  });

  /**
   * A template reaches only members of its class, so the imported functions are repeated as
   * fields.
   */
  protected readonly time = time;
  protected readonly statusTone = statusTone;
  protected readonly daysTone = daysTone;
  protected readonly daysPercent = daysPercent;

  /** The share that is used. */
  protected visitsPercent({ visitsUsed, visitLimit }: Subscription): number {
    return percentOf(visitsUsed, visitLimit);
  }

  protected isRunning({ status }: Subscription): boolean {
    // Grace counts as running, as it does in `daysLeft` of `GymCheckInComponent`; the two should
    // change together.
    return status === 'ACTIVE' || status === 'GRACE';
  }
}
