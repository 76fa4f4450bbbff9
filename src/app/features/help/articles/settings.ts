/*
 * Supplies the help texts for settings tasks as static data, with no logic that runs. Each entry
 * pairs an Arabic and an English version of one question with the conditions, route and search
 * words that belong to it. Both versions keep the same number of steps, the same braced names and
 * a tip in both or in neither, so an edit to one language needs its match in the other. Names in
 * braces, such as {saveSettings}, sit in ordinary quoted strings, so they stay literal text here
 * and are not filled in by JavaScript. The import is type-only and leaves nothing at runtime.
 */
import type { HelpArticle } from '../help-article';

/**
 * Entries run by ascending order, 115 to 131, but only id is unique. Orders 117 and 120 each hold
 * two entries asking the same question: receipt-printer and kitchen-printer are adminOnly and
 * explain the setup, while printer-check and kitchen-check carry a permission instead and end by
 * sending the reader to the administrator. A change to one of a pair may therefore concern the
 * other. Order 121 is also shared, by two different questions. A highlight appears only beside a
 * route; exchange-rate points to '/dashboard', not '/settings'. The readonly type stops adding or
 * reordering entries at compile time, but does not freeze the array at runtime.
 */
export const settingsArticles: readonly HelpArticle[] = [
  {
    id: 'store-info',
    category: 'settings',
    order: 115,
    adminOnly: true,
    route: '/settings',
    highlight: 'store-info',
    pages: ['/settings'],
    keywords: 'change shopInfo phone receipt number new add reference',
    ar: {
      q: 'كيف أغيّر اسم المحل وعنوانه؟',
      steps: [
        'افتح الإعدادات وابقَ في «{settingsTabGeneral}».',
        'في قسم «{storeInfoSection}» غيّر الاسم أو الهاتف أو العنوان.',
        'اضغط «{saveSettings}». تظهر البيانات على الإيصالات الجديدة.',
      ],
    },
    en: {
      q: 'How do I change the name and address of the shop?',
      steps: [
        'Open the settings and stay on “{settingsTabGeneral}”.',
        'Under “{storeInfoSection}”, change the name, phone or address.',
        'Press “{saveSettings}”. New receipts show it.',
      ],
    },
  },
  {
    id: 'receipt-logo',
    category: 'settings',
    order: 116,
    adminOnly: true,
    route: '/settings',
    highlight: 'settings-invoice',
    pages: ['/settings'],
    keywords: 'logo receipt picture add print change shopInfo',
    ar: {
      q: 'كيف أضع شعاري على الإيصال؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabInvoice}».',
        'عند «{receiptLogoLabel}» اضغط «{receiptLogoChoose}» واختر صورة شعارك.',
        'يُحفظ الشعار فوراً، وترى مكانه على الإيصال في المعاينة.',
      ],
    },
    en: {
      q: 'How do I put my logo on the receipt?',
      steps: [
        'Open the settings and choose “{settingsTabInvoice}”.',
        'At “{receiptLogoLabel}”, press “{receiptLogoChoose}” and pick the picture of your logo.',
        'It is saved at once, and the sample receipt shows how it looks.',
      ],
    },
  },
  {
    id: 'receipt-printer',
    category: 'settings',
    order: 117,
    adminOnly: true,
    route: '/settings',
    highlight: 'settings-invoice',
    pages: ['/settings'],
    keywords: 'printer print connect broken paper receipt outage nothing not',
    ar: {
      q: 'كيف أجهّز الطابعة؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabInvoice}».',
        'في «{receiptSettingsSection}» اختر عرض الورق في طابعتك.',
        'فعّل «{printWithoutPreview}» إن أردت أن يُطبع الإيصال فوراً، ثم احفظ.',
      ],
      tip: 'إن لم يُطبع شيء فتأكد من أن الطابعة تعمل وفيها ورق، وأنها الطابعة الافتراضية في الحاسوب.',
    },
    en: {
      q: 'How do I get the printer working?',
      steps: [
        'Open the settings and choose “{settingsTabInvoice}”.',
        'Under “{receiptSettingsSection}”, choose the paper width of your printer.',
        'Turn on “{printWithoutPreview}” if receipts should print at once, then save.',
      ],
      tip: 'If nothing prints, check that the printer is on, has paper and is the default printer of the computer.',
    },
  },
  {
    id: 'printer-check',
    category: 'settings',
    order: 117,
    permission: 'ADD_SALE',
    keywords: 'printer print broken paper receipt outage nothing not',
    ar: {
      q: 'كيف أجهّز الطابعة؟',
      steps: [
        'تأكد من أن الطابعة تعمل وموصولة بالحاسوب، وأن فيها ورقاً.',
        'اطبع الإيصال من جديد بزر «{printReceipt}».',
        'إن لم يُطبع شيء، فاطلب من المدير أن يراجع الطابعة في الإعدادات.',
      ],
    },
    en: {
      q: 'How do I get the printer working?',
      steps: [
        'Check that the printer is on, connected to the computer and has paper.',
        'Print the receipt again with “{printReceipt}”.',
        'If nothing comes out, ask the administrator to check the printer in the settings.',
      ],
    },
  },
  {
    id: 'connect-phone',
    category: 'settings',
    order: 118,
    adminOnly: true,
    feature: 'mobilePos',
    route: '/settings',
    highlight: 'settings-hardware',
    pages: ['/settings'],
    keywords: 'connect tablet phone second computer device next sell run شغل work',
    ar: {
      q: 'كيف أربط هاتفاً بالمحل؟',
      steps: [
        'على حاسوب المحل افتح الإعدادات واختر «{settingsTabHardware}». تجد عنوان الحاسوب في «{posServerInfo}».',
        'افتح تافرو على الهاتف، وهو على شبكة الواي فاي نفسها، واضغط «{mobileSetupFind}» أو اكتب العنوان.',
        'أعطِ الهاتف اسماً، واضغط «{mobileSetupTest}»، ثم «{mobileSetupSave}».',
      ],
      tip: 'يُربط حاسوب ثانٍ بالعنوان نفسه.',
    },
    en: {
      q: 'How do I connect a phone to the shop?',
      steps: [
        'On the shop computer, open the settings and choose “{settingsTabHardware}”. “{posServerInfo}” shows the computer’s address.',
        'Open Tavro on the phone, on the same Wi-Fi, and press “{mobileSetupFind}” or type the address.',
        'Give the phone a name, press “{mobileSetupTest}”, then “{mobileSetupSave}”.',
      ],
      tip: 'A second computer is connected with the same address.',
    },
  },
  {
    id: 'set-up-scale',
    category: 'settings',
    order: 119,
    adminOnly: true,
    feature: 'scaleBarcodes',
    route: '/settings',
    highlight: 'settings-hardware',
    pages: ['/settings'],
    keywords: 'scale connect wrong weight label',
    ar: {
      q: 'كيف أضبط الميزان؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabHardware}».',
        'إن كان الميزان يطبع لصاقات، ففعّل «{scaleEnabledLabel}» وأدخل بداية الباركود وعدد أرقامه كما في الميزان.',
        'إن كان موصولاً بالحاسوب، ففعّل «{directScaleEnabledLabel}» واختر المنفذ.',
        'اضغط «{saveSettings}»، وجرّب مادة موزونة في شاشة البيع.',
      ],
    },
    en: {
      q: 'How do I set up the scale?',
      steps: [
        'Open the settings and choose “{settingsTabHardware}”.',
        'If the scale prints labels, turn on “{scaleEnabledLabel}” and enter the prefix and digits as they are set in the scale.',
        'If it is plugged into the computer, turn on “{directScaleEnabledLabel}” and choose the port.',
        'Press “{saveSettings}” and try a weighed product on the sale screen.',
      ],
    },
  },
  {
    id: 'kitchen-printer',
    category: 'settings',
    order: 120,
    adminOnly: true,
    feature: 'kitchenPrinter',
    route: '/settings',
    highlight: 'settings-hardware',
    pages: ['/settings'],
    keywords: 'kitchen printer order connect second send print bar',
    ar: {
      q: 'كيف أطبع الطلبات في المطبخ؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabHardware}».',
        'فعّل «{kitchenEnabledToggleLabel}»، واحفظ.',
        'على الحاسوب الموصول بالطابعة اخترها في «{kitchenPrinterSelectLabel}»، واحفظ.',
      ],
      tip: 'لكل حاسوب طابعة مطبخ واحدة، تُطبع عليها كل طلباته.',
    },
    en: {
      q: 'How do I print orders in the kitchen?',
      steps: [
        'Open the settings and choose “{settingsTabHardware}”.',
        'Turn on “{kitchenEnabledToggleLabel}” and save.',
        'On the computer that the printer is connected to, choose it under “{kitchenPrinterSelectLabel}” and save.',
      ],
      tip: 'Each computer has one kitchen printer, and prints all its orders there.',
    },
  },
  {
    id: 'kitchen-check',
    category: 'settings',
    order: 120,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'kitchenPrinter',
    route: '/table-orders',
    keywords: 'kitchen order send print printer outage reach',
    ar: {
      q: 'كيف أطبع الطلبات في المطبخ؟',
      steps: [
        'افتح طلب الطاولة واضغط «{sendToKitchen}». يُطبع ما لم يُرسل بعد.',
        'إن لم يصل شيء، فتأكد من أن طابعة المطبخ تعمل وفيها ورق، ثم أخبر المدير.',
      ],
    },
    en: {
      q: 'How do I print orders in the kitchen?',
      steps: [
        'Open the order of the table and press “{sendToKitchen}”. What was not sent yet is printed.',
        'If nothing arrives, check that the kitchen printer is on and has paper, then tell the administrator.',
      ],
    },
  },
  {
    id: 'user-permissions',
    category: 'settings',
    order: 121,
    adminOnly: true,
    feature: 'userManagement',
    route: '/settings',
    highlight: 'settings-users',
    pages: ['/settings'],
    keywords:
      'forbid employee hide seeProfit price delete discount allow profit cost see report change user worker own others order money add new login name',
    ar: {
      q: 'كيف أغيّر صلاحيات مستخدم؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabUsers}».',
        'اختر المستخدم من القائمة.',
        'حدّد ما يُسمح له به، ثم اضغط «{saveSettings}».',
      ],
      tip: 'الخصم مسموح لكل من يبيع. راجع خصوماته في «{navSales}».',
    },
    en: {
      q: 'How do I change the permissions of a user?',
      steps: [
        'Open the settings and choose “{settingsTabUsers}”.',
        'Choose the user in the list.',
        'Tick what they may do, then press “{saveSettings}”.',
      ],
      tip: 'Whoever sells may give discounts. Check them under “{navSales}”.',
    },
  },
  {
    id: 'close-account',
    category: 'settings',
    order: 121,
    adminOnly: true,
    feature: 'userManagement',
    route: '/settings',
    highlight: 'settings-users',
    keywords: 'employee quit close user delete fired disable forbid login',
    ar: {
      q: 'ترك موظف العمل. كيف أغلق حسابه؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabUsers}»، ثم المستخدم.',
        'ألغِ كل ما يُسمح له به، واحفظ، ثم اضغط «{changePassword}». لا يُحذف حساب، لأن فواتيره تبقى باسمه.',
      ],
    },
    en: {
      q: 'An employee has left. How do I close their account?',
      steps: [
        'Open the settings, choose “{settingsTabUsers}”, then the user.',
        'Untick all that they may do, save, then press “{changePassword}”. Accounts are not deleted, as the sales stay in their name.',
      ],
    },
  },
  {
    id: 'change-password',
    category: 'settings',
    order: 122,
    permission: 'PAGE_SETTINGS',
    route: '/settings',
    pages: ['/settings'],
    keywords: 'forgot password change employee user',
    ar: {
      q: 'كيف أغيّر كلمة المرور؟',
      steps: [
        'المدير يغيّر كلمة مرور أي مستخدم: افتح الإعدادات ثم «{settingsTabUsers}»، واختر المستخدم ثم «{changePassword}».',
        'إن لم يظهر لك هذا القسم، فغيّر كلمة مرورك في «{settingsTabGeneral}» تحت «{selfPasswordSection}».',
      ],
      tip: 'إن نسيتها فاطلب من المدير أن يحدد لك كلمة جديدة.',
    },
    en: {
      q: 'How do I change a password?',
      steps: [
        'An administrator changes anybody’s: open the settings, then “{settingsTabUsers}”, choose the user and press “{changePassword}”.',
        'If you don’t have that section, change your own on “{settingsTabGeneral}”, under “{selfPasswordSection}”.',
      ],
      tip: 'Forgot it? Ask the administrator to set a new one.',
    },
  },
  {
    id: 'supervisor-pin',
    category: 'settings',
    order: 123,
    adminOnly: true,
    keywords: 'password change manager مدير',
    ar: {
      q: 'كيف أغيّر رمز المشرف؟',
      steps: [
        'افتح قائمة حسابك في الشريط العلوي واضغط «{changePin}».',
        'أدخل الرمز الحالي، ثم رمزاً جديداً من 4 أرقام، مرتين.',
      ],
      tip: 'يُطلب الرمز قبل الأعمال الحساسة، مثل إلغاء فاتورة شراء. ولكل جهاز رمزه.',
    },
    en: {
      q: 'How do I change the supervisor PIN?',
      steps: [
        'Open your account menu in the top bar and press “{changePin}”.',
        'Enter the present PIN, then a new one of 4 digits, twice.',
      ],
      tip: 'The PIN is asked for before sensitive actions, such as cancelling a purchase. Each device has its own.',
    },
  },
  {
    id: 'exchange-rate',
    category: 'settings',
    order: 124,
    adminOnly: true,
    feature: 'multiCurrency',
    route: '/dashboard',
    highlight: 'exchange-rate',
    keywords: 'dollar raise lower today change rate price follow pound pay',
    ar: {
      q: 'كيف أغيّر سعر الصرف؟',
      steps: [
        'اضغط السعر في الشريط العلوي. على الهاتف تجده في قائمة حسابك.',
        'أدخل سعر اليوم للدولار الواحد، ثم اضغط «{save}».',
      ],
      tip: 'ما سعّرته بالدولار يتغيّر سعره بالليرة وحده. وتبقى الفواتير السابقة بسعر يومها.',
    },
    en: {
      q: 'How do I change the exchange rate?',
      steps: [
        'Press the rate in the top bar. On a phone it is in your account menu.',
        'Enter today’s rate for one dollar, then press “{save}”.',
      ],
      tip: 'What is priced in dollars changes in pounds by itself. Earlier invoices keep the rate of their day.',
    },
  },
  {
    id: 'display-currency',
    category: 'settings',
    order: 125,
    feature: 'multiCurrency',
    keywords: 'dollar pound see price print receipt',
    ar: {
      q: 'كيف أعرض المبالغ بعملة أخرى؟',
      steps: [
        'اختر العملة في الشريط العلوي. على الهاتف تجدها في قائمة حسابك.',
        'أكّد. ستُسجَّل الفواتير الجديدة بهذه العملة، ولا تتغيّر السابقة.',
      ],
    },
    en: {
      q: 'How do I show amounts in another currency?',
      steps: [
        'Choose the currency in the top bar. On a phone it is in your account menu.',
        'Confirm. New invoices are recorded in this currency; earlier ones stay as they are.',
      ],
    },
  },
  {
    id: 'backup',
    category: 'settings',
    order: 126,
    adminOnly: true,
    route: '/settings',
    highlight: 'database-section',
    pages: ['/settings'],
    keywords:
      'save data computer lost copy flash فلاشة back up everything باك اب broken restore keep newComputer have',
    ar: {
      q: 'كيف آخذ نسخة احتياطية؟',
      steps: [
        'افتح الإعدادات وابقَ في «{settingsTabGeneral}»، وانزل إلى «{databaseSection}».',
        'اضغط «{exportDatabaseButton}»، وانسخ الملف إلى مكان آمن خارج هذا الحاسوب.',
        'تؤخذ نسخة كل يوم وحدها. تجد مكانها ووقت آخرها في القسم نفسه.',
      ],
    },
    en: {
      q: 'How do I take a backup?',
      steps: [
        'Open the settings, stay on “{settingsTabGeneral}” and scroll to “{databaseSection}”.',
        'Press “{exportDatabaseButton}” and copy the file to a safe place away from this computer.',
        'A backup is also taken by itself every day. The same section shows where, and when the last one was.',
      ],
    },
  },
  {
    id: 'restore-backup',
    category: 'settings',
    order: 127,
    adminOnly: true,
    route: '/settings',
    highlight: 'database-section',
    keywords: 'restore data computer newComputer broken save lost keep copy everything back up',
    ar: {
      q: 'كيف أستعيد نسخة احتياطية؟',
      steps: [
        'افتح الإعدادات وابقَ في «{settingsTabGeneral}»، وانزل إلى «{databaseSection}».',
        'اضغط «{restoreDatabaseButton}» واختر ملف النسخة.',
        'أكّد، وأبقِ التطبيق مفتوحاً حتى يعود. تحل النسخة محل كل البيانات الحالية.',
      ],
    },
    en: {
      q: 'How do I restore a backup?',
      steps: [
        'Open the settings, stay on “{settingsTabGeneral}” and scroll to “{databaseSection}”.',
        'Press “{restoreDatabaseButton}” and choose the backup file.',
        'Confirm, and keep the app open until it is back. The backup replaces all present data.',
      ],
    },
  },
  {
    id: 'reset-database',
    category: 'settings',
    order: 128,
    adminOnly: true,
    route: '/settings',
    highlight: 'database-section',
    keywords: 'delete all data start again',
    ar: {
      q: 'كيف أصفّر قاعدة البيانات وأبدأ من جديد؟',
      steps: [
        'خذ نسخة احتياطية أولاً: لا يمكن التراجع عن التصفير.',
        'افتح الإعدادات وابقَ في «{settingsTabGeneral}»، وانزل إلى «{databaseSection}».',
        'اضغط «{resetDatabaseButton}» وأكّد.',
      ],
    },
    en: {
      q: 'How do I reset the database and start afresh?',
      steps: [
        'Take a backup first: a reset cannot be undone.',
        'Open the settings, stay on “{settingsTabGeneral}” and scroll to “{databaseSection}”.',
        'Press “{resetDatabaseButton}” and confirm.',
      ],
    },
  },
  {
    id: 'rounding',
    category: 'settings',
    order: 129,
    adminOnly: true,
    route: '/settings',
    highlight: 'settings-invoice',
    keywords: 'round coins allow',
    ar: {
      q: 'كيف أسمح بتقريب المجموع عند البيع؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabInvoice}».',
        'في «{roundingSettingsSection}» أدخل أكبر مبلغ يُسمح بتقريبه لكل عملة، ثم احفظ.',
        'عند البيع اكتب المبلغ المقرّب فوق «{grandTotal}».',
      ],
    },
    en: {
      q: 'How do I allow rounding the total of a sale?',
      steps: [
        'Open the settings and choose “{settingsTabInvoice}”.',
        'Under “{roundingSettingsSection}”, enter the most that may be rounded in each currency, then save.',
        'When you sell, type the rounded amount over the “{grandTotal}”.',
      ],
    },
  },
  {
    id: 'business-day',
    category: 'settings',
    order: 130,
    adminOnly: true,
    route: '/settings',
    keywords:
      'night close after yesterday day late time next wrong دوام اوقات hours opening change',
    ar: {
      q: 'نعمل بعد منتصف الليل. كيف تبقى المبيعات على اليوم نفسه؟',
      steps: [
        'افتح الإعدادات وابقَ في «{settingsTabGeneral}».',
        'في «{cashBookSettingsSection}» حدّد متى يفتح المحل ومتى يغلق، ثم احفظ.',
        'يحسب دفتر الصندوق ما بعد منتصف الليل لليوم الذي بدأ فيه العمل.',
      ],
    },
    en: {
      q: 'How do sales after midnight count to the day before?',
      steps: [
        'Open the settings and stay on “{settingsTabGeneral}”.',
        'Under “{cashBookSettingsSection}”, set when the shop opens and closes, then save.',
        'The cash book then counts what comes after midnight to the day on which work began.',
      ],
    },
  },
  {
    id: 'appearance',
    category: 'settings',
    order: 131,
    adminOnly: true,
    keywords: 'dark night light theme لون الوان اسود غامق',
    ar: {
      q: 'كيف أغيّر ألوان التطبيق؟',
      steps: [
        'افتح قائمة حسابك في الشريط العلوي واضغط «{appearanceTitle}».',
        'اختر الألوان وشاهد المعاينة، ثم اضغط «{appearanceSave}».',
      ],
      tip: '«{appearanceResetButton}» يعيد كل شيء كما كان.',
    },
    en: {
      q: 'How do I change the colours of the app?',
      steps: [
        'Open your account menu in the top bar and press “{appearanceTitle}”.',
        'Choose the colours, look at the preview, then press “{appearanceSave}”.',
      ],
      tip: '“{appearanceResetButton}” brings everything back.',
    },
  },
];
