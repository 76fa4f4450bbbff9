import { inject, Pipe, type PipeTransform } from '@angular/core';

import { CurrencyService } from '../../core/money/currency.service';

// Impure, all of them: the display currency, the rate and the configuration change the text too.

/** What a table shows where there is no amount. */
const MISSING = '—';

type Amount = number | null | undefined;

/** A base amount in the display currency. */
@Pipe({ name: 'money', pure: false })
export class MoneyPipe implements PipeTransform {
  private readonly currency = inject(CurrencyService);

  transform(amount: Amount, fixed = false): string {
    return amount == null ? MISSING : this.currency.format(amount, fixed);
  }
}

/** A base amount in the base currency. */
@Pipe({ name: 'baseMoney', pure: false })
export class BaseMoneyPipe implements PipeTransform {
  private readonly currency = inject(CurrencyService);

  transform(amount: Amount, fixed = false): string {
    return amount == null ? MISSING : this.currency.formatBase(amount, fixed);
  }
}

/** An amount in the currency that its document was made in. */
@Pipe({ name: 'moneyIn', pure: false })
export class MoneyInPipe implements PipeTransform {
  private readonly currency = inject(CurrencyService);

  transform(amount: Amount, code: string, fixed = false): string {
    return amount == null ? MISSING : this.currency.formatInCurrency(amount, code, fixed);
  }
}
