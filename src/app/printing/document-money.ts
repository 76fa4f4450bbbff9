import { html, type Markup } from '../core/text/html';
import type { CurrencyService } from '../core/money/currency.service';
import type { CurrencyCode, Denomination } from '../core/records/values';

/** What documents ask of the currency service. */
export type PrintedMoney = Pick<
  CurrencyService,
  'getBaseCurrency' | 'toDocument' | 'documentSign' | 'formatInCurrency'
>;

type Amount = number | null | undefined;

/** Less than this is a remainder of the arithmetic, no money. */
export const NO_MONEY = 0.0001;

/** A figure that keeps its order inside Arabic text and stays on one line. */
export function figure(text: string): Markup {
  return html`<bdi dir="ltr">${text}</bdi>`;
}

/** What somebody wrote, in its own direction and with its own lines. */
export function written(text: string): Markup {
  return html`<bdi class="written">${text}</bdi>`;
}

/** "#41" for a document. */
export function documentNo(id: number): Markup {
  return figure(`#${id}`);
}

/**
 * The amounts of one sale or purchase. All of them print in the currency it was made in, at the rate
 * it was made at, whatever the till shows today.
 */
export class DocumentMoney {
  private readonly currency: CurrencyCode;

  constructor(
    private readonly money: PrintedMoney,
    private readonly document: Denomination,
  ) {
    this.currency = document.currencyMode ?? money.getBaseCurrency();
  }

  /** A base amount in the document's currency; a missing one is 0. */
  converted(base: Amount): number {
    return this.money.toDocument(base ?? 0, this.document);
  }

  /** Of returned goods: what came back in cash, and what the account was credited with. */
  refunds(returnedBase: number, refundedBase: number) {
    const noted = (base: number) => (base > NO_MONEY ? this.converted(base) : 0);
    return { refunded: noted(refundedBase), credited: noted(returnedBase - refundedBase) };
  }

  /** An amount that is in the document's currency already. */
  own(amount: number, sign = ''): Markup {
    return figure(sign + this.money.formatInCurrency(amount, this.currency));
  }

  base(amount: Amount, sign = ''): Markup {
    return this.own(this.converted(amount), sign);
  }

  /** What no coin is worth stands in no paper. */
  isNothing(base: number): boolean {
    return this.money.documentSign(base, this.document) === 0;
  }

  /** An adjustment with its sign; the minus comes from the amount itself. */
  signedBase(amount: number): Markup {
    return this.base(amount, amount > 0 ? '+' : '');
  }
}
