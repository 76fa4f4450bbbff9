import type { HelpArticle } from '../help-article';

export const followUpArticles: readonly HelpArticle[] = [
  {
    id: 'receive-payment',
    category: 'followUp',
    order: 75,
    permission: 'PAGE_CLIENTS',
    feature: 'clientLedger',
    route: '/clients',
    pages: ['/clients'],
    keywords:
      'يدفع اجا دفع قبض زبون سدد حسابه يوفي settle collect old دينو وفى قسط جزء يسكر حسابو pays back نسينا سجل نسجل عليه جابلي جارنا الف اللي القديم سددت يسدد وفا settled owed part partial towards',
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
    keywords: 'اسم زبون name ضيف سجل زبونة save كزبونة باسمو باسمه فاتورة',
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
    keywords:
      'زبون زبونة غير تغيير رقم عنوان احذف امحي امسح مكرر name address remove duplicate وقف ما تغير تلفون spelled',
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
      'عربون مقدم سلف حجز حجزت حجزو دفعة دفع دفعت زبون زبونة طلبية advance upfront prepaid رصيد مسبق store credit balance gift sessions جلسات باكيج رزمة عروس عريس مقدما ahead وعد bride groom',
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
    feature: 'commissions',
    keywords:
      'احجز تحجز يحجز حجزت مواعيد دور ساعة زبونة appointments booking schedule calendar slot احجزلي موعدها',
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
    keywords:
      'مين مصاري الزباين كم list ديون الناس كل عليهم unpaid yet debts hasn صار owe عند قديش عليها ابو ام جارنا جارتنا بلاقي لاقي طالب بطالب ذكر واتس مديون مديونين مدينين ديونو علينا owing debtors كشف مجموع المديونية اجمالي owed',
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
      'حركات زبون ارسل له balance owe عليه much لاعب member دفعت سنة للمورد بكل اخدو هالشهر اشترى everything هالسنة عمر',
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
    keywords: 'دفتر قديم سلفة loan increase قبل البرنامج lent سلفتو دينتو money previous',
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
    keywords: 'مسامحة شطب تصفير تسوية wrong erase zero احذف دين الغي زبون امسح forget',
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
    keywords:
      'دور ابحث سابقة search old past history بلاقي مبيعات اليوم todays كاشير باع مسح الغى حذف deleted cancelled look امتى اخر مرة بعت اخد فاتورتو already earlier زيارة فاتورتها',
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
    id: 'who-changed-sale',
    category: 'followUp',
    order: 81,
    adminOnly: true,
    route: '/transactions',
    highlight: 'tx-actions',
    keywords: 'مين لغى لغا محى edited removed لعب تلاعب شطب touched voided tampered',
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
    keywords:
      'وصل قديمة ثانية pdf واتساب again copy reprint whatsapp مرة تانية ضيع ضاع زبون لاعب عضو member reciept وصلو طبعتلو خلص ضيعت تاني وصلها another اعطيه يعطيني فاتورتها نسختو ورقتو ورقة proof',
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
    keywords:
      'غلة الارباح مربح ايراد revenue قديش دخلنا شغلنا takings دخل صالون بيع مبيع مبيعات شوف زبون busy were يومية far عملنا هلق لهلق تحصيل total',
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
      'شهر سنة خسارة مبيعات فترة pdf month year loss قديش ربحنا الاسبوع اكتر اكثر تنباع بتنباع رايجة most popular earn much ما بربح ربحانة خسرانة كم know making money dont slow worst losing فلوس دخل اغلاق sells احسن اسوأ عندي راكدة anything نادي income صالون بعد المصاريف صافي طلعلنا فعليا after busy yesterday ماشي ربحت تربح بتربح busiest dead top slowest compare عن جد خسران خسرنا مدخول ايرادات الموسم revenue quarter annual شي مطلوب رايج كاسد بطيء راكد طلعنا favorite seller sellers hour weekday',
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
    id: 'accounting-ledger',
    category: 'followUp',
    order: 85,
    permission: 'PAGE_ACCOUNTING',
    feature: 'accounting',
    route: '/accounting-ledger',
    pages: ['/accounting-ledger'],
    keywords: 'محاسب ميزان دفتر يومية ميزانية استاذ accountant entries',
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
    keywords: 'اقفال نهاية end closing books',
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
