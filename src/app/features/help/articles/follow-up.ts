/*
 * Holds the help articles about what comes after a sale: client balances, payments and deposits,
 * finding and reprinting invoices, reports and the accounting ledger. It is pure data, with no
 * logic. Each entry pairs one question and its steps in Arabic and English with the settings that
 * place it: a category, an order, and mostly a permission, feature and route. Names in braces,
 * such as {clients}, are placeholders for labels, so the text does not spell out the button or
 * page name itself. Both languages of an article use the same placeholders, so a renamed key has
 * to be changed in both.
 */
import type { HelpArticle } from '../help-article';

/**
 * The order values run from 75 to 86 and repeat: four articles share 76, three share 81 and five
 * share 84, so order alone does not fix a sequence within a tie. Access settings differ by entry:
 * 'appointments' has no permission, feature or route because it describes something the app lacks,
 * and 'who-changed-sale' uses adminOnly instead of a permission. Articles with the same permission
 * can still differ in feature: 'add-client' names none, while 'receive-payment' needs
 * 'clientLedger'. Keywords are one space-separated string, so howMuch or lastTime stays a single
 * word. The readonly type stops edits at compile time only; it does not freeze the array.
 */
export const followUpArticles: readonly HelpArticle[] = [
  {
    id: 'receive-payment',
    category: 'followUp',
    order: 75,
    permission: 'PAGE_CLIENTS',
    feature: 'clientLedger',
    route: '/clients',
    pages: ['/clients'],
    keywords: 'pay client owe part credit قبض عطاني neighbour close putIn write',
    ar: {
      q: 'كيف أقبض من عميل دفعة من دينه؟',
      steps: [
        'افتح «{clients}»، وابحث عن العميل، واضغط رصيده.',
        'اضغط «{generalPayment}»، أو اختر فاتورة بعينها.',
        'أدخل المبلغ واضغط «{recordPayment}».',
      ],
      tip: 'يمكنك طباعة إيصال بالدفعة من «{paymentHistory}».',
    },
    en: {
      q: 'How do I receive a payment from a client who owes us?',
      steps: [
        'Open “{clients}”, search for the client and press their balance.',
        'Press “{generalPayment}”, or choose one invoice.',
        'Enter the amount and press “{recordPayment}”.',
      ],
      tip: 'A receipt for the payment can be printed from “{paymentHistory}”.',
    },
  },
  {
    id: 'add-client',
    category: 'followUp',
    order: 76,
    permission: 'PAGE_CLIENTS',
    route: '/clients',
    highlight: 'add-client',
    pages: ['/clients'],
    keywords: 'add client name phone',
    ar: {
      q: 'كيف أضيف عميلاً جديداً؟',
      steps: [
        'افتح «{clients}» واضغط «{addClient}».',
        'اكتب الاسم والهاتف. وإن كان عليه دين قديم فأدخله في «{openingBalance}».',
        'اضغط «{create}».',
      ],
      tip: 'أثناء البيع يكفي أن تضغط «{newClient}» بجانب حقل العميل.',
    },
    en: {
      q: 'How do I add a new client?',
      steps: [
        'Open “{clients}” and press “{addClient}”.',
        'Enter the name and phone. If they have an old debt, enter it in “{openingBalance}”.',
        'Press “{create}”.',
      ],
      tip: 'During a sale, just press “{newClient}” beside the client field.',
    },
  },
  {
    id: 'edit-client',
    category: 'followUp',
    order: 76,
    permission: 'PAGE_CLIENTS',
    route: '/clients',
    pages: ['/clients'],
    keywords: 'change client name phone delete twice wrong correct merge address',
    ar: {
      q: 'كيف أعدّل بيانات عميل أو أحذفه؟',
      steps: [
        'افتح «{clients}» وابحث عن العميل.',
        'لتصحيح بياناته اضغط زر القلم في سطره، ثم احفظ.',
        'لحذفه اضغط زر السلة في سطره وأكّد. لا يُحذف من عليه دين أو له رصيد.',
      ],
    },
    en: {
      q: 'How do I change or delete a client?',
      steps: [
        'Open “{clients}” and search for the client.',
        'To correct the details, press the pencil on the row, then save.',
        'To delete the client, press the bin on the row and confirm. Whoever owes money or has credit cannot be deleted.',
      ],
    },
  },
  {
    id: 'take-deposit',
    category: 'followUp',
    order: 76,
    permission: 'PAGE_CLIENTS',
    feature: 'clientLedger',
    route: '/clients',
    pages: ['/clients'],
    keywords:
      'deposit client advance bride before part reserve session haircut sell gift voucher card قسيمة',
    ar: {
      q: 'كيف أسجّل عربوناً من عميل؟',
      steps: [
        'افتح «{clients}» واضغط رصيد العميل، ثم «{recordAdvancePayment}».',
        'أدخل المبلغ واضغط «{recordPayment}». يدخل الصندوق ويبقى رصيداً له.',
        'عند البيع اختر العميل نفسه: يُخصم العربون من المبلغ المطلوب.',
      ],
    },
    en: {
      q: 'How do I take a deposit from a client?',
      steps: [
        'Open “{clients}”, press the client’s balance, then “{recordAdvancePayment}”.',
        'Enter the amount and press “{recordPayment}”. It goes into the drawer and stays as their credit.',
        'When you sell, choose the same client: the deposit is taken off what they pay.',
      ],
    },
  },
  {
    id: 'appointments',
    category: 'followUp',
    order: 76,
    keywords: 'appointment client calendar reserve dayOff weekday session دور دورو queue عليه',
    ar: {
      q: 'هل أستطيع حجز موعد لعميل؟',
      steps: [
        'ليس في التطبيق دفتر مواعيد، فاكتب الموعد في دفترك.',
        'إن دفع العميل عربوناً فسجّله في حسابه: يُخصم وحده عندما تبيعه الخدمة.',
      ],
    },
    en: {
      q: 'Can I book an appointment for a client?',
      steps: [
        'The app has no appointment book, so keep the time in your own.',
        'If the client pays a deposit, record it on their account: it is taken off by itself when you sell them the service.',
      ],
    },
  },
  {
    id: 'client-debts',
    category: 'followUp',
    order: 77,
    permission: 'PAGE_CLIENTS',
    feature: 'clientLedger',
    route: '/clients',
    pages: ['/clients'],
    keywords: 'owe who list client credit most howMuch unpaid old earlier total see money',
    ar: {
      q: 'كيف أعرف من عليه دين لنا؟',
      steps: [
        'افتح «{clients}». أعلى الصفحة مجموع ما لنا، وفي كل سطر رصيد العميل.',
        'رتّب القائمة حسب «{balance}» ليظهر أكبر الديون أولاً.',
        'اضغط الرصيد لترى الفواتير غير المدفوعة.',
      ],
    },
    en: {
      q: 'How do I see who owes us money?',
      steps: [
        'Open “{clients}”. The total owed to you stands at the top, and each row shows the client’s balance.',
        'Sort the list by “{balance}” to see the largest debts first.',
        'Press a balance to see the unpaid invoices.',
      ],
    },
  },
  {
    id: 'account-statement',
    category: 'followUp',
    order: 78,
    permission: 'PAGE_ACCOUNT_STATEMENT',
    feature: 'accountStatement',
    route: '/account-statement',
    pages: ['/account-statement'],
    keywords:
      'client supplier print paper month send history سحب statement detail remaining credit',
    ar: {
      q: 'كيف أطبع كشف حساب لعميل أو مورد؟',
      steps: [
        'افتح «{accountStatement}» واختر العميل أو المورد.',
        'اختر فترة جاهزة. لفترة من عندك حدّد التاريخين واضغط «{generateReport}».',
        'اضغط «{print}»، واختر كشفاً مختصراً أو مع الأصناف.',
      ],
    },
    en: {
      q: 'How do I print an account statement for a client or supplier?',
      steps: [
        'Open “{accountStatement}” and choose the client or supplier.',
        'Choose a ready period. For one of your own, set the dates and press “{generateReport}”.',
        'Press “{print}” and choose the statement alone or with its items.',
      ],
    },
  },
  {
    id: 'record-old-debt',
    category: 'followUp',
    order: 79,
    permission: 'PAGE_CLIENTS',
    feature: 'clientLedger',
    route: '/clients',
    pages: ['/clients'],
    keywords: 'earlier credit owe notebook client قديم دفتر add',
    ar: {
      q: 'كيف أسجّل على عميل ديناً قديماً؟',
      steps: [
        'افتح «{clients}» وابحث عن العميل.',
        'اضغط زر «{increaseDebit}» في سطره.',
        'أدخل المبلغ وملاحظة عن سببه، ثم احفظ.',
      ],
      tip: 'إن كان الدين عن بضاعة فبعها له بالدين، لينقص المخزون أيضاً.',
    },
    en: {
      q: 'How do I record an old debt of a client?',
      steps: [
        'Open “{clients}” and search for the client.',
        'Press “{increaseDebit}” on the row.',
        'Enter the amount and a note on what it is for, then save.',
      ],
      tip: 'If the debt is for goods, sell them on credit instead, so that the stock goes down too.',
    },
  },
  {
    id: 'correct-balance',
    category: 'followUp',
    order: 80,
    permission: 'PAGE_CLIENTS',
    feature: 'clientLedger',
    route: '/clients',
    keywords: 'correct wrong owe client forgive remaining مسامح سامح pay extra credit',
    ar: {
      q: 'كيف أصحّح رصيد عميل أو أسامحه بالباقي؟',
      steps: [
        'افتح «{clients}» واضغط رصيد العميل.',
        'لجعل الرصيد صفراً اضغط «{eraseBalance}».',
        'لتصحيح الرقم افتح «{advanced}» ثم «{adjustBalance}»، وأدخل الرصيد الصحيح وسببه.',
      ],
      tip: 'لا يحرّك هذا نقداً. إن دفع العميل فعلاً فسجّلها دفعة.',
    },
    en: {
      q: 'How do I correct a client’s balance or forgive the rest?',
      steps: [
        'Open “{clients}” and press the client’s balance.',
        'To bring the balance to zero, press “{eraseBalance}”.',
        'To correct the figure, open “{advanced}”, then “{adjustBalance}”, and enter the right balance and the reason.',
      ],
      tip: 'This moves no cash. If the client really paid, record a payment.',
    },
  },
  {
    id: 'find-sale',
    category: 'followUp',
    order: 81,
    permission: 'PAGE_TRANSACTIONS',
    route: '/transactions',
    pages: ['/transactions'],
    keywords: 'find saleRecord earlier yesterday week client old number pay lastTime',
    ar: {
      q: 'أين أجد فاتورة؟',
      steps: [
        'افتح «{navSales}».',
        'ابحث برقم الفاتورة أو المادة أو العميل، وحدّد التاريخ إن لزم.',
        'إن لم تظهر فاضغط «{clearFilters}» وحاول مرة أخرى.',
      ],
    },
    en: {
      q: 'Where do I find an invoice?',
      steps: [
        'Open “{navSales}”.',
        'Search by the number, a product or the client, and set the date if needed.',
        'Nothing there? Press “{clearFilters}” and try again.',
      ],
    },
  },
  {
    id: 'client-history',
    category: 'followUp',
    order: 81,
    permission: 'PAGE_TRANSACTIONS',
    route: '/transactions',
    keywords: 'lastTime had client earlier see buy visits most who come',
    ar: {
      q: 'ماذا أخذ العميل في المرة الماضية؟',
      steps: [
        'افتح «{navSales}» واختر العميل. أحدث فواتيره أولاً، وفي كل سطر تاريخه وأصنافه.',
        'لا تظهر إلا الفواتير التي اختير فيها اسمه.',
      ],
    },
    en: {
      q: 'What did a client have last time?',
      steps: [
        'Open “{navSales}” and choose the client. The latest sales come first, each with its date and items.',
        'Only sales on which the client was chosen are there.',
      ],
    },
  },
  {
    id: 'who-changed-sale',
    category: 'followUp',
    order: 81,
    adminOnly: true,
    route: '/transactions',
    highlight: 'tx-actions',
    keywords: 'who delete cancel change saleRecord wrong order table مبارح yesterdays',
    ar: {
      q: 'كيف أعرف من عدّل فاتورة أو ألغاها؟',
      steps: [
        'افتح «{navSales}» وابحث عن الفاتورة.',
        'اضغط «{moreActions}» في سطرها، ثم «{viewHistory}».',
        'ترى من فعل ماذا ومتى.',
      ],
    },
    en: {
      q: 'How do I see who changed or cancelled a sale?',
      steps: [
        'Open “{navSales}” and find the sale.',
        'Press “{moreActions}” on its row, then “{viewHistory}”.',
        'You see who did what, and when.',
      ],
    },
  },
  {
    id: 'reprint-receipt',
    category: 'followUp',
    order: 82,
    permission: 'PAGE_TRANSACTIONS',
    route: '/transactions',
    pages: ['/transactions'],
    keywords: 'again print receipt lost client copy send message',
    ar: {
      q: 'كيف أطبع إيصال فاتورة؟',
      steps: [
        'بعد البيع مباشرةً اضغط «{printReceipt}».',
        'لفاتورة سابقة افتح «{navSales}»، واضغط زر الطابعة في سطرها.',
        'لإرساله إلى العميل اضغط «{moreActions}» ثم «{saveAsPdf}».',
      ],
    },
    en: {
      q: 'How do I print the receipt of a sale?',
      steps: [
        'Right after the sale, press “{printReceipt}”.',
        'For an earlier sale, open “{navSales}” and press the printer on its row.',
        'To send it to the customer, press “{moreActions}”, then “{saveAsPdf}”.',
      ],
    },
  },
  {
    id: 'today-figures',
    category: 'followUp',
    order: 83,
    permission: 'DASHBOARD_TODAY_PERFORMANCE',
    route: '/dashboard',
    pages: ['/dashboard'],
    keywords: 'today howMuch sell revenue see count now total yesterday we made make',
    ar: {
      q: 'كم بعنا وربحنا اليوم؟',
      steps: [
        'افتح «{dashboard}» وانزل إلى «{todayPerformance}» تحت شاشة البيع.',
        'تجد هناك الإيرادات والربح وعدد العمليات والنقد المقبوض.',
      ],
      tip: 'لفترة أطول افتح «{reports}».',
    },
    en: {
      q: 'How much was sold and earned today?',
      steps: [
        'Open “{dashboard}” and scroll to “{todayPerformance}” below the sale form.',
        'There you see revenue, profit, the number of sales and the cash collected.',
      ],
      tip: 'For a longer period, open “{reports}”.',
    },
  },
  {
    id: 'profit-report',
    category: 'followUp',
    order: 84,
    permission: 'PAGE_REPORTS',
    feature: 'reports',
    route: '/reports',
    pages: ['/reports'],
    keywords:
      'profit month howMuch report week year expense see after revenue remaining wage bill accountant paper print earlier earn really left',
    ar: {
      q: 'كيف أرى تقرير الأرباح والمبيعات لفترة؟',
      steps: [
        'افتح «{reports}» واختر فترة جاهزة.',
        'لفترة من عندك حدّد التاريخين واضغط «{generateReport}».',
        'اضغط أي فئة لترى موادها، أو «{exportPdf}» لحفظ التقرير.',
      ],
    },
    en: {
      q: 'How do I see a report of profit and sales for a period?',
      steps: [
        'Open “{reports}” and choose a ready period.',
        'For one of your own, set the dates and press “{generateReport}”.',
        'Press a category to see its products, or “{exportPdf}” to keep the report.',
      ],
    },
  },
  {
    id: 'best-sellers',
    category: 'followUp',
    order: 84,
    permission: 'PAGE_REPORTS',
    feature: 'reports',
    route: '/reports',
    pages: ['/reports'],
    keywords: 'most sell item profit service haircut month week drink dish money no',
    ar: {
      q: 'ما أكثر المواد مبيعاً وربحاً؟',
      steps: [
        'افتح «{reports}» واختر الفترة. تجد القائمة تحت «{topSellingProducts}».',
        'اضغط أي فئة لترى ما بيع من كل مادة فيها وربحها.',
      ],
      tip: 'ما لا يظهر في فئته لم يُبع منه شيء في هذه الفترة.',
    },
    en: {
      q: 'Which products sell best and earn most?',
      steps: [
        'Open “{reports}” and choose the period. The list stands under “{topSellingProducts}”.',
        'Press a category to see what was sold of each product, and its profit.',
      ],
      tip: 'What is missing from its category was not sold in this period.',
    },
  },
  {
    id: 'unsold-goods',
    category: 'followUp',
    order: 84,
    permission: 'PAGE_REPORTS',
    feature: 'reports',
    route: '/reports',
    keywords: 'moving least sell item never buy nobody nothing money profit no',
    ar: {
      q: 'ما البضاعة الراكدة التي لا تُباع؟',
      steps: [
        'افتح «{reports}» واختر فترة طويلة، ثم اضغط الفئة.',
        'ما لا يظهر فيها لم يُبع منه شيء. رتّبها حسب الكمية لترى أقلها بيعاً.',
      ],
    },
    en: {
      q: 'Which goods stay unsold?',
      steps: [
        'Open “{reports}”, choose a long period and press a category.',
        'What is missing there was not sold at all. Sort by quantity to see what sells least.',
      ],
    },
  },
  {
    id: 'compare-periods',
    category: 'followUp',
    order: 84,
    permission: 'PAGE_REPORTS',
    feature: 'reports',
    route: '/reports',
    keywords: 'compare month earlier week year yesterday revenue profit today',
    ar: {
      q: 'كيف أقارن هذا الشهر بالشهر الماضي؟',
      steps: [
        'افتح «{reports}» وحدّد تاريخين يشملان الشهرين، ثم اضغط «{generateReport}».',
        'تحت «{revenueByMonth}» ترى إيرادات كل شهر. وللربح اختر كل شهر وحده.',
      ],
    },
    en: {
      q: 'How do I compare this month with last month?',
      steps: [
        'Open “{reports}”, set dates that take in both months and press “{generateReport}”.',
        '“{revenueByMonth}” shows the revenue of each. For the profit, choose one month at a time.',
      ],
    },
  },
  {
    id: 'busy-hours',
    category: 'followUp',
    order: 84,
    permission: 'PAGE_TRANSACTIONS',
    route: '/transactions',
    keywords: 'busy time day morning night sell quiet slow dead empty week month',
    ar: {
      q: 'في أي ساعة يكون الازدحام؟',
      steps: [
        'افتح «{navSales}» وحدّد اليوم: بجانب كل فاتورة وقتها.',
        'لا يجمع تقرير المبيعات بالساعات.',
      ],
    },
    en: {
      q: 'What are the busiest hours?',
      steps: [
        'Open “{navSales}” and set the day: each sale shows its time.',
        'No report adds the sales up by the hour.',
      ],
    },
  },
  {
    id: 'accounting-ledger',
    category: 'followUp',
    order: 85,
    permission: 'PAGE_ACCOUNTING',
    feature: 'accounting',
    route: '/accounting-ledger',
    pages: ['/accounting-ledger'],
    keywords: 'accountant report ميزانية قيود balance',
    ar: {
      q: 'أين أجد القيود وميزان المراجعة والميزانية؟',
      steps: [
        'افتح «{accounting}».',
        'في «{accTabJournal}» كل القيود، وفي «{accTabTrialBalance}» أرصدة الحسابات.',
        '«{accTabPnl}» و«{accTabBalanceSheet}» للفترة التي تحددها أعلى الصفحة.',
      ],
    },
    en: {
      q: 'Where do I find the journal, trial balance and balance sheet?',
      steps: [
        'Open “{accounting}”.',
        '“{accTabJournal}” holds all entries, “{accTabTrialBalance}” the balances of the accounts.',
        '“{accTabPnl}” and “{accTabBalanceSheet}” are for the dates that you set at the top.',
      ],
    },
  },
  {
    id: 'close-year',
    category: 'followUp',
    order: 86,
    permission: 'PAGE_ACCOUNTING',
    feature: 'accounting',
    route: '/accounting-ledger',
    pages: ['/accounting-ledger'],
    keywords: 'year close accountant',
    ar: {
      q: 'كيف أقفل السنة المالية؟',
      steps: [
        'افتح «{accounting}» ثم «{accTabActions}».',
        'في «{accPeriodClose}» راجع صافي الربح والحسابات التي ستُصفَّر.',
        'اضغط «{accCloseFiscalYear}» ثم «{accConfirmAndClose}». لا يمكن التراجع عن ذلك.',
      ],
      tip: 'خذ نسخة احتياطية قبل ذلك.',
    },
    en: {
      q: 'How do I close the fiscal year?',
      steps: [
        'Open “{accounting}”, then “{accTabActions}”.',
        'Under “{accPeriodClose}”, check the net income and the accounts that will be zeroed.',
        'Press “{accCloseFiscalYear}”, then “{accConfirmAndClose}”. This cannot be undone.',
      ],
      tip: 'Take a backup first.',
    },
  },
];
