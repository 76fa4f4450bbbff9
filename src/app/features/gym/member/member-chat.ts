/*
 * Makes the WhatsApp link for a member: topic picks the message from the current subscription, and
 * name, end date and amount due are filled into it.
 */
import type { TextKey } from '../../../core/i18n/dictionary';
import type { TranslationService } from '../../../core/i18n/translation.service';
import type { CurrencyService } from '../../../core/money/currency.service';
import type { Member } from '../../../core/records/gym';
import { messageText, SOON_DAYS, whatsappLink } from '../gym-rules';

/** A chat that begins with what there is to say to this member. */
export function memberChat(
  { name, phone, current }: Member,
  texts: TranslationService,
  money: CurrencyService,
  linkBase: string,
): string | null {
  const values = {
    name,
    date: current?.endDate ?? '',
    amount: money.format(current?.amountDue),
  };
  return whatsappLink(phone, messageText(texts.instant(topic(current)), values), linkBase);
}

/**
 * The first match wins, so a debt goes before an expiry: an EXPIRED subscription with 5 due gives
 * gymWaDebt. Exactly SOON_DAYS left still counts as expiring.
 */
function topic(current: Member['current']): TextKey {
  if (!current) return 'gymWaHello';
  if (current.amountDue > 0) return 'gymWaDebt';
  if (current.status === 'EXPIRED' || current.status === 'GRACE') return 'gymWaExpired';
  return current.daysLeft <= SOON_DAYS ? 'gymWaExpiring' : 'gymWaHello';
}
