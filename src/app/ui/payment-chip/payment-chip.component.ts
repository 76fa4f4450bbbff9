import { Component, computed, inject, input } from '@angular/core';
import { Check } from 'lucide';

import type { TextKey } from '../../core/i18n/dictionary';
import { TranslationService } from '../../core/i18n/translation.service';
import { amountsUnbroken } from '../../core/money/amount-text';
import type { PaymentState } from '../../core/money/payment-status';
import { IconDirective } from '../icon/icon.directive';

const looks: Partial<Record<PaymentState, { label: TextKey; hint: TextKey; tone: string }>> = {
  PAID: { label: 'paid', hint: 'fullyPaid', tone: 'ok' },
  PARTIAL: { label: 'partial', hint: 'partial', tone: 'warn' },
  UNPAID: { label: 'unpaid', hint: 'unpaid', tone: 'bad' },
};

/** Whether a sale or purchase is paid. A state that is unknown here shows nothing. */
@Component({
  selector: 'app-payment-chip',
  imports: [IconDirective],
  template: `
    @if (look(); as look) {
      <span class="chip" [class]="'tone-' + look.tone" [title]="hint() || texts.instant(look.hint)">
        @if (state() === 'PAID') {
          <svg [appIcon]="icons.check" class="i i--s"></svg>
        }
        {{ texts.instant(look.label) }}
        @if (detail()) {
          <span class="n" [class.long]="detail().length > 30">{{ amountsUnbroken(detail()) }}</span>
        }
      </span>
    } @else if (state() === 'NA') {
      <span class="muted" aria-hidden="true">—</span>
    }
  `,
  styles: `
    @media (max-width: 1100px) {
      .chip:has(.n) {
        flex-wrap: wrap;
      }
    }
    /* Two amounts of a billion take two lines. */
    .long {
      inline-size: min-content;
      padding-block: 3px;
      white-space: normal;
    }
  `,
})
export class PaymentChipComponent {
  protected readonly icons = { check: Check };
  protected readonly amountsUnbroken = amountsUnbroken;

  readonly state = input.required<PaymentState>();
  /** Paid, but a part of it only because the rest was given up. */
  readonly writtenOff = input(false);
  /** Amounts beside the word. */
  readonly detail = input('');
  /** What the chip says when the pointer rests on it; left out, its own words. */
  readonly hint = input('');

  protected readonly texts = inject(TranslationService);
  protected readonly look = computed(() =>
    this.writtenOff() && this.state() === 'PAID'
      ? ({ label: 'paidRemainderWrittenOff', hint: 'writtenOffShort', tone: 'info' } as const)
      : looks[this.state()],
  );
}
