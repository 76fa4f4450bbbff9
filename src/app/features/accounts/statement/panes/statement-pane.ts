/*
 * Gives the panes of a statement their shared base: the required statement input, the injected
 * services and short helpers bound to that statement. Texts of money go through StmtPrint, which
 * picks the currency, while signs and tones start from CurrencyService. As the helpers read the
 * statement signal, a computed that calls them is worked out again when the statement changes.
 */
import { computed, Directive, inject, input } from '@angular/core';

import type { TextKey } from '../../../../core/i18n/dictionary';
import { fillText } from '../../../../core/i18n/fill-text';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { CurrencyService } from '../../../../core/money/currency.service';
import { balanceTone } from '../../../../core/numbers/numbers';
import type { DetailedStatement } from '../../../../core/records/accounts';
import { StmtPrint } from '../stmt-print';

/** What all tabs of a statement can say. */
@Directive()
export abstract class StatementPane {
  readonly statement = input.required<DetailedStatement>();

  protected readonly texts = inject(TranslationService);
  protected readonly currency = inject(CurrencyService);
  protected readonly stmtPrint = inject(StmtPrint);
  protected readonly isSupplier = computed(() => this.stmtPrint.isSupplier(this.statement()));

  protected money(amount: number): string {
    return this.stmtPrint.money(this.statement(), amount);
  }

  /** -1, 0 or 1, judged by the amount as it is shown. */
  protected amountSign(amount: number): number {
    const currency = this.stmtPrint.statementCurrency(this.statement());
    // Null, which stands for the base currency, is passed as undefined, as if the argument were
    // left out.
    return this.currency.baseAmountSign(amount, currency ?? undefined);
  }

  protected balanceClass(amount: number): string {
    return balanceTone(this.amountSign(amount));
  }

  /** A text with its number. */
  protected say(key: TextKey, n: number): string {
    return fillText(this.texts.instant(key), { n });
  }
}
