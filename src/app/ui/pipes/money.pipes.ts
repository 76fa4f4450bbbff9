import { inject, Pipe, type PipeTransform } from '@angular/core';

import { CurrencyService } from '../../core/money/currency.service';
import type { Denomination } from '../../core/records/values';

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

  /** Documents without a currency were made in the base currency. */
  transform(amount: Amount, code: string | null | undefined, fixed = false): string {
    if (amount == null) return MISSING;
    return this.currency.formatInCurrency(amount, code ?? this.currency.getBaseCurrency(), fixed);
  }
}

/** A base amount of a sale or purchase, in its currency and at its rate, whatever the till shows today. */
@Pipe({ name: 'moneyOf', pure: false })
export class MoneyOfPipe implements PipeTransform {
  private readonly currency = inject(CurrencyService);

  transform(amount: Amount, document: Denomination, fixed = false): string {
    if (amount == null) return MISSING;
    const { currency } = this;
    const code = document.currencyMode ?? currency.getBaseCurrency();
    return currency.formatInCurrency(currency.toDocument(amount, document), code, fixed);
  }
}
