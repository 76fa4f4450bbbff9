import type { Language } from '../src/app/core/i18n/dictionary';
import type { PurchaseEditIssue } from '../src/app/core/records/purchases';
import type { SaleEditIssue } from '../src/app/core/records/sales';
import type { ApiError } from '../src/app/core/records/server';

/** What people read, in each language of the application. */
export type Words = Record<Language, string>;

/** For what screens look for: they have a text of their own for people. */
export const forScreens = (text: string): Words => ({ en: text, ar: text });

/** Further fields of a refusal. What people read in them stands in both languages as well. */
type Details = Omit<ApiError, 'message' | 'issues'> & { issues?: Issue[] };
type Issue = SaidTwice<SaleEditIssue> | SaidTwice<PurchaseEditIssue>;
export type SaidTwice<Told extends { message: string }> = Omit<Told, 'message'> & {
  message: Words;
};

/** Says no to a request, in words people can read. Whatever the request had written is undone. */
export class Refusal extends Error {
  readonly status: 400 | 401 | 403 | 404 | 409 | 429 | 503 | 507;
  readonly words: Words;
  private readonly details: Details;

  /** The log keeps the English words. */
  constructor(status: Refusal['status'], words: Words, details: Details = {}) {
    super(words.en);
    this.status = status;
    this.words = words;
    this.details = details;
  }

  in(language: Language): ApiError {
    const { issues, ...details } = this.details;
    const said = issues?.map((issue) => ({ ...issue, message: issue.message[language] }));
    return {
      message: this.words[language],
      ...details,
      ...(said && { issues: said as ApiError['issues'] }),
    };
  }
}

/** The request itself is wrong. */
export const badRequest = (words: Words, details?: Details) => new Refusal(400, words, details);

/** The caller lacks the right. */
export const forbidden = (
  words: Words = {
    en: 'You do not have permission to do this.',
    ar: 'ليس لديك صلاحية للقيام بذلك.',
  },
) => new Refusal(403, words);

/** What is looked for by its number. */
const things = {
  Account: 'الحساب',
  Address: 'العنوان',
  Asset: 'الأصل الثابت',
  Category: 'الفئة',
  'Check-in': 'الزيارة',
  Client: 'العميل',
  Cost: 'التكلفة',
  Entry: 'الحركة',
  Expense: 'المصروف',
  'Expense type': 'نوع المصروف',
  Ingredient: 'المكوّن',
  Line: 'الصنف',
  'Log file': 'ملف السجل',
  Lot: 'الإرسالية',
  Movement: 'الحركة',
  'Open stocktake': 'جرد مفتوح',
  Order: 'الطلب',
  Packaging: 'التعبئة',
  Partner: 'الشريك',
  Payment: 'الدفعة',
  Permission: 'الصلاحية',
  Picture: 'الصورة',
  Plan: 'الباقة',
  'Price list': 'قائمة الأسعار',
  Product: 'المادة',
  Purchase: 'فاتورة الشراء',
  Quotation: 'عرض السعر',
  Record: 'السجل',
  'Repair ticket': 'بطاقة الصيانة',
  Sale: 'فاتورة البيع',
  Shift: 'الوردية',
  Stocktake: 'الجرد',
  Subscription: 'الاشتراك',
  Supplier: 'المورد',
  User: 'المستخدم',
  Worker: 'العامل',
};

export type Thing = keyof typeof things;

/** `owner` names the record that should have it. */
export function notFound(what: Thing, id?: number, owner?: string): Refusal {
  const [en, ar] = [id ? ` ${id}` : '', id ? ` رقم ${id}` : ''];
  return new Refusal(404, {
    en: `${what}${en}${owner ? ` of "${owner}"` : ''} not found.`,
    ar: `تعذّر العثور على ${things[what]}${ar}${owner ? ` في «${owner}»` : ''}.`,
  });
}

/** Whoever has asked can make room, and hears of it. */
export const noRoom = () =>
  new Refusal(507, {
    en: 'There is not enough room on the disk of the store computer. Nothing was changed.',
    ar: 'لا يوجد مكان كافٍ على قرص حاسوب المحل. لم يتغيّر شيء.',
  });

/** The state of the data forbids it. */
export const conflict = (words: Words, details?: Details) => new Refusal(409, words, details);
