/*
 * Holds the help answers about money in the drawer as plain data: shifts, expenses, withdrawals,
 * currency exchange, payments, worker commissions, partners and equipment. Nothing runs here
 * beyond building one constant array, so whatever imports it does the filtering, ordering and
 * display. Each entry pairs one question in Arabic and English with shared metadata: a route,
 * search keywords and, where needed, a permission, an admin flag or a shop feature. Names in
 * braces, such as {openShift}, stand in the text in place of on-screen labels, so the same name
 * has to appear in both languages. The import is type-only and leaves nothing at run time.
 */
import type { HelpArticle } from '../help-article';

/**
 * Both languages of an entry carry the same number of steps, and a tip is in both or neither, so
 * change them together. Ids are unique but order is not: cash-out, cash-book and cash-now all use
 * 94. Values rise from 90 to 102 with ties adjacent, so a stable sort by order keeps this
 * sequence. An entry sets permission or adminOnly, not both; open-shift and close-shift set
 * neither and depend on the shifts feature. The route may differ from pages: open-shift has route
 * /dashboard but lists /shifts. The readonly type blocks pushing or reordering at compile time
 * only.
 */
export const cashArticles: readonly HelpArticle[] = [
  {
    id: 'open-shift',
    category: 'cash',
    order: 90,
    feature: 'shifts',
    route: '/dashboard',
    highlight: 'shift',
    pages: ['/shifts'],
    keywords: 'open shift start drawer morning putIn count',
    ar: {
      q: 'كيف أفتح وردية؟',
      steps: [
        'اضغط «{openShift}» في الشريط العلوي.',
        'عدّ النقد الموجود في الصندوق وأدخله في «{startingCash}».',
        'اضغط «{openShift}». يمكنك الآن البيع.',
      ],
      tip: 'على نقطة بيع Android تُفتح الوردية من حاسوب المحل.',
    },
    en: {
      q: 'How do I open a shift?',
      steps: [
        'Press “{openShift}” in the top bar.',
        'Count the cash in the drawer and enter it in “{startingCash}”.',
        'Press “{openShift}”. Now you can sell.',
      ],
      tip: 'For an Android till, open the shift on the shop computer.',
    },
  },
  {
    id: 'close-shift',
    category: 'cash',
    order: 91,
    feature: 'shifts',
    route: '/dashboard',
    highlight: 'shift',
    pages: ['/shifts'],
    keywords: 'close shift drawer count night end day handover howMuch now short',
    ar: {
      q: 'كيف أغلق الوردية في آخر اليوم؟',
      steps: [
        'اضغط «{closeShift}» في الشريط العلوي.',
        'عدّ النقد في الصندوق وأدخله في «{actualCash}».',
        'اضغط «{closeShift}». يظهر لك الفرق عن الرصيد المتوقع إن وُجد.',
      ],
      tip: 'إن ظهر فرق فراجع مصاريف اليوم: قد يكون مبلغ خرج من الصندوق ولم يُسجَّل.',
    },
    en: {
      q: 'How do I close the shift when the day ends?',
      steps: [
        'Press “{closeShift}” in the top bar.',
        'Count the cash in the drawer and enter it in “{actualCash}”.',
        'Press “{closeShift}”. You see the difference from the expected balance, if there is one.',
      ],
      tip: 'If there is a difference, check today’s expenses: money may have left the drawer without being recorded.',
    },
  },
  {
    id: 'shift-history',
    category: 'cash',
    order: 92,
    permission: 'PAGE_SHIFTS',
    feature: 'shifts',
    route: '/shifts',
    pages: ['/shifts'],
    keywords:
      'short drawer shift earlier yesterday who why difference changeDue wrong client howMuch now count',
    ar: {
      q: 'كيف أراجع الورديات السابقة وفروق الصندوق؟',
      steps: [
        'افتح «{shifts}». في كل سطر النقد المتوقع والفعلي والفرق بينهما.',
        'اضغط وردية لترى مبيعاتها ومصاريفها.',
      ],
    },
    en: {
      q: 'How do I review earlier shifts and cash differences?',
      steps: [
        'Open “{shifts}”. Each row shows the expected cash, the counted cash and the difference.',
        'Press a shift to see its sales and expenses.',
      ],
    },
  },
  {
    id: 'sales-by-user',
    category: 'cash',
    order: 92,
    permission: 'PAGE_SHIFTS',
    feature: 'shifts',
    route: '/shifts',
    keywords: 'who sell employee howMuch most each compare more than pay drawer night today',
    ar: {
      q: 'كم باع كل كاشير؟',
      steps: [
        'افتح «{shifts}». في كل سطر اسم صاحب الوردية.',
        'اضغط وردية لترى مجموع مبيعاتها وفواتيرها، ولو كانت ما زالت مفتوحة.',
      ],
    },
    en: {
      q: 'How much did each cashier sell?',
      steps: [
        'Open “{shifts}”. Each row names whose shift it was.',
        'Press a shift to see its total and its sales, also while it is still open.',
      ],
    },
  },
  {
    id: 'add-expense',
    category: 'cash',
    order: 93,
    permission: 'PAGE_EXPENSES',
    route: '/expenses',
    highlight: 'new-expense',
    pages: ['/expenses'],
    keywords:
      'expense bill wage write add pay where driver cleaner advance repair fixed equipment صيانة receipt فاتورة buy employee trainer give',
    ar: {
      q: 'كيف أسجّل مصروفاً؟',
      steps: [
        'في شاشة البيع اضغط F4. ومن أي صفحة أخرى افتح «{expenses}» واضغط «{newExpense}».',
        'أدخل المبلغ واختر الفئة، مثل إيجار أو كهرباء.',
        'اضغط «{recordExpense}» ثم أكّد. يُخصم المبلغ من الصندوق.',
      ],
    },
    en: {
      q: 'How do I record an expense?',
      steps: [
        'On the sale screen press F4. From any other page, open “{expenses}” and press “{newExpense}”.',
        'Enter the amount and choose the category, such as rent or electricity.',
        'Press “{recordExpense}” and confirm. The amount leaves the drawer.',
      ],
    },
  },
  {
    id: 'expenses-total',
    category: 'cash',
    order: 93,
    permission: 'PAGE_EXPENSES',
    route: '/expenses',
    pages: ['/expenses'],
    keywords: 'expense howMuch month bill wage count see total earlier year',
    ar: {
      q: 'كم صرفنا في فترة؟',
      steps: [
        'افتح «{expenses}» وحدّد التاريخين، والفئة إن أردت.',
        'فوق القائمة مجموع المصاريف، ومجموع كل فئة.',
      ],
      tip: 'ليس فيه ثمن البضاعة.',
    },
    en: {
      q: 'How much are the expenses of a period?',
      steps: [
        'Open “{expenses}” and set the dates, and the category if you like.',
        'The total stands above the list, with the total of each category.',
      ],
      tip: 'What you paid for goods is not in it.',
    },
  },
  {
    id: 'cash-out',
    category: 'cash',
    order: 94,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'cash-out',
    keywords: 'take drawer expense putIn driver supplies pay buy have food money',
    ar: {
      q: 'كيف أخرج نقداً من الصندوق أثناء البيع؟',
      steps: [
        'في شاشة البيع اضغط F4 أو «{expense}».',
        'أدخل المبلغ واختر الفئة، واكتب ملاحظة إن أردت.',
        'اضغط «{recordExpense}» ثم أكّد. يُخصم المبلغ من رصيد ورديتك.',
      ],
    },
    en: {
      q: 'How do I take cash out of the drawer during a shift?',
      steps: [
        'On the sale screen press F4 or “{expense}”.',
        'Enter the amount, choose the category and add a note if you like.',
        'Press “{recordExpense}” and confirm. The amount is taken off what your shift should hold.',
      ],
    },
  },
  {
    id: 'cash-book',
    category: 'cash',
    order: 94,
    permission: 'PAGE_CASH_BOOK',
    route: '/cash-book',
    pages: ['/cash-book'],
    keywords: 'drawer day history see yesterday came today',
    ar: {
      q: 'كيف أرى حركة الصندوق ليوم كامل؟',
      steps: [
        'افتح «{cashBookTitle}» واختر اليوم، والمستخدم إن أردت.',
        'ترى النقد الداخل والخارج لكل عملة، وتحته المبيعات والدفعات والمصاريف.',
        'للطباعة اضغط «{cashBookPrintSimpleSummary}».',
      ],
    },
    en: {
      q: 'How do I see the cash movements of a day?',
      steps: [
        'Open “{cashBookTitle}” and choose the day, and the user if you like.',
        'You see the cash in and out for each currency, with the sales, payments and expenses below.',
        'To print it, press “{cashBookPrintSimpleSummary}”.',
      ],
    },
  },
  {
    id: 'cash-now',
    category: 'cash',
    order: 94,
    adminOnly: true,
    route: '/withdrawals',
    keywords: 'drawer money have count today remaining howMuch',
    ar: {
      q: 'كم في الصندوق الآن؟',
      steps: [
        'افتح «{withdrawalsTitle}» واضغط «{personalWithdrawalTitle}»: المبلغ تحت «{ownerWithdrawalCashInBox}».',
        'ثم أغلق النافذة.',
      ],
    },
    en: {
      q: 'How much cash is in the drawer now?',
      steps: [
        'Open “{withdrawalsTitle}” and press “{personalWithdrawalTitle}”: the amount stands under “{ownerWithdrawalCashInBox}”.',
        'Then close the dialog.',
      ],
    },
  },
  {
    id: 'withdraw-cash',
    category: 'cash',
    order: 95,
    adminOnly: true,
    route: '/withdrawals',
    highlight: 'page-action',
    pages: ['/withdrawals'],
    keywords: 'myself take home drawer dollar pocket money',
    ar: {
      q: 'كيف أسجّل مالاً أخذته لنفسي؟',
      steps: [
        'افتح «{withdrawalsTitle}» واضغط «{personalWithdrawalTitle}».',
        'إن كان في المحل شركاء فاختر صاحب السحب.',
        'أدخل المبلغ، واضغط «{withdrawAction}»، ثم أكّد.',
      ],
      tip: 'ليس هذا مصروفاً، فلا ينقص ربح المحل.',
    },
    en: {
      q: 'How do I record money I took for myself?',
      steps: [
        'Open “{withdrawalsTitle}” and press “{personalWithdrawalTitle}”.',
        'If the shop has partners, choose who takes the money.',
        'Enter the amount, press “{withdrawAction}” and confirm.',
      ],
      tip: 'This is not an expense, so the shop’s profit stays as it is.',
    },
  },
  {
    id: 'take-goods',
    category: 'cash',
    order: 96,
    adminOnly: true,
    route: '/withdrawals',
    pages: ['/withdrawals'],
    keywords: 'home take myself item food free eat friend',
    ar: {
      q: 'كيف أسجّل بضاعة أخذتها للبيت؟',
      steps: [
        'في شاشة البيع اضغط F5، أو افتح «{withdrawalsTitle}» واضغط «{takeGoods}».',
        'امسح المواد أو ابحث عنها، وأدخل كمياتها.',
        'أكّد. تخرج البضاعة من المخزون وينقص رأس مالك بتكلفتها.',
      ],
    },
    en: {
      q: 'How do I record goods I took home?',
      steps: [
        'On the sale screen press F5, or open “{withdrawalsTitle}” and press “{takeGoods}”.',
        'Scan or search for the products and enter their quantities.',
        'Confirm. The goods leave the stock, and your capital goes down by their cost.',
      ],
    },
  },
  {
    id: 'exchange-currency',
    category: 'cash',
    order: 97,
    permission: 'PAGE_CURRENCY_EXCHANGE',
    feature: 'currencyExchange',
    route: '/currency-exchanges',
    highlight: 'page-action',
    pages: ['/currency-exchanges'],
    keywords: 'convert dollar pound rate drawer money',
    ar: {
      q: 'كيف أسجّل تصريف دولار إلى ليرة؟',
      steps: [
        'افتح «{currencyExchangeHistoryTitle}» واضغط «{accRecordExchange}».',
        'أدخل ما خرج من الصندوق، وسعر الصرف الذي حصلت عليه.',
        'راجع ما دخل إلى الصندوق، ثم أكّد.',
      ],
    },
    en: {
      q: 'How do I record dollars exchanged for pounds?',
      steps: [
        'Open “{currencyExchangeHistoryTitle}” and press “{accRecordExchange}”.',
        'Enter what left the drawer and the rate you got.',
        'Check what came into the drawer, then confirm.',
      ],
    },
  },
  {
    id: 'payments-list',
    category: 'cash',
    order: 98,
    permission: 'PAGE_PAYMENTS',
    route: '/payments',
    pages: ['/payments'],
    keywords: 'pay list see history received today who member print statement',
    ar: {
      q: 'أين أجد كل الدفعات المقبوضة والمدفوعة؟',
      steps: [
        'افتح «{paymentsNavLabel}» ثم «{paymentsTab}».',
        'حدّد الفترة، أو العميل، أو المورد، أو ابحث برقم الإيصال.',
      ],
    },
    en: {
      q: 'Where do I find all payments received and made?',
      steps: [
        'Open “{paymentsNavLabel}”, then “{paymentsTab}”.',
        'Set the period, the client or the supplier, or search by receipt number.',
      ],
    },
  },
  {
    id: 'pay-worker',
    category: 'cash',
    order: 99,
    permission: 'PAGE_WORKERS',
    feature: 'commissions',
    route: '/workers',
    pages: ['/workers'],
    keywords: 'worker pay advance commission employee wage give later amount',
    ar: {
      q: 'كيف أدفع لعامل عمولته أو سلفة؟',
      steps: [
        'افتح «{wkNav}». في كل سطر ما عمله العامل هذا الشهر وما يستحقه.',
        'اضغط «{wkPay}» في سطره.',
        'أدخل المبلغ واضغط «{wkPayConfirm}».',
      ],
    },
    en: {
      q: 'How do I pay a worker a commission or an advance?',
      steps: [
        'Open “{wkNav}”. Each row shows what the worker did this month and what is owed.',
        'Press “{wkPay}” on the row.',
        'Enter the amount and press “{wkPayConfirm}”.',
      ],
    },
  },
  {
    id: 'add-worker',
    category: 'cash',
    order: 100,
    permission: 'PAGE_WORKERS',
    feature: 'commissions',
    route: '/workers',
    highlight: 'page-action',
    pages: ['/workers'],
    keywords: 'add worker commission change percent quit start raise month delete left',
    ar: {
      q: 'عندي عامل جديد. كيف أضيفه وأحدّد نسبة عمولته؟',
      steps: [
        'افتح «{wkNav}» واضغط «{wkNew}».',
        'أدخل الاسم، و«{wkServiceRate}»، و«{wkGoodsRate}».',
        'اضغط «{wkSave}». يظهر اسمه عند البيع لتختاره.',
        'لتغيير نسبته اضغط القلم في سطره. وإن ترك العمل فأوقف «{wkActive}».',
      ],
    },
    en: {
      q: 'How do I add a worker or change their commission?',
      steps: [
        'Open “{wkNav}” and press “{wkNew}”.',
        'Enter the name, “{wkServiceRate}” and “{wkGoodsRate}”.',
        'Press “{wkSave}”. The name can now be chosen on a sale.',
        'To change the percentage, press the pencil on the row. If the worker has left, turn off “{wkActive}”.',
      ],
    },
  },
  {
    id: 'worker-line',
    category: 'cash',
    order: 100,
    permission: 'PAGE_WORKERS',
    feature: 'commissions',
    route: '/workers',
    pages: ['/workers'],
    keywords: 'wrong worker charge instead service haircut correct name putIn forgot',
    ar: {
      q: 'حُسبت خدمة لعامل آخر. كيف أصحّحها؟',
      steps: [
        'افتح «{wkNav}» واضغط «{wkStatement}» في سطر العامل الذي حُسبت له.',
        'اضغط زر النقل في سطر الخدمة: «{wkMoveHint}».',
        'اختر من قام بها. تنتقل العمولة معها.',
      ],
    },
    en: {
      q: 'A service went to the wrong worker. How do I correct it?',
      steps: [
        'Open “{wkNav}” and press “{wkStatement}” on the row of the worker it went to.',
        'Press the arrows on the line of the service: “{wkMoveHint}”.',
        'Choose who did it. The commission goes along.',
      ],
    },
  },
  {
    id: 'worker-earnings',
    category: 'cash',
    order: 101,
    permission: 'PAGE_WORKERS',
    feature: 'commissions',
    route: '/workers',
    pages: ['/workers'],
    keywords:
      'commission howMuch worker who most month week haircut count each done today earn profit girl name add',
    ar: {
      q: 'كم يستحق كل عامل من عمولته؟',
      steps: [
        'افتح «{wkNav}». في كل سطر عمل العامل هذا الشهر وعمولته وما بقي له.',
        'للتفاصيل اضغط «{wkStatement}»، وللدفع اضغط «{wkPay}».',
      ],
      tip: 'لشهر سابق استعمل السهم بجانب اسم الشهر.',
    },
    en: {
      q: 'How much commission has each worker earned?',
      steps: [
        'Open “{wkNav}”. Each row shows the work done this month, the commission and what is still owed.',
        'Press “{wkStatement}” for the details, or “{wkPay}” to pay.',
      ],
      tip: 'For an earlier month, use the arrow beside its name.',
    },
  },
  {
    id: 'partners',
    category: 'cash',
    order: 101,
    adminOnly: true,
    feature: 'shareholders',
    route: '/shareholders',
    pages: ['/shareholders', '/shareholder-dashboard'],
    keywords: 'partner add profit split percent',
    ar: {
      q: 'كيف أضيف الشركاء وحصصهم؟',
      steps: [
        'افتح «{shareholdersTitle}» وانزل إلى «{shareholderRoster}».',
        'اضغط «{shareholderAddNew}»، وأدخل اسم الشريك ونسبته. مجموع النسب 100%.',
        'أكّد. بعدها تسجّل إيداعات كل شريك وسحوباته من حسابه.',
      ],
      tip: 'تجد رأس مال الجميع في «{shareholderDashboardTitle}».',
    },
    en: {
      q: 'How do I add partners and their shares?',
      steps: [
        'Open “{shareholdersTitle}” and scroll to “{shareholderRoster}”.',
        'Press “{shareholderAddNew}” and enter the name and percentage. The shares add up to 100%.',
        'Confirm. Then record what each partner puts in and takes out from their account.',
      ],
      tip: 'Everybody’s capital is on the “{shareholderDashboardTitle}”.',
    },
  },
  {
    id: 'fixed-assets',
    category: 'cash',
    order: 102,
    adminOnly: true,
    feature: 'fixedAssets',
    route: '/fixed-assets',
    highlight: 'page-action',
    pages: ['/fixed-assets'],
    keywords: 'equipment buy add depreciation write',
    ar: {
      q: 'كيف أسجّل معدات المحل وأحسب اهتلاكها؟',
      steps: [
        'افتح «{fixedAssetsTitle}» واضغط «{fixedAssetAddNew}».',
        'أدخل الاسم والتكلفة وتاريخ الشراء والعمر بالأشهر، ثم احفظ.',
        'كل شهر اضغط «{fixedAssetRunDepreciation}».',
      ],
    },
    en: {
      q: 'How do I record equipment of the shop and its depreciation?',
      steps: [
        'Open “{fixedAssetsTitle}” and press “{fixedAssetAddNew}”.',
        'Enter the name, cost, purchase date and useful life in months, then save.',
        'Once a month, press “{fixedAssetRunDepreciation}”.',
      ],
    },
  },
];
