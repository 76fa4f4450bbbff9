/*
 * Names accounts and account types in the current language. The language is read at each call and
 * not kept, so a computed or a template that calls accountName follows a change of it.
 */
import { inject, Service } from '@angular/core';

import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { AccountName, AccountType } from '../../../core/records/accounting';

const typeKeys: Readonly<Record<AccountType, TextKey>> = {
  ASSET: 'accTypeAsset',
  LIABILITY: 'accTypeLiability',
  EQUITY: 'accTypeEquity',
  REVENUE: 'accTypeRevenue',
  CONTRA_REVENUE: 'accTypeContraRevenue',
  EXPENSE: 'accTypeExpense',
};

/** What accounts are called in the current language. */
@Service()
export class LedgerWords {
  private readonly texts = inject(TranslationService);

  /**
   * Languages other than 'ar' get the English name.
   */
  accountName({ nameAr, nameEn }: Pick<AccountName, 'nameAr' | 'nameEn'>): string {
    return this.texts.language() === 'ar' ? nameAr : nameEn;
  }

  typeLabel(type: AccountType): string {
    // The record covers AccountType, but a value at run time may lie outside it; it is then shown
    // as its code.
    const key: TextKey | undefined = typeKeys[type];
    return key ? this.texts.instant(key) : type;
  }
}
