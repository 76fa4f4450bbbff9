/*
 * Turns the figures of one owner into a headline amount and two lists of facts, one for the
 * owner's account and one for the profit of the business. Everything is computed from the two
 * inputs, so the screen follows when a reply arrives or another owner is chosen. Amounts come in
 * as signed base amounts and pass through size(), which drops the sign; the callers then show
 * direction by a label, a minus or a tone. A fact with a null value stands for a row to be left
 * out.
 */
import { Component, computed, inject, input, signal } from '@angular/core';
import { ChevronDown } from 'lucide';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import type { Shareholder } from '../../../core/records/equity';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { type Fact, FactsComponent } from '../../../ui/facts/facts.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import type { WithdrawalFigures } from './withdrawal-figures';

/** What the owner has at the business, in one figure, and what makes it up. */
@Component({
  selector: 'app-owner-standing',
  imports: [AmountComponent, FactsComponent, IconDirective],
  templateUrl: './owner-standing.component.html',
  styleUrl: './owner-standing.component.css',
})
export class OwnerStandingComponent {
  protected readonly icons = { chevronDown: ChevronDown };

  readonly figures = input.required<WithdrawalFigures>();
  /** Null when all partners take their share. */
  readonly owner = input.required<Shareholder | null>();

  private readonly money = inject(CurrencyService);
  protected readonly texts = inject(TranslationService);
  protected readonly isOpen = signal(false);

  /**
   * Null without an owner or an account, which covers a split, figures still loading and capital
   * hidden from the user.
   */
  protected readonly hero = computed(() => {
    const account = this.figures().account();
    const owner = this.owner();
    if (!account || !owner) return null;
    // The figure is the books alone if the rows fail to explain the balance, or if no live share
    // of the profit can be told.
    const isLedgerOnly = !account.isReconciled || this.figures().profitShare() === null;
    const isOwed = account.balance < 0;
    const label = isLedgerOnly
      ? 'personalWithdrawalLedgerOnlyLabel'
      : isOwed
        ? 'personalWithdrawalOwedLabel'
        : 'personalWithdrawalYoursLabel';
    // An unreconciled balance is the recorded capital itself, so it can be shown in the currency
    // it was entered in. A reconciled one is a sum in base currency.
    const size = account.isReconciled ? this.size(account.balance) : this.capitalSize(owner);
    // For a balance of −50 the ledger label gets "− " before the size, while the label for an
    // owing owner stands with the bare size.
    return {
      label: this.texts.instant(label),
      // The other labels say by themselves who owes whom.
      text: isLedgerOnly && isOwed ? `− ${size}` : size,
      isOwed,
    };
  });

  protected readonly accountHeading = computed(() =>
    this.texts.instant(
      this.figures().profitShare() === null
        ? 'withdrawProfitCurrentAccountLedgerOnly'
        : 'withdrawProfitCurrentAccount',
    ),
  );
  /** The owner's own movements; none where they do not explain the figure. */
  protected readonly accountFacts = computed<Fact[]>(() => {
    const account = this.figures().account();
    const share = this.figures().profitShare();
    if (!account?.isReconciled || !this.figures().hasRows()) return [];
    const allocated = share === null ? null : account.profitAllocated || null;
    return [
      this.fact('withdrawProfitCapitalIn', account.capitalIn),
      this.fact('withdrawProfitLiveProfitShare', share),
      this.fact('withdrawProfitAllocatedShare', allocated),
      this.fact('withdrawProfitDrawings', -account.drawings),
      this.fact('withdrawProfitNetBalance', account.currentAccount),
    ];
  });

  /** The profit of the whole business, and what was taken of it. */
  protected readonly profitFacts = computed<Fact[]>(() => {
    const breakdown = this.figures().breakdown();
    if (!breakdown) return [];
    // Without an owner this text would be meaningless, but then the share is null too and its row
    // is left out.
    const percentage = ` (${this.owner()?.ownershipPercentage}%)`;
    const taken = (key: TextKey, amount: number | null) => this.fact(key, amount, { before: '− ' });
    // Rows ending in "|| 0" stay visible at zero; the legacy and goods rows turn zero into null
    // and vanish. What is available comes from the reply and is not recalculated here.
    return [
      this.fact('withdrawProfitNetProfitAllTime', breakdown.netProfit || 0),
      this.fact('withdrawProfitYourShare', this.figures().profitShare(), { after: percentage }),
      taken('withdrawProfitWithdrawnSoFar', breakdown.shareholderWithdrawals || 0),
      taken('withdrawProfitLegacyPersonal', breakdown.legacyPersonalWithdrawals || null),
      taken('withdrawProfitGoodsTaken', breakdown.goodsWithdrawals || null),
      this.fact('withdrawProfitAvailable', breakdown.available || 0, { before: '= ' }),
    ];
  });

  /** A base amount with its label, and what stands around that; null leaves the row out. */
  private fact(key: TextKey, amount: number | null, { before = '', after = '' } = {}): Fact {
    const label = before + this.texts.instant(key) + after;
    if (amount === null) return { label, value: null };
    return amount < 0
      ? { label, value: `−${this.size(amount)}`, tone: 'down' }
      : { label, value: this.size(amount) };
  }

  /**
   * Callers must show the sign themselves, since −50 and 50 come out alike.
   */
  private size(amountBase: number): string {
    return this.money.format(Math.abs(amountBase), true);
  }

  /** As it was entered, where that is the currency shown: today's rate would change it. */
  private capitalSize(owner: Shareholder): string {
    // The native amount is used only if it exists, is not mixed from several currencies and
    // matches the currency on display. Otherwise the base balance is formatted like other amounts.
    const { nativeCapitalBalanceAmount: native, nativeCapitalBalanceCurrency: currency } = owner;
    return native !== null && !owner.capitalBalanceMixed && currency === this.money.getModeValue()
      ? this.money.formatInCurrency(Math.abs(native), currency, true)
      : this.size(owner.capitalBalance ?? 0);
  }
}
