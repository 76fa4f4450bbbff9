/*
 * Supplies the help texts on stocking the shop: recording, editing and paying for purchases,
 * adding suppliers, and taking goods on consignment. It is pure data, with no logic of its own;
 * the type import is erased when compiled, so the module's only runtime content is one array. Each
 * entry pairs lookup fields (category, order, permission, feature, route, keywords) with the same
 * question and steps in Arabic and English. Names in braces are UI label keys that stay literal
 * here, because the strings are ordinary quoted strings and not templates.
 */
import type { HelpArticle } from '../help-article';

/**
 * Entries stand in ascending `order`, 55 to 61, and two share 55, so under a stable sort on that
 * number `new-purchase` stays ahead of `expiry-date` only through its place in the array. The
 * value 62 is taken by `used-device` in the repair articles, which carries this same category.
 * Both languages of an entry use the same brace keys; change a key in one and the other must
 * follow. `consignment` differs from its neighbours in having its own feature and permission, so
 * don't copy `suppliers` into it. `readonly` stops pushes and reassigned slots at compile time,
 * but freezes nothing at run time.
 */
export const purchaseArticles: readonly HelpArticle[] = [
  {
    id: 'new-purchase',
    category: 'purchases',
    order: 55,
    permission: 'PAGE_PURCHASES',
    feature: 'suppliers',
    route: '/purchases',
    highlight: 'new-purchase',
    pages: ['/purchases'],
    keywords: 'buy goodsCame supplier add invoice stock box new today order spare device',
    ar: {
      q: 'كيف أسجّل شراء بضاعة من مورد؟',
      steps: [
        'افتح «{purchases}» واضغط «{newPurchase}»، واختر المورد.',
        'امسح المواد أو ابحث عنها، وأدخل لكل منها الكمية والتكلفة.',
        'إن تغيّر سعر المبيع فأدخله في «{newSellingPriceLabel}».',
        'اضغط «{savePurchase}»، وأدخل ما دفعته، ثم أكّد. يزيد المخزون فوراً.',
      ],
      tip: 'إن اضطررت إلى التوقف فأغلق النافذة: تبقى الفاتورة محفوظة لتتابعها لاحقاً.',
    },
    en: {
      q: 'How do I record a purchase from a supplier?',
      steps: [
        'Open “{purchases}”, press “{newPurchase}” and choose the supplier.',
        'Scan or search for the products and enter the quantity and cost of each.',
        'If a selling price changes, enter it in “{newSellingPriceLabel}”.',
        'Press “{savePurchase}”, enter what you paid and confirm. The stock goes up at once.',
      ],
      tip: 'Interrupted? Close the window: the purchase is kept and you can resume it later.',
    },
  },
  {
    id: 'expiry-date',
    category: 'purchases',
    order: 55,
    permission: 'PAGE_PURCHASES',
    feature: 'suppliers',
    route: '/purchases',
    highlight: 'new-purchase',
    keywords: 'expiry add write where',
    ar: {
      q: 'أين أدخل تاريخ الصلاحية؟',
      steps: [
        'عند الشراء أدخله في «{purchaseExpiryDate}» في سطر المادة.',
        'عند إضافة مادة عندك منها كمية، أدخله في «{openingStockExpiryDate}».',
      ],
    },
    en: {
      q: 'Where do I enter an expiry date?',
      steps: [
        'On a purchase, under “{purchaseExpiryDate}” on the line of the product.',
        'When you add a product that you already have in stock, under “{openingStockExpiryDate}”.',
      ],
    },
  },
  {
    id: 'purchase-on-credit',
    category: 'purchases',
    order: 56,
    permission: 'PAGE_PURCHASES',
    feature: 'suppliers',
    route: '/purchases',
    highlight: 'new-purchase',
    pages: ['/purchases'],
    keywords: 'supplier credit buy later part pay owe',
    ar: {
      q: 'كيف أشتري بالدين من مورد؟',
      steps: [
        'أدخل الشراء كالمعتاد، واختر المورد.',
        'عند الحفظ اضغط «{clickToBuyOnCredit}»، ثم «{payNothingDebt}»، أو أدخل ما دفعته فقط.',
        'اضغط «{confirmAndSave}». يُضاف الباقي إلى ما علينا للمورد.',
      ],
    },
    en: {
      q: 'How do I buy on credit from a supplier?',
      steps: [
        'Enter the purchase as usual and choose the supplier.',
        'When you save, press “{clickToBuyOnCredit}”, then “{payNothingDebt}”, or enter only what you paid.',
        'Press “{confirmAndSave}”. The rest is added to what you owe the supplier.',
      ],
    },
  },
  {
    id: 'pay-supplier',
    category: 'purchases',
    order: 57,
    permission: 'PAGE_SUPPLIERS',
    feature: 'suppliers',
    route: '/suppliers',
    pages: ['/suppliers'],
    keywords: 'pay supplier owe part remaining howMuch we see حساب credit',
    ar: {
      q: 'كيف أدفع لمورد ما علينا له؟',
      steps: [
        'افتح «{suppliers}» واضغط رصيد المورد.',
        'اضغط «{generalPayment}»، أو اختر فاتورة بعينها.',
        'أدخل المبلغ واضغط «{recordPayment}».',
      ],
    },
    en: {
      q: 'How do I pay a supplier?',
      steps: [
        'Open “{suppliers}” and press the supplier’s balance.',
        'Press “{generalPayment}”, or choose one invoice.',
        'Enter the amount and press “{recordPayment}”.',
      ],
    },
  },
  {
    id: 'add-supplier',
    category: 'purchases',
    order: 58,
    permission: 'PAGE_SUPPLIERS',
    feature: 'suppliers',
    route: '/suppliers',
    highlight: 'add-supplier',
    pages: ['/suppliers'],
    keywords: 'add supplier new phone',
    ar: {
      q: 'كيف أضيف مورداً؟',
      steps: [
        'افتح «{suppliers}» واضغط «{addSupplier}».',
        'اكتب الاسم والهاتف. وإن كان له حساب قديم فأدخله في «{openingBalance}».',
        'اضغط «{create}».',
      ],
    },
    en: {
      q: 'How do I add a supplier?',
      steps: [
        'Open “{suppliers}” and press “{addSupplier}”.',
        'Enter the name and phone. If there is an old balance, enter it in “{openingBalance}”.',
        'Press “{create}”.',
      ],
    },
  },
  {
    id: 'purchase-extra-costs',
    category: 'purchases',
    order: 59,
    permission: 'PAGE_PURCHASES',
    feature: 'suppliers',
    route: '/purchases',
    highlight: 'new-purchase',
    keywords: 'driver cost add delivery customs transport نقل اجرة',
    ar: {
      q: 'كيف أضيف الشحن والجمارك إلى تكلفة البضاعة؟',
      steps: [
        'في نافذة الشراء افتح «{extraCostsTitle}».',
        'أدخل مبلغ كل تكلفة، مثل الشحن أو الجمارك.',
        'تُوزَّع التكاليف على المواد، فترى التكلفة الفعلية لكل وحدة قبل الحفظ.',
      ],
    },
    en: {
      q: 'How do I add shipping and customs to the cost of goods?',
      steps: [
        'In the purchase window, open “{extraCostsTitle}”.',
        'Enter the amount of each cost, such as shipping or customs.',
        'The costs are spread over the products, so you see the real unit cost before you save.',
      ],
    },
  },
  {
    id: 'edit-purchase',
    category: 'purchases',
    order: 60,
    permission: 'PAGE_PURCHASES',
    feature: 'suppliers',
    route: '/purchases',
    highlight: 'purchase-actions',
    pages: ['/purchases'],
    keywords:
      'change correct wrong supplier price quantity receipt box goodsCame short cost pound instead',
    ar: {
      q: 'كيف أعدّل عملية شراء؟',
      steps: [
        'افتح «{purchases}» وابحث عن الفاتورة.',
        'اضغط «{moreActions}» في سطرها، ثم «{editPurchase}».',
        'صحّح الكميات أو التكاليف، ثم اضغط «{savePurchaseEdit}».',
      ],
    },
    en: {
      q: 'How do I edit a purchase?',
      steps: [
        'Open “{purchases}” and find the purchase.',
        'Press “{moreActions}” on its row, then “{editPurchase}”.',
        'Correct the quantities or costs, then press “{savePurchaseEdit}”.',
      ],
    },
  },
  {
    id: 'consignment',
    category: 'purchases',
    order: 61,
    permission: 'PAGE_CONSIGNMENT',
    feature: 'consignment',
    route: '/consignment',
    highlight: 'page-action',
    pages: ['/consignment'],
    keywords: 'supplier settle امانة برسم البيع pay sold',
    ar: {
      q: 'كيف أستلم بضاعة أمانة وأحاسب صاحبها؟',
      steps: [
        'افتح «{consignmentTitle}» واضغط «{consignmentNewLot}».',
        'اختر المورد والعمولة، وأضف المواد وكمياتها، ثم «{consignmentSaveLot}».',
        'بِع المواد كالمعتاد.',
        'عند الحساب اضغط «{consignmentSettle}»، وأضف المصاريف، ثم «{consignmentFinalizeSettlement}».',
      ],
    },
    en: {
      q: 'How do I take goods on consignment and settle with their owner?',
      steps: [
        'Open “{consignmentTitle}” and press “{consignmentNewLot}”.',
        'Choose the supplier and the commission, add the products and quantities, then “{consignmentSaveLot}”.',
        'Sell the goods as usual.',
        'To settle, press “{consignmentSettle}”, add the expenses, then “{consignmentFinalizeSettlement}”.',
      ],
    },
  },
];
