/*
 * Explains how to undo or correct something already recorded: a sale, a purchase, a payment or an
 * expense. The entries are constant data in one array, and the steps share a pattern of finding
 * the record in its list and then acting on its row. Partial and complete reversal are kept apart,
 * so the cancel-sale tip sends the reader to the return action when only some goods came back.
 * Each answer also says what the reader does or which buttons to press in both languages, with
 * brace keys standing for the button labels.
 */
import type { HelpArticle } from '../help-article';

/**
 * The three sale entries share a route and highlight but not a permission: returning, cancelling
 * and editing each name their own, so one cannot stand in for another. The purchase entries
 * instead use the page permission `PAGE_PURCHASES`, and only they set `feature`. `{returnItems}`
 * and `{processReturn}` serve both the customer and the supplier return, so a change to either
 * label shows in both texts. As an example of the split, if 1 of 3 sold items comes back, the
 * reader enters 1 under `{returnItems}`; if all 3 do, `{returnEverything}` covers them. `order`
 * runs from 65 to 71 without repeats.
 */
export const returnArticles: readonly HelpArticle[] = [
  {
    id: 'return-sale',
    category: 'returns',
    order: 65,
    permission: 'RETURN_SALE',
    route: '/transactions',
    highlight: 'tx-actions',
    pages: ['/transactions'],
    keywords:
      'return refund client exchange broken item size take back food box sale cancel pay receipt price',
    ar: {
      q: 'كيف أرجع بضاعة من عميل؟',
      steps: [
        'افتح «{navSales}»، وابحث عن الفاتورة برقمها أو باسم المادة أو العميل.',
        'اضغط «{moreActions}» في سطرها، ثم «{returnItems}».',
        'أدخل الكمية المرتجعة لكل صنف. وإن عادت كلها فاضغط «{returnEverything}».',
        'اضغط «{processReturn}»، وأعد المبلغ للعميل.',
      ],
      tip: 'تعود البضاعة إلى المخزون وحدها. وإن أراد العميل بدلاً عنها فبعها له بفاتورة جديدة.',
    },
    en: {
      q: 'How do I take a return from a customer?',
      steps: [
        'Open “{navSales}” and find the sale by number, product or client.',
        'Press “{moreActions}” on its row, then “{returnItems}”.',
        'Enter the quantity that comes back for each item. If all of it does, press “{returnEverything}”.',
        'Press “{processReturn}” and give the customer the money back.',
      ],
      tip: 'The goods go back into stock by themselves. If the customer wants something else instead, sell it as a new sale.',
    },
  },
  {
    id: 'cancel-sale',
    category: 'returns',
    order: 66,
    permission: 'CANCEL_SALE',
    route: '/transactions',
    highlight: 'tx-actions',
    pages: ['/transactions'],
    keywords: 'cancel delete wrong receipt twice charge change mind after pay',
    ar: {
      q: 'كيف ألغي فاتورة بيع؟',
      steps: [
        'افتح «{navSales}» وابحث عن الفاتورة.',
        'اضغط «{moreActions}» في سطرها، ثم «{cancelTransaction}».',
        'اكتب السبب إن أردت، ثم اضغط «{confirmCancel}».',
      ],
      tip: 'إن عاد جزء من البضاعة فقط، فاستعمل «{returnItems}» بدلاً من الإلغاء.',
    },
    en: {
      q: 'How do I cancel a sale?',
      steps: [
        'Open “{navSales}” and find the sale.',
        'Press “{moreActions}” on its row, then “{cancelTransaction}”.',
        'Enter a reason if you like, then press “{confirmCancel}”.',
      ],
      tip: 'If only some of the goods came back, use “{returnItems}” instead.',
    },
  },
  {
    id: 'edit-sale',
    category: 'returns',
    order: 67,
    permission: 'EDIT_SALE',
    route: '/transactions',
    highlight: 'tx-actions',
    pages: ['/transactions'],
    keywords:
      'change correct wrong receipt after client charge instead twice owe credit pay item putIn line table mind',
    ar: {
      q: 'كيف أعدّل فاتورة بيع بعد حفظها؟',
      steps: [
        'افتح «{navSales}» وابحث عن الفاتورة.',
        'اضغط «{moreActions}» في سطرها، ثم «{edit}».',
        'صحّح الأصناف أو الكميات أو العميل، ثم احفظ.',
      ],
    },
    en: {
      q: 'How do I edit a saved sale?',
      steps: [
        'Open “{navSales}” and find the sale.',
        'Press “{moreActions}” on its row, then “{edit}”.',
        'Correct the items, quantities or client, then save.',
      ],
    },
  },
  {
    id: 'return-purchase',
    category: 'returns',
    order: 68,
    permission: 'PAGE_PURCHASES',
    feature: 'suppliers',
    route: '/purchases',
    highlight: 'purchase-actions',
    pages: ['/purchases'],
    keywords: 'return supplier broken spoiled expiry exchange ابعت',
    ar: {
      q: 'كيف أرجع بضاعة إلى المورد؟',
      steps: [
        'افتح «{purchases}» وابحث عن فاتورة الشراء.',
        'اضغط «{moreActions}» في سطرها، ثم «{returnItems}».',
        'أدخل الكمية المرتجعة لكل صنف، ثم اضغط «{processReturn}».',
      ],
    },
    en: {
      q: 'How do I return goods to a supplier?',
      steps: [
        'Open “{purchases}” and find the purchase.',
        'Press “{moreActions}” on its row, then “{returnItems}”.',
        'Enter the quantity that goes back for each item, then press “{processReturn}”.',
      ],
    },
  },
  {
    id: 'cancel-purchase',
    category: 'returns',
    order: 69,
    permission: 'PAGE_PURCHASES',
    feature: 'suppliers',
    route: '/purchases',
    highlight: 'purchase-actions',
    keywords: 'cancel delete wrong twice supplier',
    ar: {
      q: 'كيف ألغي عملية شراء؟',
      steps: [
        'افتح «{purchases}» وابحث عن الفاتورة.',
        'اضغط «{moreActions}» في سطرها، ثم «{cancel}».',
        'اضغط «{cancelPurchase}». تخرج بضاعتها من المخزون.',
      ],
    },
    en: {
      q: 'How do I cancel a purchase?',
      steps: [
        'Open “{purchases}” and find the purchase.',
        'Press “{moreActions}” on its row, then “{cancel}”.',
        'Press “{cancelPurchase}”. Its goods leave the stock again.',
      ],
    },
  },
  {
    id: 'cancel-payment',
    category: 'returns',
    order: 70,
    permission: 'PAGE_PAYMENTS',
    route: '/payments',
    pages: ['/payments'],
    keywords: 'cancel wrong pay twice delete correct client',
    ar: {
      q: 'كيف ألغي دفعة سُجّلت خطأً؟',
      steps: [
        'افتح «{paymentsNavLabel}» وابحث عن الدفعة.',
        'اضغط زر الإلغاء في سطرها واكتب السبب.',
        'تُفتح من جديد الفواتير التي سددتها الدفعة.',
      ],
    },
    en: {
      q: 'How do I cancel a payment recorded by mistake?',
      steps: [
        'Open “{paymentsNavLabel}” and find the payment.',
        'Press the cancel button on its row and enter the reason.',
        'The invoices that it had paid are open again.',
      ],
    },
  },
  {
    id: 'cancel-expense',
    category: 'returns',
    order: 71,
    permission: 'PAGE_EXPENSES',
    route: '/expenses',
    pages: ['/expenses'],
    keywords: 'cancel wrong change delete expense twice correct',
    ar: {
      q: 'كيف أعدّل مصروفاً أو ألغيه؟',
      steps: [
        'افتح «{expenses}» وابحث عن المصروف.',
        'اضغط «{editExpense}» في سطره لتصحيحه، أو «{cancelExpense}» لإلغائه.',
        'أكّد. عند الإلغاء يعود المبلغ إلى الصندوق.',
      ],
    },
    en: {
      q: 'How do I edit or cancel an expense?',
      steps: [
        'Open “{expenses}” and find the expense.',
        'Press “{editExpense}” on its row to correct it, or “{cancelExpense}” to cancel it.',
        'Confirm. A cancelled amount goes back into the drawer.',
      ],
    },
  },
];
