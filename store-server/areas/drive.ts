/*
 * Plays a cloud drive for backups when the environment asks for it, and otherwise refuses to link
 * an account. Linking takes two steps: connect stores a random code and returns the address of a
 * consent page, and posting that page with the same code links the account. From then on upload
 * puts a further copy into a folder on this computer, on request or after the daily backup, and
 * notes how it went. The status route reads that note.
 */
import { randomUUID } from 'node:crypto';
import { dirname, join } from 'node:path';

import type { Language } from '../../src/app/core/i18n/dictionary';
import type {
  GoogleDriveBackupResult,
  GoogleDriveStatus,
} from '../../src/app/core/records/settings';
import { localTime } from '../money.ts';
import { conflict, type Words } from '../refusals.ts';
import { Download, route, type Query } from '../routes.ts';
import type { WholeStore } from '../whole-store.ts';

/**
 * The two fields change apart from each other: asking for a new consent page leaves an account
 * that is already linked as it is.
 */
export interface DriveData {
  /** Null while no account is linked. */
  drive: { lastUploadAt: string | null; hasFailed?: boolean } | null;
  /** Known to whoever was sent to the page that links the account. */
  driveConsent: string | null;
}

/**
 * The starting state: no account and no code waiting.
 */
export const noDrive = (): DriveData => ({ drive: null, driveConsent: null });

/**
 * With STORE_DRIVE=sample a cloud drive is played: everything can be tried, and the copies go to a folder
 * beside the backups.
 */
const isPlayed = (): boolean => process.env['STORE_DRIVE'] === 'sample';

/**
 * An entry needs both languages, because pages and replies pick theirs by language code.
 */
const words = {
  none: {
    en: 'This store server has no cloud drive.',
    ar: 'لا يوجد تخزين سحابي على هذا الخادم.',
  },
  notLinked: { en: 'No account is linked.', ar: 'لا يوجد حساب مربوط.' },
  uploaded: {
    en: 'This is a sample drive: the backup is on this computer, nothing was uploaded.',
    ar: 'هذا تخزين تجريبي: النسخة الاحتياطية على هذا الحاسوب، ولم يُرفع شيء.',
  },
  failed: {
    en: 'The backup could not be written to the sample drive.',
    ar: 'تعذّر حفظ النسخة الاحتياطية في التخزين التجريبي.',
  },
  question: {
    en: 'This is a sample drive for trying things out. Nothing leaves this computer.',
    ar: 'هذا تخزين تجريبي لتجربة البرنامج. لا شيء يغادر هذا الحاسوب.',
  },
  link: { en: 'Link the sample account', ar: 'ربط الحساب التجريبي' },
  linked: {
    en: 'The sample account is linked. Nothing leaves this computer. You can close this window.',
    ar: 'تم ربط الحساب التجريبي. لا شيء يغادر هذا الحاسوب. يمكنك إغلاق هذه النافذة.',
  },
  outdated: {
    en: 'This page is out of date. Start again in the settings.',
    ar: 'انتهت صلاحية هذه الصفحة. ابدأ من جديد من الإعدادات.',
  },
};

/** One more copy for the linked account. */
async function upload(store: WholeStore): Promise<boolean> {
  const { backups } = store;
  let isDone = false;
  // A store without a data file keeps no copies.
  if (backups) {
    // Goes up one level, so with backups in /data/backups the copies go to /data/sample-drive.
    const folder = join(dirname(backups.folder(null)), 'sample-drive');
    // A folder that does not pass the check counts as a failed upload and throws nothing.
    isDone = await backups.check(folder).then(
      () => backups.take(folder),
      () => false,
    );
  }
  // The account is looked up again here, since it may have been unlinked while the copy was
  // written; then nothing is noted. The time is set after a failure too, so it tells of the last
  // attempt, and hasFailed tells how it ended.
  store.state.change((data) => {
    if (data.drive) data.drive = { lastUploadAt: localTime(new Date()), hasFailed: !isDone };
  });
  return isDone;
}

/** The day's copy, unless there is one. */
export async function backUpDaily(store: WholeStore): Promise<void> {
  const { backupFolder, drive } = store.state.data;
  // Undefined for a store that keeps no backups, which also skips the upload.
  const isNew = await store.backups?.takeIfDue(backupFolder.chosen);
  // Bound to a new daily copy, so calling this again on the same day uploads nothing more. The
  // result is not needed here: a failure shows in the status.
  if (isNew && drive && isPlayed()) await upload(store);
}

function page(language: Language, text: Words, button?: Words): Download {
  const direction = language === 'ar' ? 'rtl' : 'ltr';
  // The form names no address, so the browser posts to the page's own one, query included. That is
  // how the code and the language come back.
  const form = button ? `<form method="post"><button>${button[language]}</button></form>` : '';
  return new Download(
    null,
    'text/html; charset=utf-8',
    `<!doctype html><html lang="${language}" dir="${direction}">
<meta name="viewport" content="width=device-width"><title>Drive</title>
<style>body { font: 18px system-ui; max-width: 26em; margin: 3em auto; padding: 0 1em }
button { font: inherit; padding: .5em 1em }</style>
<p>${text[language]}</p>${form}`,
  );
}

/**
 * Arabic unless the query asks for English.
 */
const languageIn = (query: Query): Language => query.choice('language', ['ar', 'en'], 'ar');

const path = '/backup/google-drive';
const admin = { needs: ['ADMIN' as const] };
const consent = '/drive-consent';
const consentPage = { open: true, outsideApi: true };

export const driveRoutes = [
  route('GET', `${path}/status`, admin, ({ data: { drive } }): GoogleDriveStatus => {
    const lastBackupAt = drive?.lastUploadAt ?? null;
    // Says SUCCESS before the first upload as well, so the reply below gives null as long as there
    // is no upload time.
    const status = drive?.hasFailed ? 'FAILED' : 'SUCCESS';
    return {
      connected: isPlayed() && drive !== null,
      accountEmail: drive && 'sample@drive.example',
      lastBackupAt,
      lastBackupStatus: lastBackupAt === null ? null : status,
      reconnectNeeded: false,
      reconnectMessage: null,
      lastErrorMessage: null,
    };
  }),

  route('POST', `${path}/connect`, admin, ({ data }, { header, language }) => {
    if (!isPlayed()) throw conflict(words.none);
    // Replaces an earlier code, so a consent page that is still open from before becomes outdated.
    data.driveConsent = randomUUID();
    // The browser itself may ask for another language than the shop's.
    const query = new URLSearchParams({ code: data.driveConsent, language });
    return { consentUrl: `http://${header('Host')}${consent}?${query}` };
  }),

  route('GET', consent, consentPage, (_shop, { query }) =>
    page(languageIn(query), words.question, words.link),
  ),

  route('POST', consent, consentPage, ({ data }, { query }) => {
    const language = languageIn(query);
    const code = query.text('code');
    // An empty code is turned away before the comparison, so it cannot pass for the null that
    // stands there when no consent is awaited.
    if (!code || code !== data.driveConsent) return page(language, words.outdated);
    data.drive = { lastUploadAt: null };
    // A code works once: sending the page again gets the outdated message.
    data.driveConsent = null;
    return page(language, words.linked);
  }),

  route('POST', `${path}/disconnect`, admin, ({ data }) => {
    // Forgets the time and the outcome of the last upload with the account. The copies already
    // written are not touched here.
    data.drive = null;
  }),

  route(
    'POST',
    `${path}/backup-now`,
    { ...admin, whole: true },
    async ({ data }, { store, language }): Promise<GoogleDriveBackupResult> => {
      // Without a linked account the answer is an ordinary reply with success false and a message,
      // where connect refuses with a conflict.
      if (!isPlayed() || !data.drive) return { success: false, message: words.notLinked[language] };
      const success = await upload(store);
      return { success, message: (success ? words.uploaded : words.failed)[language] };
    },
  ),
];
