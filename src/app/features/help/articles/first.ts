import type { HelpArticle } from '../help-article';

/** What everybody asks first. */
export const firstArticles: readonly HelpArticle[] = [
  {
    id: 'start-here',
    category: 'start',
    order: 1,
    starter: true,
    shopExample: true,
    permission: 'PAGE_PRODUCTS',
    route: '/dashboard',
    stepLinks: [
      { route: '/categories', highlight: 'add-category' },
      { route: '/products', highlight: 'add-product' },
      { route: '/products', highlight: 'add-product' },
      { route: '/products', highlight: 'import-excel' },
      { route: '/dashboard', highlight: 'quick-actions' },
      { route: '/dashboard', highlight: 'sale-form' },
      { route: '/transactions' },
    ],
    pages: ['/dashboard'],
    keywords: 'start open begin first شرح',
    ar: {
      q: 'كيف أبدأ؟',
      steps: [
        'أنشئ فئات لموادك، مثل «مشروبات»، و«منظفات»، و«معلبات».',
        'أضف أول مادة، مثل كولا 330 مل، ووحدتها الأساسية «قطعة».',
        'أدخل سعر التكلفة وسعر المبيع. وإن كنت تبيعها بالكرتونة أيضاً، فأضف «كرتونة» فيها 24 قطعة.',
        'أدخل الكمية الموجودة لديك، مثلاً 48 قطعة، أو استورد كل المواد من Excel.',
        'إن أردت، سجّل النقد الموجود في الصندوق رأس مال من الإجراءات السريعة.',
        'أجرِ أول بيع: ابحث عن مادة أو امسحها، وأدخل الكمية، ثم اضغط F9.',
        'أكّد البيع. إن دفع العميل المبلغ كاملاً فاترك المدفوع فارغاً.',
      ],
      tip: 'اسألني عن أي خطوة منها.',
    },
    en: {
      q: 'How do I get started?',
      steps: [
        'Create categories for your products, such as “Drinks”, “Cleaning” and “Canned Food”.',
        'Add your first product, such as Cola 330 ml, with “Piece” as its base unit.',
        'Enter what it costs and sells for. If you also sell it by the carton, add a “Carton” of 24 pieces.',
        'Enter the stock you have, e.g. 48 pieces, or import all products from Excel.',
        'If you like, record the cash in the drawer as your capital through the quick actions.',
        'Make your first sale: search or scan a product, enter the quantity and press F9.',
        'Confirm the sale. If the customer pays in full, leave the paid amount empty.',
      ],
      tip: 'Ask me about any of these steps.',
    },
  },
  {
    id: 'start-gym',
    category: 'start',
    order: 1,
    starter: true,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    stepLinks: [
      { route: '/gym/plans', highlight: 'page-action' },
      { route: '/gym/members', highlight: 'page-action' },
      { route: '/gym/check-in' },
      { route: '/sale-items', highlight: 'add-product' },
    ],
    pages: ['/gym', '/dashboard'],
    keywords: 'start first',
    ar: {
      q: 'كيف أبدأ؟',
      steps: [
        'أضف باقات ناديك في «{gymNavPlans}»، مثل «شهري»، بسعر كل واحدة ومدتها.',
        'أضف أول عضو في «{gymNavMembers}»، واختر باقته، وأدخل ما دفعه.',
        'عند كل زيارة افتح «{gymNavCheckIn}» واكتب اسمه أو هاتفه.',
        'ما تبيعه من ماء ومكملات تضيفه في «{navSaleItems}»، وتبيعه من «{dashboard}».',
      ],
      tip: 'اسألني عن أي خطوة منها.',
    },
    en: {
      q: 'How do I get started?',
      steps: [
        'Add the plans of your gym under “{gymNavPlans}”, such as “Monthly”, each with its price and duration.',
        'Add your first member under “{gymNavMembers}”, choose the plan and enter what was paid.',
        'At each visit, open “{gymNavCheckIn}” and type the name or phone.',
        'Water, supplements and the like are added under “{navSaleItems}” and sold from the “{dashboard}”.',
      ],
      tip: 'Ask me about any of these steps.',
    },
  },
  {
    id: 'start-salon',
    category: 'start',
    order: 1,
    starter: true,
    permission: 'PAGE_PRODUCTS',
    feature: 'commissions',
    stepLinks: [
      { route: '/services', highlight: 'add-product' },
      { route: '/workers', highlight: 'page-action' },
      { route: '/dashboard', highlight: 'sale-form' },
      { route: '/workers' },
    ],
    pages: ['/dashboard', '/services'],
    keywords: 'start first',
    ar: {
      q: 'كيف أبدأ؟',
      steps: [
        'أضف خدماتك وأسعارها في «{navServices}». يوفّر عليك زر «{svcSuggestButton}» كتابتها.',
        'أضف عمالك في «{wkNav}»، مع نسبة كل واحد منهم.',
        'للبيع اختر الخدمة ومن قام بها، ثم اضغط F9 وأكّد.',
        'آخر الشهر تجد في «{wkNav}» ما يستحقه كل عامل.',
      ],
      tip: 'اسألني عن أي خطوة منها.',
    },
    en: {
      q: 'How do I get started?',
      steps: [
        'Add your services and their prices under “{navServices}”. “{svcSuggestButton}” saves you the typing.',
        'Add your workers under “{wkNav}”, each with their percentage.',
        'To sell, choose the service and who did it, press F9 and confirm.',
        'At the end of the month, “{wkNav}” shows what each worker is owed.',
      ],
      tip: 'Ask me about any of these steps.',
    },
  },
  {
    id: 'start-till',
    category: 'start',
    order: 1,
    starter: true,
    permission: 'ADD_SALE',
    stepLinks: [
      { route: '/dashboard', highlight: 'shift' },
      { route: '/dashboard', highlight: 'sale-form' },
      null,
      { route: '/dashboard', highlight: 'shift' },
    ],
    pages: ['/dashboard'],
    keywords: 'start first',
    ar: {
      q: 'كيف أبدأ؟',
      steps: [
        'إن طُلبت منك وردية، فعدّ النقد في الصندوق وافتحها من الشريط العلوي.',
        'للبيع امسح الباركود أو ابحث عن الاسم، وصحّح الكمية، ثم اضغط F9.',
        'أدخل ما دفعه العميل وأكّد. يظهر لك الباقي للعميل.',
        'في آخر دوامك عدّ النقد وأغلق الوردية.',
      ],
      tip: 'اسألني عن أي خطوة منها.',
    },
    en: {
      q: 'How do I get started?',
      steps: [
        'If you are asked for a shift, count the cash in the drawer and open it in the top bar.',
        'To sell, scan the barcode or search for the name, correct the quantity and press F9.',
        'Enter what the customer pays and confirm. You see the change due.',
        'At the end of your day, count the cash and close the shift.',
      ],
      tip: 'Ask me about any of these steps.',
    },
  },
  {
    id: 'navigate',
    category: 'start',
    order: 2,
    keywords: 'menu button',
    ar: {
      q: 'كيف أتنقل بين الصفحات؟',
      steps: [
        'الصفحات مرتّبة في مجموعات في الشريط الجانبي، وما يُستعمل أقل تجده تحت «{more}». على الهاتف افتح الشريط من زر «{menu}» في الأعلى.',
        'لا يظهر لك إلا ما يستعمله محلك وما تسمح به صلاحياتك.',
        'لتوسيع مكان العمل اضغط السهم عند حافة الشريط: «{collapseSidebar}».',
      ],
    },
    en: {
      q: 'How do I move around the pages?',
      steps: [
        'The pages stand in groups in the sidebar; what is used less is under “{more}”. On a phone, open the sidebar with “{menu}” at the top.',
        'You only see what your shop uses and your permissions allow.',
        'For more room, press the arrow at the edge of the sidebar: “{collapseSidebar}”.',
      ],
    },
  },
  {
    id: 'record-capital',
    category: 'start',
    order: 3,
    adminOnly: true,
    route: '/dashboard',
    highlight: 'quick-actions',
    keywords: 'putIn start money مصاري شركا بلشت coins drawer',
    ar: {
      q: 'كيف أسجّل رأس المال الذي بدأت به؟',
      steps: [
        'افتح «{qaTitle}» من زر البرق في الشريط العلوي.',
        'اختر «{contributeCapital}». في شاشة البيع يفتحه المفتاح F3.',
        'أدخل النقد الموجود في الصندوق، ثم أكّد.',
      ],
      tip: 'هذا للمدير وحده، ويظهر في دفتر الصندوق.',
    },
    en: {
      q: 'How do I record my starting capital?',
      steps: [
        'Open “{qaTitle}” with the lightning button in the top bar.',
        'Choose “{contributeCapital}”. On the sale screen, F3 opens it.',
        'Enter the cash that is in the drawer and confirm.',
      ],
      tip: 'This is for administrators, and it shows in the cash book.',
    },
  },
  {
    id: 'add-user',
    category: 'start',
    order: 4,
    adminOnly: true,
    feature: 'userManagement',
    route: '/settings',
    keywords:
      'add user employee name كلمة السر يفوت يدخل order money worker حساب new login permission rights own forbid',
    ar: {
      q: 'كيف أضيف مستخدماً؟',
      steps: [
        'افتح الإعدادات واختر «{settingsTabUsers}».',
        'اضغط «{addUser}»، واكتب اسم المستخدم وكلمة المرور مرتين، ثم اضغطه مرة أخرى.',
        'اختره من القائمة، وحدّد الصفحات والأعمال المسموحة له، ثم احفظ.',
      ],
    },
    en: {
      q: 'How do I add a user?',
      steps: [
        'Open the settings and choose “{settingsTabUsers}”.',
        'Press “{addUser}”, enter the username and the password twice, then press it again.',
        'Choose them in the list, tick the pages and actions they may use, and save.',
      ],
    },
  },
  {
    id: 'change-language',
    category: 'start',
    order: 5,
    feature: 'multiLanguage',
    keywords: 'change language english',
    ar: {
      q: 'كيف أغيّر اللغة؟',
      steps: [
        'افتح قائمة حسابك: الدائرة التي فيها أول حرف من اسمك في الشريط العلوي.',
        'اختر العربية أو الإنكليزية. تتغيّر اللغة فوراً، ولا يضيع ما أدخلته.',
      ],
    },
    en: {
      q: 'How do I change the language?',
      steps: [
        'Open your account menu: the circle with your initial in the top bar.',
        'Choose Arabic or English. The language changes at once, and nothing you entered is lost.',
      ],
    },
  },
  {
    id: 'sign-out',
    category: 'start',
    order: 7,
    keywords: 'logout handover يطلع',
    ar: {
      q: 'كيف أسجّل الخروج؟',
      steps: [
        'افتح قائمة حسابك: الدائرة التي فيها أول حرف من اسمك في الشريط العلوي.',
        'اضغط «{logout}». بعدها يدخل غيرك باسمه.',
      ],
      tip: 'لا تُغلق ورديتك بذلك. أغلقها أولاً إن انتهى دوامك.',
    },
    en: {
      q: 'How do I sign out?',
      steps: [
        'Open your account menu: the circle with your initial in the top bar.',
        'Press “{logout}”. Somebody else can then sign in.',
      ],
      tip: 'This does not close your shift. Close it first if your day is over.',
    },
  },
  {
    id: 'make-sale',
    category: 'selling',
    order: 10,
    starter: true,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    pages: ['/dashboard', '/transactions'],
    keywords:
      'sell charge scan client item receipt service haircut both حاسب احاسب gymGoods box supplies food member where changeDue give amount',
    ar: {
      q: 'كيف أجري بيعاً؟',
      steps: [
        'شاشة البيع في لوحة التحكم. امسح باركود المادة أو ابحث عنها بالاسم.',
        'صحّح الكمية إن لزم.',
        'اضغط F9 أو «{createSale}».',
        'إن دفع العميل المبلغ كاملاً فاترك المدفوع فارغاً. وإن أعطاك أكثر فاكتبه لترى الباقي له.',
        'اضغط «{confirmAndCreate}».',
      ],
      tip: 'Ctrl+F ينقلك إلى البحث عن المواد من أي مكان في الشاشة.',
    },
    en: {
      q: 'How do I make a sale?',
      steps: [
        'The sale form is on the dashboard. Scan the product or search for it by name.',
        'Correct the quantity if needed.',
        'Press F9 or “{createSale}”.',
        'If the customer pays in full, leave the paid amount empty. If they hand you more, enter it to see their change.',
        'Press “{confirmAndCreate}”.',
      ],
      tip: 'Ctrl+F takes you to the product search from anywhere on the screen.',
    },
  },
  {
    id: 'sell-by-total',
    category: 'selling',
    order: 11,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    pages: ['/dashboard'],
    keywords: 'amount food weigh sell عطيني worth for',
    ar: {
      q: 'كيف أبيع بمبلغ يحدده العميل؟',
      steps: [
        'أضف المادة إلى البيع، ثم اضغط «{calculateByTotal}» في سطرها.',
        'أدخل المبلغ في «{targetTotalPrice}».',
        'اختر «{sellByAmount}» لتُحسب الكمية من المبلغ.',
        'أو اختر «{applyDiscount}» لتبقى الكمية ويتغيّر سعر الوحدة.',
      ],
    },
    en: {
      q: 'How do I sell for an amount the customer names?',
      steps: [
        'Add the product to the sale, then press “{calculateByTotal}” on its line.',
        'Enter the amount in “{targetTotalPrice}”.',
        'Choose “{sellByAmount}” to work out the quantity from the amount.',
        'Or choose “{applyDiscount}” to keep the quantity and change the unit price.',
      ],
    },
  },
  {
    id: 'hold-sale',
    category: 'selling',
    order: 12,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    pages: ['/dashboard'],
    keywords:
      'park wait next forgot client serve continue وقفتها المعلقة كمل receipt charge item who حدا نسي',
    ar: {
      q: 'كيف أعلّق بيعاً وأخدم عميلاً آخر؟',
      steps: [
        'اضغط F7، أو «{newSaleTab}» فوق الأصناف. يبقى البيع كما هو ويُفتح بيع آخر.',
        'تظهر المبيعات المعلّقة ألسنةً فوق شاشة البيع.',
        'للعودة إلى بيع معلّق اضغط لسانه، أو انتقل بينها بالمفتاح F8.',
      ],
      tip: 'إن أُغلق التطبيق أثناء البيع، فالبيع ينتظرك بين هذه الألسنة.',
    },
    en: {
      q: 'How do I hold a sale and serve another customer?',
      steps: [
        'Press F7, or “{newSaleTab}” above the items. The sale is kept as it is and another one opens.',
        'Held sales stand as tabs above the sale form.',
        'To return to one, press its tab, or move between them with F8.',
      ],
      tip: 'If the app was closed during a sale, the sale waits among these tabs.',
    },
  },
  {
    id: 'sell-on-credit',
    category: 'selling',
    order: 13,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords:
      'credit later pay part client owe month neighbour سجل سجلها اكتبها كتبها gymGoods item putIn account write add كاش cash',
    ar: {
      q: 'كيف أبيع بالدين؟',
      steps: [
        'أضف المواد، واختر العميل في حقل «{client}». إن كان جديداً فاضغط «{newClient}».',
        'اضغط F9 أو «{createSale}».',
        'اضغط «{clickToSellOnDebt}»، وأدخل ما دفعه فقط، أو اضغط «{payNothingDebt}» إن لم يدفع شيئاً.',
        'اضغط «{confirmAndCreate}». يُضاف الباقي إلى دين العميل.',
      ],
      tip: 'تجد رصيده وحركاته في «{accountStatement}».',
    },
    en: {
      q: 'How do I sell on credit?',
      steps: [
        'Add the products and choose the client under “{client}”. Is the client new? Press “{newClient}”.',
        'Press F9 or “{createSale}”.',
        'Press “{clickToSellOnDebt}” and enter only what was paid, or press “{payNothingDebt}” if nothing was.',
        'Press “{confirmAndCreate}”. The rest is added to what the client owes.',
      ],
      tip: 'Follow the balance in “{accountStatement}”.',
    },
  },
  {
    id: 'quick-sale',
    category: 'selling',
    order: 14,
    adminOnly: true,
    route: '/settings',
    highlight: 'quick-sale-setting',
    pages: ['/settings'],
    keywords: 'button picture menu صور كبسات بطاقات',
    ar: {
      q: 'كيف أفعّل بطاقات البيع السريع؟',
      steps: [
        'افتح الإعدادات من زر الترس في الشريط العلوي، وابقَ في «{settingsTabGeneral}».',
        'في قسم «{quickSaleSection}» اختر «{quickSaleChoiceCards}».',
        'يظهر «{quickSale}» في الشريط الجانبي، وفيه بطاقة لكل مادة.',
      ],
      tip: 'الأنسب للمقاهي ونقاط البيع السريعة. وللعودة اختر «{quickSaleChoiceClassic}».',
    },
    en: {
      q: 'How do I turn on Quick Sale cards?',
      steps: [
        'Open the settings with the gear in the top bar and stay on “{settingsTabGeneral}”.',
        'Under “{quickSaleSection}”, choose “{quickSaleChoiceCards}”.',
        '“{quickSale}” now stands in the sidebar, with a card for each product.',
      ],
      tip: 'Best for cafés and fast counters. To go back, choose “{quickSaleChoiceClassic}”.',
    },
  },
  {
    id: 'missing-page',
    category: 'start',
    order: 200,
    adminOnly: true,
    keywords: 'button find hide غايبة اختفت وينها',
    ar: {
      q: 'لماذا لا أجد صفحة أو زراً؟',
      steps: [
        'يرى المدير كل ما يستعمله محلك. ابحث في كل مجموعات الشريط الجانبي.',
        'كثير من الأعمال تحت «{moreActions}» في سطر المادة أو الفاتورة.',
        'إن كان غيرك لا يجدها، فاسمح له بها في الإعدادات، تحت «{settingsTabUsers}».',
      ],
    },
    en: {
      q: 'Why is a page or a button missing?',
      steps: [
        'An administrator sees all that your shop uses. Look through every group of the sidebar.',
        'Much of what you can do with a product or a sale is under “{moreActions}” on its row.',
        'If somebody else misses it, allow it to them in the settings, under “{settingsTabUsers}”.',
      ],
    },
  },
  {
    id: 'missing-button',
    category: 'start',
    order: 200,
    keywords:
      'hide hidden button allowed cannot زر زرار كبسة صفحة يظهر مبين ممنوع مسموح صلاحية permission gone disappeared اختفى settings',
    ar: {
      q: 'لماذا لا أجد صفحة أو زراً؟',
      steps: [
        'يحدّد المدير ما يراه كل مستخدم. قد تكون المرتجعات والإلغاء والأسعار والأرباح وعمولات العمال لغيرك.',
        'اطلب من المدير أن يفعل ذلك عنك، أو أن يسمح لك به في الإعدادات، تحت «{settingsTabUsers}».',
      ],
    },
    en: {
      q: 'Why is a page or a button missing?',
      steps: [
        'The administrator decides what each user sees. Returns, cancellations, prices, profits and workers’ commissions may be for others.',
        'Ask the administrator to do it for you, or to allow it in the settings, under “{settingsTabUsers}”.',
      ],
    },
  },
];
