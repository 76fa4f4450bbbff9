/*
 * Supplies the help assistant's answers about stock: correcting, using up, spoiling, counting,
 * tracing and producing goods. Each entry is plain data with the question and steps in Arabic and
 * English, plus the fields that decide who sees it, where it is suggested and how it is found. The
 * list takes effect once `help-articles.ts` has spread it into the whole set. There the names in
 * braces become the labels of the screens, the keywords are widened, and the pages that the text
 * mentions are worked out. Since each entry asks for a permission, each also gets a second version
 * that says whom to ask.
 */
import type { HelpArticle } from '../help-article';

/**
 * A name in braces must be a key of the dictionary: an unknown one stays in the answer, braces and
 * all. Pages are looked for in the Arabic steps and tip alone, so a screen named only in the
 * English text is missed. A keyword that is also the name of a word family stands for that whole
 * family, and the rest are taken as plain words. An `id` also yields the one of its closed
 * version, as `stocktake` gives `stocktake-closed-to-you`. The limit of 10 in the tip of
 * `low-stock` is fixed text, to be changed in both languages by hand.
 */
export const stockArticles: readonly HelpArticle[] = [
  {
    id: 'adjust-stock',
    category: 'stock',
    order: 105,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'product-actions',
    pages: ['/products'],
    keywords:
      'stock wrong correct item count short lost stolen انسرق مو متل differs difference minus negative سالب stocktaking',
    ar: {
      q: 'كيف أصحّح كمية مادة في المخزون؟',
      steps: [
        'افتح «{products}» وابحث عن المادة.',
        'اضغط «{moreActions}» في سطرها، ثم «{adjustStock}».',
        'اختر السبب، وأدخل التغيير: موجباً للإضافة وسالباً للإنقاص.',
        'اضغط «{updateStock}».',
      ],
      tip: 'إن أخطأت في كمية أول المدة فاختر «{correctOpeningQuantity}» من القائمة نفسها.',
    },
    en: {
      q: 'How do I correct the stock of a product?',
      steps: [
        'Open “{products}” and search for the product.',
        'Press “{moreActions}” on its row, then “{adjustStock}”.',
        'Choose the reason and enter the change: positive to add, negative to remove.',
        'Press “{updateStock}”.',
      ],
      tip: 'If the opening quantity was wrong, choose “{correctOpeningQuantity}” from the same menu.',
    },
  },
  {
    id: 'used-in-shop',
    category: 'stock',
    order: 105,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'product-actions',
    keywords: 'use supplies notForSale item stock haircut opened',
    ar: {
      q: 'استعملنا بضاعة في المحل ولم نبعها. كيف أنقصها؟',
      steps: [
        'افتح «{products}»، واضغط «{moreActions}» في سطر المادة، ثم «{adjustStock}».',
        'أدخل ما استُعمل بالسالب، مثل −1، واكتب السبب، ثم «{updateStock}».',
      ],
    },
    en: {
      q: 'We used goods in the shop without selling them. How do I take them off?',
      steps: [
        'Open “{products}”, press “{moreActions}” on the row of the product, then “{adjustStock}”.',
        'Enter what was used as a negative number, such as −1, with the reason, then press “{updateStock}”.',
      ],
    },
  },
  {
    id: 'record-spoilage',
    category: 'stock',
    order: 106,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'product-actions',
    pages: ['/products'],
    keywords:
      'spoiled breakage food throw item write kitchen dish expiry expire drink client before order stock',
    ar: {
      q: 'كيف أسجّل بضاعة تالفة؟',
      steps: [
        'افتح «{products}» وابحث عن المادة.',
        'اضغط «{moreActions}» في سطرها، ثم «{recordSpoilage}».',
        'أدخل الكمية التالفة والسبب، ثم أكّد. تخرج الكمية من المخزون وتُحسب خسارة.',
      ],
    },
    en: {
      q: 'How do I record damaged goods?',
      steps: [
        'Open “{products}” and search for the product.',
        'Press “{moreActions}” on its row, then “{recordSpoilage}”.',
        'Enter the damaged quantity and the reason, then confirm. It leaves the stock and counts as a loss.',
      ],
    },
  },
  {
    id: 'stocktake',
    category: 'stock',
    order: 107,
    permission: 'PAGE_STOCK_RECONCILIATION',
    feature: 'batchStocktake',
    route: '/stock-reconciliation',
    pages: ['/stock-reconciliation'],
    keywords: 'stocktaking count shelf all year item stock',
    ar: {
      q: 'كيف أجري جرد المحل؟',
      steps: [
        'افتح «{stockReconciliation}» واضغط «{stocktakeStartButton}».',
        'عدّ المواد وأدخل ما وجدته في «{actualQuantity}». أكمل العدّ قبل مغادرة الصفحة: تبقى الجلسة مفتوحة، لكن ما أدخلته يضيع.',
        'اضغط «{approveStocktake}» وراجع الفروق، ثم أكّد.',
      ],
      tip: 'يمكنك متابعة البيع أثناء الجرد، ويمكنك طباعة ورقة للعدّ بالقلم.',
    },
    en: {
      q: 'How do I do a stocktake?',
      steps: [
        'Open “{stockReconciliation}” and press “{stocktakeStartButton}”.',
        'Count the products and enter what you find under “{actualQuantity}”. Finish before you leave the page: the session stays open, but your counts are lost.',
        'Press “{approveStocktake}”, check the differences and confirm.',
      ],
      tip: 'You can go on selling meanwhile, and you can print a sheet to count with a pen.',
    },
  },
  {
    id: 'low-stock',
    category: 'stock',
    order: 108,
    permission: 'DASHBOARD_TODAY_PERFORMANCE',
    route: '/dashboard',
    keywords:
      'low soon soldOut expiry warn item see list finish order شارف قرب reorder buy food before week month today expire drink ingredient stock available',
    ar: {
      q: 'كيف أعرف المواد الناقصة، وما قاربت صلاحيته على الانتهاء؟',
      steps: [
        'اضغط الجرس في الشريط العلوي: فيه أهم التنبيهات.',
        'تجد كل شيء في «{dashboard}»، تحت «{stockAlerts}» و«{expiryAlerts}».',
      ],
      tip: 'تظهر المادة وحدها عندما تبقى منها 10 أو أقل.',
    },
    en: {
      q: 'How do I see what is running out or about to expire?',
      steps: [
        'Press the bell in the top bar: it shows the most important alerts.',
        'Everything is on the “{dashboard}”, under “{stockAlerts}” and “{expiryAlerts}”.',
      ],
      tip: 'A product appears there by itself when 10 or fewer are left.',
    },
  },
  {
    id: 'item-ledger',
    category: 'stock',
    order: 109,
    permission: 'PAGE_ITEM_LEDGER',
    feature: 'itemLedger',
    route: '/item-ledger',
    pages: ['/item-ledger'],
    keywords: 'history item where see who مين stolen',
    ar: {
      q: 'كيف أرى حركة مادة في المخزون؟',
      steps: [
        'افتح «{itemLedger}» واختر المادة.',
        'اختر فترة جاهزة. لفترة من عندك حدّد التاريخين واضغط «{generateReport}».',
        'ترى كل ما دخل وما خرج وسببه، والكمية بعد كل حركة.',
      ],
    },
    en: {
      q: 'How do I see the stock movements of a product?',
      steps: [
        'Open “{itemLedger}” and choose the product.',
        'Choose a ready period. For one of your own, set the dates and press “{generateReport}”.',
        'You see all that came in and went out, why, and the quantity after each movement.',
      ],
    },
  },
  {
    id: 'manufacturing',
    category: 'stock',
    order: 110,
    permission: 'PAGE_MANUFACTURING',
    feature: 'manufacturing',
    route: '/manufacturing',
    highlight: 'page-action',
    pages: ['/manufacturing'],
    keywords: 'make ingredient dish food kitchen طبخنا عملنا حضرنا baked cooked',
    ar: {
      q: 'كيف أسجّل إنتاج كمية من مادة مصنّعة؟',
      steps: [
        'افتح «{manufacturingTitle}» واضغط «{manufacturingNewOrder}».',
        'اختر المادة وأدخل عدد الطبخات. يظهر لك ما ستستهلكه من المكوّنات.',
        'اضغط «{manufacturingProduce}». تزيد المادة وتنقص مكوّناتها.',
      ],
    },
    en: {
      q: 'How do I record the production of a batch?',
      steps: [
        'Open “{manufacturingTitle}” and press “{manufacturingNewOrder}”.',
        'Choose the product and enter the number of batches. You see the ingredients it will use.',
        'Press “{manufacturingProduce}”. The product goes up and its ingredients go down.',
      ],
    },
  },
];
