/*
 * Turns the alerts of the notification bell into the language of the page. A subtitle is taken
 * apart by pattern, its phrase translated, and the parts put together again; the payload supplies
 * the date where it can. If a needed part is not recognised, the whole subtitle is returned as it
 * came, so no half-translated line appears.
 */
import { fillText } from '../../../core/i18n/fill-text';
import type { TextKey } from '../../../core/i18n/dictionary';
import type { TranslationService } from '../../../core/i18n/translation.service';
import { isRecord, parseJson } from '../../../core/text/json';
import type { NotificationAlert } from '../../../core/records/dashboard';

type Texts = Pick<TranslationService, 'instant' | 'unitLabel'>;

const typeLabels: Partial<Record<string, TextKey>> = {
  OUT_OF_STOCK: 'notificationTypeOutOfStock',
  EXPIRED: 'notificationTypeExpired',
  CRITICAL: 'notificationTypeCritical',
  WARNING: 'notificationTypeWarning',
  SOON: 'notificationTypeSoon',
};

export function getAlertTypeLabel(type: string, texts: Texts): string {
  // An unlisted type has no label and is shown by its raw name.
  const label = typeLabels[type];
  return label ? texts.instant(label) : type;
}

/**
 * The server writes "12 kg · 3 days left (2026-12-22)", always in English. What does not read like
 * that is shown as it came.
 */
export function formatAlertSubtitle(alert: NotificationAlert, texts: Texts): string {
  // Decided by type alone; the subtitle of such an alert is not read.
  if (alert.type === 'OUT_OF_STOCK') return texts.instant('notificationNoUnitsLeft');
  // "12 kg · 3 days left (2026-12-22)" splits into "12", "kg", "3 days left" and the date. Without
  // a match all parts are undefined, and the check below returns the subtitle.
  const subtitle = alert.subtitle ?? '';
  const [, quantity, unit, phrase, date] =
    /^(\S+) (.+?) · (.+?) \((.*)\)$/.exec(subtitle) ?? ([] as string[]);
  const when = phrase && expiryPhrase(phrase, texts);
  if (!quantity || !unit || !when) return subtitle;
  return `${quantity} ${texts.unitLabel(unit) || unit} · ${when} (${expiryDate(alert) ?? date})`;
}

/**
 * Null means an unknown phrase, which makes the caller give up on translating the line.
 */
function expiryPhrase(phrase: string, texts: Texts): string | null {
  if (phrase === 'expires today') return texts.instant('expiresToday');
  if (phrase === 'expires tomorrow') return texts.instant('expiresTomorrow');
  // Takes both "1 day ago" and "2 days ago"; the number stays text and goes into the translation
  // as {n}.
  const [, ago] = /^expired (\d+) days? ago$/.exec(phrase) ?? [];
  if (ago) return fillText(texts.instant('notificationExpiredDaysAgo'), { n: ago });
  const [, left] = /^(\d+) days left$/.exec(phrase) ?? [];
  return left ? fillText(texts.instant('notificationDaysLeft'), { n: left }) : null;
}

/** "22/12/2026", as dates are written in the shop; null when the alert does not name it. */
function expiryDate({ actionPayload }: NotificationAlert): string | null {
  const payload = parseJson(actionPayload);
  // A payload without the key gives the text "undefined", which fails the pattern below and so
  // ends as null like any other malformed date.
  const day = isRecord(payload) ? String(payload['expiryDate']) : '';
  const [, year, month, date] = /^(\d{4})-(\d\d)-(\d\d)$/.exec(day) ?? [];
  return year ? `${date}/${month}/${year}` : null;
}
