/*
 * Holds the how-to answers about products, prices, labels, recipes and services as plain data,
 * with no logic of its own. Each entry pairs an Arabic and an English version of one question with
 * the conditions and places attached to it, such as a permission, a feature, a route or a
 * highlight. Names in braces, such as {products}, stand in the steps where a screen label belongs,
 * and both languages of an entry use the same ones. The import is type-only, so it is erased on
 * compilation and the array is all that exists at run time.
 */
import type { HelpArticle } from '../help-article';

/**
 * Entries stand in ascending order value, but the value is not unique: five entries have 50, two
 * have 52, and gym-goods shares 53 with timed-price in limitArticles, so only id tells them apart.
 * Question text is no key either: item-extras and extras-in-order ask the same thing under
 * PAGE_PRODUCTS and PAGE_TABLE_ORDERS, and add-service and add-service-to-products differ in route
 * and steps. Change such pairs together. When editing a step or tip, change ar and en alike,
 * keeping the step count and brace names equal. The readonly type blocks push and reassignment of
 * elements at compile time only.
 */
export const productArticles: readonly HelpArticle[] = [
  {
    id: 'add-product',
    category: 'products',
    order: 40,
    shopExample: true,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'add-product',
    pages: ['/products'],
    keywords: 'line menu revenue item both dish notForSale sell newComputer kind العصير اركيلة زيد',
    ar: {
      q: 'كيف أضيف مادة جديدة؟',
      steps: [
        'افتح «{products}» واضغط «{addProduct}».',
        'اكتب الاسم، مثل كولا 330 مل، واختر الفئة «مشروبات» والوحدة الأساسية.',
        'أدخل سعر التكلفة وسعر المبيع، وامسح الباركود في حقله.',
        'أدخل الكمية الموجودة لديك في «{openingStock}»، مثلاً 48 قطعة، ثم اضغط «{create}».',
      ],
    },
    en: {
      q: 'How do I add a new product?',
      steps: [
        'Open “{products}” and press “{addProduct}”.',
        'Enter the name, such as Cola 330 ml, and choose the category “Drinks” and the base unit.',
        'Enter what it costs and sells for, and scan the barcode into its field.',
        'Enter the stock you have in “{openingStock}”, e.g. 48 pieces, then press “{create}”.',
      ],
    },
  },
  {
    id: 'change-price',
    category: 'products',
    order: 41,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'product-actions',
    pages: ['/products'],
    keywords:
      'cost close price notForSale button guest where move newComputer soldOut done التاجر اغلى غلا غلي غليت coffee رز زاد زيت update latte milk الخبز sugar ربحو اركيلة till expensive',
    ar: {
      q: 'كيف أغيّر سعر مادة؟',
      steps: [
        'افتح «{products}» وابحث عن المادة.',
        'اضغط زر القلم في سطرها: «{editProduct}».',
        'غيّر «{sellingPrice}»، ثم اضغط «{saveChanges}».',
      ],
    },
    en: {
      q: 'How do I change the price of a product?',
      steps: [
        'Open “{products}” and search for the product.',
        'Press the pencil on its row: “{editProduct}”.',
        'Change the “{sellingPrice}”, then press “{saveChanges}”.',
      ],
    },
  },
  {
    id: 'bulk-prices',
    category: 'products',
    order: 42,
    permission: 'PAGE_PRODUCTS',
    feature: 'bulkPriceUpdate',
    route: '/products',
    pages: ['/products'],
    keywords:
      'commission all supplies merge revenue data menu time extra unpaid price outside change ارفع ١٠ raised بشرة once بنزلها الالبان وحده drinks',
    ar: {
      q: 'كيف أغيّر أسعار مواد كثيرة معاً؟',
      steps: [
        'افتح «{products}» واضغط «{bulkPriceUpdateTitle}»، أو حدّد مواد من القائمة ثم «{updatePrices}».',
        'اختر الفئة وأساس السعر، وأدخل النسبة أو المبلغ.',
        'راجع الأسعار الجديدة في المعاينة قبل أن تؤكد. لا يمكن التراجع عن ذلك.',
      ],
    },
    en: {
      q: 'How do I change many prices together?',
      steps: [
        'Open “{products}” and press “{bulkPriceUpdateTitle}”, or select products in the list and press “{updatePrices}”.',
        'Choose the category and what the price is based on, and enter the percentage or amount.',
        'Check the new prices in the preview before you confirm. This cannot be undone.',
      ],
    },
  },
  {
    id: 'print-labels',
    category: 'products',
    order: 43,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'product-actions',
    pages: ['/products'],
    keywords: 'shelf printer barcode price label putIn lables بضاعة bread accessories',
    ar: {
      q: 'كيف أطبع ملصقات الباركود؟',
      steps: [
        'افتح «{products}» وابحث عن المادة.',
        'اضغط «{moreActions}» في سطرها، ثم «{printBarcodes}».',
        'اختر على ماذا تطبع، وحجم الملصق، وعدد الملصقات.',
        'اضغط «{printLabels}».',
      ],
      tip: 'إن لم يظهر الأمر فليس للمادة باركود: عدّلها واضغط «{generate}» عند حقل الباركود.',
    },
    en: {
      q: 'How do I print barcode labels?',
      steps: [
        'Open “{products}” and search for the product.',
        'Press “{moreActions}” on its row, then “{printBarcodes}”.',
        'Choose what to print on, the label size and how many labels.',
        'Press “{printLabels}”.',
      ],
      tip: 'If it is not in the menu, the product has no barcode yet: edit it and press “{generate}” beside the barcode.',
    },
  },
  {
    id: 'product-packaging',
    category: 'products',
    order: 44,
    shopExample: true,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'product-actions',
    pages: ['/products'],
    keywords:
      'piece box plan unoccupied connect soldOut change buy notForSale least price sell take instead cola eggs دخان البيض عاملة عالميزان وببيع ٢٤ whole قناني cigarettes وبالبيضة',
    ar: {
      q: 'كيف أبيع بالقطعة وبالكرتونة؟',
      steps: [
        'افتح المادة للتعديل، أو أضفها جديدة.',
        'في «{packagingAndPricing}» اضغط «{addPackaging}»، مثلاً «كرتونة» فيها 24 قطعة.',
        'أدخل سعر مبيع العبوة وباركودها إن وُجد، ثم احفظ.',
        'عند البيع امسح باركود العبوة، أو اختر الوحدة في السطر.',
      ],
      tip: 'هكذا تبيع الكمية أرخص أيضاً: لعبوة فيها 6 قناني سعرها الخاص.',
    },
    en: {
      q: 'How do I sell by the piece and by the carton?',
      steps: [
        'Edit the product, or add it as a new one.',
        'Under “{packagingAndPricing}” press “{addPackaging}”, e.g. a “Carton” of 24 pieces.',
        'Enter its price, and its barcode if it has one, then save.',
        'When you sell, scan the barcode of the packaging or choose the unit on the line.',
      ],
      tip: 'This also makes a quantity cheaper: a packaging of 6 bottles has a price of its own.',
    },
  },
  {
    id: 'weighed-product',
    category: 'products',
    order: 45,
    permission: 'PAGE_PRODUCTS',
    feature: 'scaleBarcodes',
    route: '/products',
    highlight: 'add-product',
    keywords: 'scale revenue guest item خضرة',
    ar: {
      q: 'كيف أضيف مادة موزونة؟',
      steps: [
        'افتح «{products}» واضغط «{addProduct}»، واختر كغ وحدةً أساسية.',
        'فعّل «{weighedScaleItemToggle}»، واكتب رمز PLU الذي يعرفه الميزان.',
        'أدخل سعر الكيلو، ثم اضغط «{create}».',
      ],
      tip: 'لنقل الرموز والأسعار إلى الميزان اضغط «{exportScalePlu}» في صفحة المواد.',
    },
    en: {
      q: 'How do I add a weighed product?',
      steps: [
        'Open “{products}”, press “{addProduct}” and choose kg as the base unit.',
        'Turn on “{weighedScaleItemToggle}” and enter the PLU code that the scale knows.',
        'Enter the price per kilo, then press “{create}”.',
      ],
      tip: 'To bring codes and prices to the scale, press “{exportScalePlu}” on the products page.',
    },
  },
  {
    id: 'import-products',
    category: 'products',
    order: 46,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'import-excel',
    pages: ['/products'],
    keywords:
      'excel import putIn available both newComputer guest revenue partner line لائحة حمل بنزلها program فيها',
    ar: {
      q: 'كيف أستورد المواد من Excel؟',
      steps: [
        'افتح «{products}» واضغط «{exportProductsExcel}» لتحصل على ملف بالأعمدة الصحيحة.',
        'املأ الملف بموادك واحفظه.',
        'اضغط «{importProductsExcel}» واختر الملف. بعدها ترى ما أُضيف وما لم يُقبل وسببه.',
      ],
    },
    en: {
      q: 'How do I import products from Excel?',
      steps: [
        'Open “{products}” and press “{exportProductsExcel}” for a file with the right columns.',
        'Fill in your products and save the file.',
        'Press “{importProductsExcel}” and choose it. You then see what was added, and what was refused and why.',
      ],
    },
  },
  {
    id: 'batch-add',
    category: 'products',
    order: 47,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    pages: ['/products'],
    keywords: 'revenue line item guest newComputer بسرعة quickly',
    ar: {
      q: 'كيف أضيف عدة مواد دفعة واحدة؟',
      steps: [
        'افتح «{products}» واضغط «{batchAdd}».',
        'املأ سطراً لكل مادة. امسح الباركود مباشرةً في حقله.',
        'اضغط «{saveAll}».',
      ],
    },
    en: {
      q: 'How do I add several products together?',
      steps: [
        'Open “{products}” and press “{batchAdd}”.',
        'Fill in one row for each product. Scan barcodes straight into their field.',
        'Press “{saveAll}”.',
      ],
    },
  },
  {
    id: 'add-category',
    category: 'products',
    order: 48,
    permission: 'PAGE_CATEGORIES',
    route: '/categories',
    highlight: 'add-category',
    pages: ['/categories'],
    keywords: 'item line both split رتب مجموعات',
    ar: {
      q: 'كيف أضيف فئة للمواد؟',
      steps: [
        'افتح «{categories}» واضغط «{addCategory}».',
        'اكتب اسم الفئة واضغط «{create}».',
        'إن كنت في البداية فاضغط «{suggestCategoriesButton}» واختر ما يناسبك من قائمة جاهزة.',
      ],
    },
    en: {
      q: 'How do I add a category?',
      steps: [
        'Open “{categories}” and press “{addCategory}”.',
        'Enter the name and press “{create}”.',
        'Just starting? Press “{suggestCategoriesButton}” and pick from a ready list.',
      ],
    },
  },
  {
    id: 'price-lists',
    category: 'products',
    order: 49,
    permission: 'PAGE_PRICE_LISTS',
    route: '/price-lists',
    highlight: 'page-action',
    pages: ['/price-lists'],
    keywords:
      'door special compare seeProfit wholesale price client outside different بياخدو للمطاعم',
    ar: {
      q: 'كيف أحدّد أسعاراً خاصة للجملة أو لعميل؟',
      steps: [
        'افتح «{priceLists}» واضغط «{addPriceList}»، واكتب اسمها، مثل جملة.',
        'اضغط «{managePrices}» في سطرها، وأدخل سعر كل مادة فيها.',
        'في صفحة «{clients}» عدّل العميل، واختر القائمة في «{preferredPriceList}».',
      ],
      tip: 'عند البيع لذلك العميل تُستعمل أسعاره وحدها.',
    },
    en: {
      q: 'How do I set special prices for wholesale or for a client?',
      steps: [
        'Open “{priceLists}”, press “{addPriceList}” and name it, e.g. Wholesale.',
        'Press “{managePrices}” on its row and enter the price of each product.',
        'On the “{clients}” page, edit the client and choose the list under “{preferredPriceList}”.',
      ],
      tip: 'When you sell to that client, these prices are used by themselves.',
    },
  },
  {
    id: 'product-recipe',
    category: 'products',
    order: 50,
    permission: 'PAGE_PRODUCTS',
    feature: 'productRecipes',
    route: '/products',
    highlight: 'add-product',
    keywords:
      'cost deduct howMuch repeat connect stock count ingredient low gymGoods notForSale lateComer piece saleRecord soldOut expire stocktaking sell available price fast السندويشة فنجان cup كاسة plate بسرعة latte milk sandwich coffee كابتشينو لاتيه',
    ar: {
      q: 'كيف أضيف مادة تُصنع من مكوّنات؟',
      steps: [
        'أضف المكوّنات أولاً موادَّ عادية، مثل الطحين أو البن.',
        'افتح «{products}» واضغط «{addProduct}»، واختر «{productTypeRecipe}».',
        'اضغط «{productRecipeAddIngredient}» لكل مكوّن، وأدخل كميته.',
        'احفظ. عند بيع المادة تُخصم مكوّناتها من المخزون.',
      ],
    },
    en: {
      q: 'How do I add a product that is made from ingredients?',
      steps: [
        'First add the ingredients as ordinary products, such as flour or coffee.',
        'Open “{products}”, press “{addProduct}” and choose “{productTypeRecipe}”.',
        'Press “{productRecipeAddIngredient}” for each ingredient and enter its quantity.',
        'Save. When the product is sold, its ingredients leave the stock.',
      ],
    },
  },
  {
    id: 'item-extras',
    category: 'products',
    order: 50,
    permission: 'PAGE_PRODUCTS',
    feature: 'tableOrders',
    route: '/products',
    highlight: 'add-product',
    keywords:
      'size tiny extra price write without history import revenue newComputer guest close outage add food twice least change charge again outside changeDue profit العصير كاسة السندويش sandwich',
    ar: {
      q: 'كيف أبيع إضافات، مثل جبنة زيادة أو حجم كبير؟',
      steps: [
        'افتح «{products}» واضغط «{addProduct}»، وأضف الإضافة مادةً لها سعرها، مثل جبنة زيادة.',
        'أوقف «{trackStockToggle}»، ثم احفظ.',
        'عند الطلب اضغط الوجبة ثم الإضافة.',
        'ما لا سعر له، مثل «بلا بصل»، اكتبه بزر «{addNote}» في سطر الوجبة.',
      ],
    },
    en: {
      q: 'How do I sell extras, such as more cheese or a large size?',
      steps: [
        'Open “{products}”, press “{addProduct}” and add the extra as a product with its own price.',
        'Turn off “{trackStockToggle}” and save.',
        'When somebody orders it, tap the dish and then the extra.',
        'For what costs nothing, such as “no onions”, press “{addNote}” on the line of the dish.',
      ],
    },
  },
  {
    id: 'extras-in-order',
    category: 'products',
    order: 50,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    keywords:
      'without food size tiny ingredient close extra profit import newComputer short price quote add history outage enter twice owe remote lower least tell revenue change coins guest again loyalty write instead outside choose شوكولا عالقهوة cup shot',
    ar: {
      q: 'كيف أبيع إضافات، مثل جبنة زيادة أو حجم كبير؟',
      steps: [
        'في طلب الطاولة اضغط الصنف، ثم بطاقة الإضافة. ولكل حجم له سعر بطاقته.',
        'إن لم تكن للإضافة بطاقة، فاضغط «{miscItem}» واكتب اسمها وسعرها.',
        'ما لا سعر له، مثل «بلا سكر»، اكتبه بزر «{addNote}» في سطر الصنف.',
      ],
    },
    en: {
      q: 'How do I sell extras, such as more cheese or a large size?',
      steps: [
        'In the order of the table, tap the item, then the card of the extra. A size with its own price has its own card.',
        'If the extra has no card, press “{miscItem}” and enter its name and price.',
        'For what costs nothing, such as “no sugar”, press “{addNote}” on the line of the item.',
      ],
    },
  },
  {
    id: 'bundle',
    category: 'products',
    order: 50,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords:
      'both seeProfit offer dish plan lateComer hide sell عامل بعض شاي وبسكوت fries shampoo gel كرواسان ارخص coffee',
    ar: {
      q: 'كيف أبيع مادتين معاً بسعر عرض واحد؟',
      steps: [
        'أضف المادتين إلى البيع، واضغط F9 أو «{createSale}».',
        'أدخل فرق السعر عند «{discount}»، ثم أكّد. ينقص مخزون المادتين كالمعتاد.',
      ],
    },
    en: {
      q: 'How do I sell two products together at one offer price?',
      steps: [
        'Add both products to the sale and press F9 or “{createSale}”.',
        'Enter the difference beside “{discount}” and confirm. The stock of both goes down as usual.',
      ],
    },
  },
  {
    id: 'sold-out',
    category: 'products',
    order: 50,
    permission: 'PAGE_PRODUCTS',
    feature: 'tableOrders',
    route: '/products',
    highlight: 'product-actions',
    pages: ['/table-orders'],
    keywords:
      'hide season soldOut done expire today day both walkedOut line park quit freeze outage menu dish item raise croissants البوظة شيلو during يطلبها يطلع التفاحتين',
    ar: {
      q: 'نفد صنف اليوم. كيف أوقف طلبه؟',
      steps: [
        'افتح «{products}»، واضغط «{moreActions}» في سطره، ثم «{adjustStock}».',
        'أنقص ما بقي منه حتى الصفر. تظهر على بطاقته «{outOfStock}»، ولا يُطلب بعدها.',
        'عندما يتوفر من جديد أضف كميته بالطريقة نفسها.',
      ],
      tip: 'إن لم يكن له مخزون، فعدّله أولاً وفعّل «{trackStockToggle}».',
    },
    en: {
      q: 'A dish is sold out today. How do I stop orders for it?',
      steps: [
        'Open “{products}”, press “{moreActions}” on its row, then “{adjustStock}”.',
        'Take off what is left, down to zero. Its card says “{outOfStock}” and can no longer be ordered.',
        'When there is more, add the quantity in the same way.',
      ],
      tip: 'If it has no stock, edit it first and turn on “{trackStockToggle}”.',
    },
  },
  {
    id: 'delete-product',
    category: 'products',
    order: 51,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'product-actions',
    keywords: 'both item menu take power won عاد old نجيبها صحن',
    ar: {
      q: 'كيف أحذف مادة؟',
      steps: [
        'افتح «{products}» وابحث عن المادة.',
        'اضغط «{moreActions}» في سطرها، ثم «{deleteProduct}».',
        'إن بقي منها مخزون، فسجّل تسوية مخزون أولاً.',
      ],
      tip: 'تبقى فواتيرها القديمة كما هي.',
    },
    en: {
      q: 'How do I delete a product?',
      steps: [
        'Open “{products}” and search for the product.',
        'Press “{moreActions}” on its row, then “{deleteProduct}”.',
        'If some of it is still in stock, record a stock adjustment first.',
      ],
      tip: 'Its old invoices stay as they are.',
    },
  },
  {
    id: 'add-service',
    category: 'products',
    order: 52,
    permission: 'PAGE_PRODUCTS',
    route: '/services',
    highlight: 'add-product',
    pages: ['/services', '/salon-products'],
    keywords:
      'service raise delete plan menu home import box serviceFee newComputer price change renew quote changeDue mind merge food history guest cost profit add write lower list coins haircut without time move عالعيد colouring bridal التنظيف ask الصالون old',
    ar: {
      q: 'كيف أضيف خدمة أو أغيّر سعرها؟',
      steps: [
        'افتح «{navServices}» واضغط «{addService}»، أو اختر من «{svcSuggestButton}».',
        'أدخل الاسم والسعر، ثم احفظ. ليس للخدمة مخزون.',
        'لتغيير سعر خدمة اضغط القلم في سطرها، ولحذفها «{moreActions}».',
      ],
    },
    en: {
      q: 'How do I add a service or change its price?',
      steps: [
        'Open “{navServices}” and press “{addService}”, or pick from “{svcSuggestButton}”.',
        'Enter the name and price, then save. A service has no stock.',
        'To change a price, press the pencil on the row; to delete a service, “{moreActions}”.',
      ],
    },
  },
  {
    id: 'add-service-to-products',
    category: 'products',
    order: 52,
    permission: 'PAGE_PRODUCTS',
    route: '/products',
    highlight: 'add-product',
    keywords: 'revenue import guest history',
    ar: {
      q: 'كيف أضيف خدمة أو أغيّر سعرها؟',
      steps: [
        'افتح «{products}» واضغط «{addProduct}».',
        'أدخل الاسم والسعر، وأوقف «{trackStockToggle}»، ثم احفظ.',
      ],
    },
    en: {
      q: 'How do I add a service or change its price?',
      steps: [
        'Open “{products}” and press “{addProduct}”.',
        'Enter the name and price, turn off “{trackStockToggle}” and save.',
      ],
    },
  },
  {
    id: 'gym-goods',
    category: 'products',
    order: 53,
    permission: 'PAGE_PRODUCTS',
    feature: 'subscriptions',
    pages: ['/sale-items'],
    keywords:
      'drink gymGoods notForSale guest free sell import take round soldOut takeaway again handback history write expire card bankCard energy bars بضاعة',
    ar: {
      q: 'كيف أضيف ما يبيعه النادي، مثل الماء؟',
      steps: [
        'افتح «{navSaleItems}» واضغط «{addSalonGood}».',
        'أدخل الاسم والتكلفة وسعر المبيع والكمية الموجودة، ثم احفظ.',
        'تبيعها من «{dashboard}»، نقداً أو ديناً على العضو.',
      ],
    },
    en: {
      q: 'How do I add what the gym sells, such as water?',
      steps: [
        'Open “{navSaleItems}” and press “{addSalonGood}”.',
        'Enter the name, cost, selling price and the stock you have, then save.',
        'Sell it from the “{dashboard}”, for cash or on the member’s account.',
      ],
    },
  },
];
