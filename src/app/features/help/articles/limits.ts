import type { HelpArticle } from '../help-article';

/** What people look for and the application does not have, with the next best way. */
export const limitArticles: readonly HelpArticle[] = [
  {
    id: 'debt-limit',
    category: 'followUp',
    order: 80,
    permission: 'PAGE_CLIENTS',
    feature: 'clientLedger',
    route: '/clients',
    keywords: 'limit credit client forbid owe raise dollar amount',
    ar: {
      q: 'هل أستطيع تحديد سقف لدين عميل؟',
      steps: [
        'لا يمنع التطبيق البيع بالدين عند مبلغ معيّن. عندما تختار العميل في شاشة البيع ترى ما عليه، فقرّر قبل أن تبيعه.',
      ],
    },
    en: {
      q: 'Can I set a limit on a client’s debt?',
      steps: [
        'The app does not stop credit at an amount. When you choose the client on the sale screen, you see what they owe: decide then.',
      ],
    },
  },
  {
    id: 'message-clients',
    category: 'followUp',
    order: 80,
    permission: 'PAGE_CLIENTS',
    route: '/clients',
    keywords: 'message remind all client member offer ابعت رسالة',
    ar: {
      q: 'هل أستطيع إرسال رسالة إلى العملاء؟',
      steps: ['لا يرسل التطبيق رسائل. تجد هاتف كل عميل في «{clients}».'],
    },
    en: {
      q: 'Can I send my clients a message?',
      steps: ['The app sends no messages. Each client’s phone number is under “{clients}”.'],
    },
  },
  {
    id: 'loyalty',
    category: 'selling',
    order: 36,
    permission: 'ADD_SALE',
    keywords: 'loyalty free client points every haircut drink ten عشرة give بعد guest',
    ar: {
      q: 'هل توجد نقاط أو هدايا للعملاء الدائمين؟',
      steps: [
        'لا يعدّ التطبيق النقاط ولا الزيارات. اختم للعميل بطاقة ورقية، وعندما تكتمل بِع له بخصم 100%.',
      ],
    },
    en: {
      q: 'Are there points or rewards for loyal customers?',
      steps: [
        'The app counts neither points nor visits. Stamp a paper card, and when it is full, sell with a discount of 100%.',
      ],
    },
  },
  {
    id: 'card-payment',
    category: 'selling',
    order: 36,
    permission: 'ADD_SALE',
    keywords: 'bankCard pay part cash',
    ar: {
      q: 'دفع العميل بالبطاقة أو بحوالة. كيف أسجّل ذلك؟',
      steps: [
        'يعدّ التطبيق كل دفعة نقداً. اكتب «بطاقة» أو «حوالة» في «{saleNote}» قبل أن تؤكد البيع.',
        'عند عدّ النقد سيظهر هذا المبلغ نقصاً.',
      ],
    },
    en: {
      q: 'A customer pays by card or bank transfer. How do I record it?',
      steps: [
        'The app takes every payment for cash. Write “card” or “transfer” under “{saleNote}” before you confirm the sale.',
        'When the cash is counted, this amount shows as a shortage.',
      ],
    },
  },
  {
    id: 'open-drawer',
    category: 'selling',
    order: 36,
    permission: 'ADD_SALE',
    keywords: 'open drawer coins without',
    ar: {
      q: 'كيف أفتح درج النقد دون بيع؟',
      steps: ['لا يفتح التطبيق الدرج. افتحه بمفتاحه.'],
    },
    en: {
      q: 'How do I open the cash drawer without a sale?',
      steps: ['The app does not open the drawer. Use its key.'],
    },
  },
  {
    id: 'undo-cancel',
    category: 'returns',
    order: 72,
    permission: 'ADD_SALE',
    keywords: 'restore cancel delete back order client wrong line',
    ar: {
      q: 'هل أستعيد ما ألغيته أو حذفته؟',
      steps: [
        'لا يعود ما أُلغي أو حُذف. أدخله من جديد. تبقى أصناف الفاتورة الملغاة ظاهرة في «{navSales}».',
      ],
    },
    en: {
      q: 'Can I get back what I cancelled or deleted?',
      steps: [
        'What was cancelled or deleted does not come back. Enter it again. “{navSales}” still shows the items of a cancelled sale.',
      ],
    },
  },
  {
    id: 'timed-price',
    category: 'products',
    order: 53,
    permission: 'PAGE_PRODUCTS',
    keywords: 'price time night morning lower special day weekend happy',
    ar: {
      q: 'هل يتغيّر السعر وحده في ساعات أو أيام معيّنة؟',
      steps: ['لا. ما دام العرض سارياً، اكتب السعر المخفّض في سطر المادة عند البيع.'],
    },
    en: {
      q: 'Can a price change by itself at certain hours or days?',
      steps: ['No. While the offer lasts, type the lower price on the line when you sell.'],
    },
  },
  {
    id: 'repeat-expense',
    category: 'cash',
    order: 93,
    permission: 'PAGE_EXPENSES',
    route: '/expenses',
    highlight: 'new-expense',
    keywords: 'repeat expense bill wage month',
    ar: {
      q: 'هل يتكرر مصروف كل شهر تلقائياً؟',
      steps: ['لا. سجّله في كل مرة تدفعه فيها.'],
    },
    en: {
      q: 'Can an expense repeat automatically every month?',
      steps: ['No. Record it each time you pay it.'],
    },
  },
  {
    id: 'commission-by-hand',
    category: 'cash',
    order: 101,
    adminOnly: true,
    route: '/shifts',
    keywords: 'commission worker employee trainer percent month howMuch session share',
    ar: {
      q: 'كم يستحق كل عامل من عمولته؟',
      steps: [
        'لا تُحسب العمولات في محلك. في «{shifts}» ما باعه كل مستخدم، فاحسب منه نسبته.',
        'سجّل ما تدفعه له في «{expenses}».',
      ],
    },
    en: {
      q: 'How much commission has each worker earned?',
      steps: [
        'Commissions are not worked out in your shop. “{shifts}” shows what each user sold: work out the percentage from it.',
        'Record what you pay under “{expenses}”.',
      ],
    },
  },
  {
    id: 'profit-by-hand',
    category: 'cash',
    order: 101,
    adminOnly: true,
    route: '/reports',
    keywords: 'partner profit split',
    ar: {
      q: 'كيف أضيف الشركاء وحصصهم؟',
      steps: [
        'لا تُحسب الحصص في محلك. خذ «{netProfit}» من «{reports}» واقسمه بينكم.',
        'سجّل ما يأخذه كل شريك في «{withdrawalsTitle}».',
      ],
    },
    en: {
      q: 'How do I add partners and their shares?',
      steps: [
        'Shares are not worked out in your shop. Take the “{netProfit}” from “{reports}” and divide it among you.',
        'Record what each partner takes under “{withdrawalsTitle}”.',
      ],
    },
  },
  {
    id: 'ingredients-used',
    category: 'stock',
    order: 110,
    permission: 'PAGE_REPORTS',
    feature: 'productRecipes',
    route: '/reports',
    keywords: 'use ingredient drink howMuch week month kilo',
    ar: {
      q: 'كم استهلكنا من البن أو الحليب؟',
      steps: [
        'لا يجمع تقرير ما استُهلك من المكوّنات. انظر في «{reports}» كم بيع من كل مشروب، واضربه بالكمية التي في وصفته.',
      ],
    },
    en: {
      q: 'How much coffee or milk did we use?',
      steps: [
        'No report adds up the ingredients. See under “{reports}” how many of each drink were sold, and multiply by the quantity in its recipe.',
      ],
    },
  },
  {
    id: 'other-branch',
    category: 'settings',
    order: 132,
    adminOnly: true,
    keywords: 'branch second stock move send',
    ar: {
      q: 'عندي محل آخر. كيف أنقل إليه بضاعة؟',
      steps: [
        'لكل محل بياناته ومخزونه، ولا يرتبطان. أما المستودع والمحل نفسه فمخزون واحد، ولا شيء يُسجَّل بينهما.',
        'أنقص الكمية هنا بزر «{adjustStock}» في «{products}»، وأضفها في المحل الآخر بالطريقة نفسها.',
      ],
    },
    en: {
      q: 'I have another shop. How do I transfer goods to that branch?',
      steps: [
        'Each shop has its own data and stock, and they are not linked. A shop and its own stockroom have one stock: between them there is nothing to record.',
        'Take the quantity off here with “{adjustStock}” under “{products}”, and add it in the other shop in the same way.',
      ],
    },
  },
  {
    id: 'from-home',
    category: 'settings',
    order: 132,
    adminOnly: true,
    keywords: 'home remote phone see sell follow',
    ar: {
      q: 'هل أرى المبيعات من البيت على هاتفي؟',
      steps: [
        'إن كان لمحلك رابط متجر على الإنترنت، فافتحه من أي مكان وسجّل الدخول.',
        'إن كان يعمل على حاسوب المحل، فلا تصل إليه إلا الأجهزة التي على شبكة المحل.',
      ],
    },
    en: {
      q: 'Can I see the sales from home on my phone?',
      steps: [
        'If your shop has an online store link, open it anywhere and sign in.',
        'If it runs on the shop computer, only devices on the shop’s own network reach it.',
      ],
    },
  },
  {
    id: 'text-size',
    category: 'settings',
    order: 132,
    keywords: 'tiny letters screen',
    ar: {
      q: 'الخط صغير على الشاشة. كيف أكبّره؟',
      steps: ['في المتصفح اضغط Ctrl و+ معاً. وللعودة اضغط Ctrl و0.'],
    },
    en: {
      q: 'The letters on the screen are too small. How do I enlarge them?',
      steps: ['In a browser, press Ctrl and + together. Ctrl and 0 bring the usual size back.'],
    },
  },
  {
    id: 'gym-one-invoice',
    category: 'selling',
    order: 37,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords: 'both gymGoods subscription receipt together',
    ar: {
      q: 'هل أبيع اشتراكاً ومادة في فاتورة واحدة؟',
      steps: ['لا، للاشتراك فاتورته. بِع المادة بعده من «{dashboard}» باسم العضو نفسه.'],
    },
    en: {
      q: 'Can I sell a subscription and a product on one invoice?',
      steps: [
        'No, a subscription has its own invoice. Sell the product afterwards from the “{dashboard}”, to the same member.',
      ],
    },
  },
  {
    id: 'gym-family',
    category: 'selling',
    order: 37,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/plans',
    highlight: 'page-action',
    keywords: 'home both two brother subscription offer discount اخ اخين',
    ar: {
      q: 'هل يكفي اشتراك واحد لعائلة أو لأخوين؟',
      steps: ['لا، لكل عضو اشتراكه. أضف في «{gymNavPlans}» باقة عائلية أرخص، وبعها لكل منهم.'],
    },
    en: {
      q: 'Can a family or two brothers share one subscription?',
      steps: [
        'No, each member has their own. Add a cheaper family plan under “{gymNavPlans}” and sell it to each of them.',
      ],
    },
  },
  {
    id: 'gym-export',
    category: 'selling',
    order: 38,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    keywords: 'excel list member print export phone name',
    ar: {
      q: 'هل أصدّر قائمة الأعضاء إلى Excel؟',
      steps: ['لا. تجد القائمة في «{gymNavMembers}»، ويمكنك تصفيتها والبحث فيها.'],
    },
    en: {
      q: 'Can I export the list of members to Excel?',
      steps: ['No. The list is under “{gymNavMembers}”, where you can filter and search it.'],
    },
  },
  {
    id: 'export-excel',
    category: 'followUp',
    order: 85,
    permission: 'PAGE_REPORTS',
    feature: 'reports',
    keywords: 'excel export accountant report send file',
    ar: {
      q: 'كيف أصدّر البيانات إلى ملف Excel للمحاسب؟',
      steps: [
        'في صفحات المواد والعملاء والموردين زر «{exportProductsExcel}».',
        'يُحفظ تقرير المبيعات والأرباح ملف PDF: افتح «{reports}» واضغط «{exportPdf}».',
      ],
    },
    en: {
      q: 'How do I export data to an Excel file for the accountant?',
      steps: [
        'The pages of products, clients and suppliers have the button “{exportProductsExcel}”.',
        'The report of sales and profit is saved as a PDF: open “{reports}” and press “{exportPdf}”.',
      ],
    },
  },
];
