/*
 * Gathers the help texts for the selling side of the shop: the sale screen, Quick Sale cards,
 * table orders, quotations, and odd cases such as rounding, tips or a lost connection. One
 * constant array holds them, and the entries are linked only by shared field values and by advice
 * that must not contradict itself. Several topics reuse one route while differing in feature and
 * permission, so a route alone doesn't tell which shop or user an entry concerns. Text is kept in
 * Arabic and English with matching brace keys for button labels, while keyboard keys such as F9
 * are written out directly.
 */
import type { HelpArticle } from '../help-article';

/**
 * Ties in `order` are common: five entries share 17 and nine share 24, so under a stable sort
 * their array position decides the sequence. `set-up-tables` has `adminOnly` in place of a
 * permission, and `sell-offline`, `sale-keys` and `tips` have no route. Shortcuts are plain text,
 * so changing F9 means editing `sale-keys` and each entry that repeats it. In
 * `dollars-and-pounds`, 10 dollars at a rate of 100 plus 50 pounds gives 1050 to enter; on a total
 * of 900 the change is 150. Apostrophes are typographic because a straight one would end the
 * single-quoted string.
 */
export const sellingArticles: readonly HelpArticle[] = [
  {
    id: 'sell-by-weight',
    category: 'selling',
    order: 15,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords: 'weigh food scale part half نص زيتون خضرة charge',
    ar: {
      q: 'كيف أبيع بالوزن؟',
      steps: [
        'ابحث عن المادة في شاشة البيع وأضفها.',
        'أدخل الوزن بالكيلو في «{quantity}»، بين + و−، مثلاً 0.75 لثلاثة أرباع الكيلو.',
        'إن طلب العميل بمبلغ معيّن، فاضغط «{calculateByTotal}» في السطر وأدخل المبلغ.',
        'اضغط F9 أو «{createSale}»، ثم أكّد.',
      ],
      tip: 'إن كان الميزان يطبع لصاقة عليها باركود، فامسحها: يدخل الوزن وحده.',
    },
    en: {
      q: 'How do I sell by weight?',
      steps: [
        'Search for the product on the sale screen and add it.',
        'Enter the weight in kilos under “{quantity}”, between + and −, e.g. 0.75 for three quarters of a kilo.',
        'Does the customer name an amount of money? Press “{calculateByTotal}” on the line and enter it.',
        'Press F9 or “{createSale}”, then confirm.',
      ],
      tip: 'If your scale prints labels with a barcode, just scan the label: the weight enters itself.',
    },
  },
  {
    id: 'give-discount',
    category: 'selling',
    order: 16,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords:
      'discount free lower client price regular friend neighbour loyal student صاحبي رفيقي قريبي دايم عيد birthday percent guest drink dish haircut write give receipt invite عزمت حساب رفقاتي',
    ar: {
      q: 'كيف أعطي خصماً على البيع؟',
      steps: [
        'أضف المواد، واضغط F9 أو «{createSale}».',
        'اختر نوع الخصم عند «{discount}»، وأدخل المبلغ أو النسبة.',
        'راجع «{grandTotal}»، ثم اضغط «{confirmAndCreate}».',
      ],
      tip: 'لتغيير سعر مادة واحدة فقط، اكتب السعر الجديد في سطرها.',
    },
    en: {
      q: 'How do I give a discount on a sale?',
      steps: [
        'Add the products and press F9 or “{createSale}”.',
        'Choose the kind of discount beside “{discount}” and enter the amount or percentage.',
        'Check the “{grandTotal}”, then press “{confirmAndCreate}”.',
      ],
      tip: 'To change the price of one product only, type the new price on its line.',
    },
  },
  {
    id: 'misc-item',
    category: 'selling',
    order: 17,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords:
      'item add name barcode unregistered without كيس رصيد وحدات تحويل سيريتل فوترة معرف bag credit topup system موجود مسجل sell',
    ar: {
      q: 'كيف أبيع شيئاً غير مسجل؟',
      steps: [
        'في شاشة البيع اضغط F6 ليُضاف سطر «{miscItem}».',
        'اكتب اسماً له إن أردت، مثل كيس أو أجرة توصيل. يُطبع الاسم على الإيصال.',
        'أدخل السعر، وتابع البيع كالمعتاد.',
      ],
    },
    en: {
      q: 'How do I sell something that is not registered?',
      steps: [
        'On the sale screen press F6 to add a “{miscItem}” line.',
        'Give it a name if you like, such as a bag or a delivery fee. The name is printed on the receipt.',
        'Enter the price and go on with the sale as usual.',
      ],
    },
  },
  {
    id: 'remove-line',
    category: 'selling',
    order: 17,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    pages: ['/dashboard'],
    keywords: 'line delete scan wrong twice mind cart سلة زيادة receipt order cancel',
    ar: {
      q: 'كيف أحذف سطراً قبل التأكيد؟',
      steps: [
        'في شاشة البيع اضغط «{remove}» في آخر سطر الصنف.',
        'لإنقاص الكمية فقط اضغط − في السطر.',
        'لتبدأ من جديد اضغط «{clearForm}».',
      ],
    },
    en: {
      q: 'How do I take a line off before I confirm?',
      steps: [
        'On the sale screen, press “{remove}” at the end of the item’s line.',
        'To lower the quantity only, press − on the line.',
        'To start over, press “{clearForm}”.',
      ],
    },
  },
  {
    id: 'dollars-and-pounds',
    category: 'selling',
    order: 17,
    permission: 'ADD_SALE',
    feature: 'multiCurrency',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords: 'dollar pound changeDue part both pay عملتين شوي mixed currencies',
    ar: {
      q: 'دفع العميل بالدولار. كيف أعيد له الباقي بالليرة؟',
      steps: [
        'أبقِ البيع بالليرة. اضرب ما أعطاك من دولارات بسعر الصرف، وأضف إليه ما دفعه بالليرة.',
        'اضغط F9، ثم «{clickToSellOnDebt}»، واكتب الحاصل في «{amountPaidNow}». ترى الباقي للعميل بالليرة.',
        'أكّد البيع.',
      ],
      tip: 'في دفتر الصندوق يظهر البيع كله بالليرة. ليطابق نقدك في كل عملة، سجّل بعده تصريفاً: ليرات خرجت ودولارات دخلت.',
    },
    en: {
      q: 'A customer pays in dollars. How do I give change in pounds?',
      steps: [
        'Keep the sale in pounds. Multiply the dollars you were given by the exchange rate, and add what was paid in pounds.',
        'Press F9, then “{clickToSellOnDebt}”, and enter the result in “{amountPaidNow}”. You see the change due in pounds.',
        'Confirm the sale.',
      ],
      tip: 'The cash book shows the whole sale in pounds. To match your cash in each currency, record an exchange afterwards: pounds out, dollars in.',
    },
  },
  {
    id: 'sale-worker',
    category: 'selling',
    order: 17,
    permission: 'ADD_SALE',
    feature: 'commissions',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords: 'who worker haircut choose forgot both فاتورة اشتغل عمل receipt منقسم',
    ar: {
      q: 'كيف أحدّد من قام بالخدمة عند البيع؟',
      steps: [
        'اختر العامل بجانب «{wkSaleLabel}» فوق الأصناف، قبل أن تؤكد البيع.',
        'إن عمل للعميل أكثر من واحد، فاختر لكل سطر عامله.',
        'ما بيع دون عامل لا يُحسب لأحد بعد ذلك. ألغِ الفاتورة، وأدخلها من جديد مع العامل.',
      ],
    },
    en: {
      q: 'How do I choose who did a service on a sale?',
      steps: [
        'Choose the worker beside “{wkSaleLabel}” above the items, before you confirm the sale.',
        'If several worked for the customer, choose the worker on each line.',
        'What was sold without a worker cannot be credited to one later. Cancel the sale and enter it again with the worker.',
      ],
    },
  },
  {
    id: 'note-on-receipt',
    category: 'selling',
    order: 17,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords:
      'write serial warranty receipt print comment month شاشة بطارية جهاز screen battery sell',
    ar: {
      q: 'كيف أكتب الكفالة أو الرقم التسلسلي على الإيصال؟',
      steps: [
        'أضف المواد، واضغط F9 أو «{createSale}».',
        'اكتب ما تريد في «{saleNote}»، مثل مدة الكفالة أو رقم IMEI.',
        'اضغط «{confirmAndCreate}». تُطبع الملاحظة على الإيصال.',
      ],
    },
    en: {
      q: 'How do I put a warranty or a serial number on the receipt?',
      steps: [
        'Add the products and press F9 or “{createSale}”.',
        'Write it under “{saleNote}”, such as how long the warranty lasts or the IMEI.',
        'Press “{confirmAndCreate}”. The note is printed on the receipt.',
      ],
    },
  },
  {
    id: 'stock-left',
    category: 'selling',
    order: 18,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords:
      'available remaining count price howMuch stock item see find كم قديش بيكفي spare without sell food شاشة بطارية screen battery',
    ar: {
      q: 'كم بقي من مادة، وكم سعرها؟',
      steps: ['في شاشة البيع اكتب اسم المادة في البحث.', 'ترى بجانب الاسم سعرها والكمية الباقية.'],
    },
    en: {
      q: 'How much of a product is left, and what is its price?',
      steps: [
        'On the sale screen, type the name of the product into the search.',
        'Its price and what is left in stock stand beside the name.',
      ],
    },
  },
  {
    id: 'barcode-not-found',
    category: 'selling',
    order: 18,
    permission: 'ADD_SALE',
    feature: 'barcode',
    route: '/products',
    highlight: 'add-product',
    keywords: 'barcode scanner read scan item manual food without',
    ar: {
      q: 'ماذا أفعل إن لم يُعرف الباركود؟',
      steps: [
        'ابحث عن المادة بالاسم: قد تكون مسجلة بلا باركود، أو بباركود آخر.',
        'إن وجدتها فبعها، ثم أضف الباركود إليها في صفحة «{products}» بزر «{editProduct}».',
        'إن لم تكن مسجلة فأضفها بزر «{addProduct}»، وامسح باركودها في حقل «{barcode}».',
      ],
      tip: 'إن لم يظهر شيء عند المسح، فتأكد من وصل القارئ، وجرّبه على مادة أخرى.',
    },
    en: {
      q: 'What do I do when a barcode is not found?',
      steps: [
        'Search for the product by name: it may be registered without a barcode, or with another one.',
        'If it is there, sell it, then add the barcode on the “{products}” page with “{editProduct}”.',
        'If it is not registered, add it with “{addProduct}” and scan its code into “{barcode}”.',
      ],
      tip: 'If nothing appears at all when you scan, check that the scanner is plugged in and try another product.',
    },
  },
  {
    id: 'scan-with-phone',
    category: 'selling',
    order: 19,
    permission: 'ADD_SALE',
    feature: 'barcode',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords: 'phone tablet barcode scan camera كاميرا تصوير',
    ar: {
      q: 'كيف أمسح الباركود بكاميرا الهاتف؟',
      steps: [
        'افتح شاشة البيع على الهاتف واضغط زر الكاميرا: «{scanWithCamera}».',
        'اسمح باستخدام الكاميرا إن سُئلت، ووجّهها إلى الباركود.',
        'تُضاف المادة إلى البيع، ويمكنك مسح التي بعدها فوراً.',
      ],
    },
    en: {
      q: 'How do I scan barcodes with the phone camera?',
      steps: [
        'Open the sale screen on the phone and press the camera button: “{scanWithCamera}”.',
        'Allow the camera if you are asked, and point it at the barcode.',
        'The product is added to the sale, and you can scan the next one at once.',
      ],
    },
  },
  {
    id: 'sell-offline',
    category: 'selling',
    order: 20,
    permission: 'ADD_SALE',
    keywords: 'internet outage power computer sell save work continue happens طفى لحالها ضاعت راحت',
    ar: {
      q: 'هل أستطيع البيع عند انقطاع الاتصال؟',
      steps: [
        'نعم. بِع كالمعتاد: تُحفظ الفاتورة على هذا الجهاز.',
        'يظهر في الشريط العلوي «{offline}» وعدد الفواتير التي تنتظر.',
        'عند عودة الاتصال تُرسل وحدها. لا تعد إدخالها.',
      ],
      tip: 'إن انقطعت الكهرباء أثناء البيع، فالبيع ينتظرك فوق شاشة البيع. وبقية الأعمال تنتظر عودة الاتصال.',
    },
    en: {
      q: 'Can I sell while the connection is down?',
      steps: [
        'Yes. Sell as usual: the sale is kept on this device.',
        'The top bar shows “{offline}” and how many sales are waiting.',
        'They are sent by themselves when the connection is back. Don’t enter them again.',
      ],
      tip: 'After a power cut, the sale you had begun waits above the sale form. All other work waits for the connection.',
    },
  },
  {
    id: 'sale-for-earlier-day',
    category: 'selling',
    order: 21,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords: 'yesterday earlier forgot write sell date نسيت مبارح',
    ar: {
      q: 'كيف أدخل بيعاً من يوم سابق؟',
      steps: [
        'في شاشة البيع غيّر «{saleDate}» إلى يوم البيع.',
        'أضف المواد وأتمّ البيع كالمعتاد.',
        'يظهر البيع في تقارير ذلك اليوم، ولا يُحسب على الوردية المفتوحة.',
      ],
    },
    en: {
      q: 'How do I enter a sale for an earlier day?',
      steps: [
        'On the sale screen, change the “{saleDate}” to the day of the sale.',
        'Add the products and finish the sale as usual.',
        'It shows in the reports of that day and is not counted on the open shift.',
      ],
    },
  },
  {
    id: 'sale-keys',
    category: 'selling',
    order: 22,
    permission: 'ADD_SALE',
    keywords: 'button keyboard shortcut كيبورد',
    ar: {
      q: 'ما مفاتيح الاختصار في شاشة البيع؟',
      steps: [
        'F2 سطر جديد، وCtrl+F البحث عن مادة، وF6 صنف حر.',
        'F7 تعليق البيع، وF8 البيع التالي.',
        'F9 إتمام البيع، ثم Enter للتأكيد، وEsc للرجوع.',
        'F4 تسجيل مصروف، وF1 يفتح هذا المساعد.',
      ],
    },
    en: {
      q: 'Which keyboard shortcuts does the sale screen have?',
      steps: [
        'F2 adds a line, Ctrl+F searches for a product, F6 adds a custom item.',
        'F7 holds the sale, F8 goes to the next one.',
        'F9 checks out, then Enter confirms and Esc goes back.',
        'F4 records an expense, and F1 opens this assistant.',
      ],
    },
  },
  {
    id: 'sell-with-cards',
    category: 'selling',
    order: 23,
    permission: 'PAGE_QUICK_SALE',
    feature: 'quickPickCards',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'picture button sell صور',
    ar: {
      q: 'كيف أبيع ببطاقات البيع السريع؟',
      steps: [
        'افتح «{quickSale}» واضغط بطاقة كل مادة. كل ضغطة تزيد واحدة.',
        'غيّر الكمية أو السعر في السطر إن لزم.',
        'اضغط «{confirmCheckout}»، وأدخل ما دفعه العميل، ثم «{confirmAndPay}».',
      ],
      tip: 'المادة الموزونة تسألك عن وزنها، أو تقرؤه من الميزان.',
    },
    en: {
      q: 'How do I sell with the Quick Sale cards?',
      steps: [
        'Open “{quickSale}” and tap the card of each product. Every tap adds one.',
        'Change the quantity or price on the line if needed.',
        'Press “{confirmCheckout}”, enter what the customer pays, then “{confirmAndPay}”.',
      ],
      tip: 'A weighed product asks for its weight, or reads it from the scale.',
    },
  },
  {
    id: 'card-picture',
    category: 'selling',
    order: 23,
    permission: 'EDIT_CARD_IMAGE',
    feature: 'quickPickCards',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'picture menu button add drink dish item photos',
    ar: {
      q: 'كيف أضع صورة لمادة؟',
      steps: [
        'في «{quickSale}» أو في طلب طاولة اضغط النقاط الثلاث على بطاقة المادة.',
        'اضغط «{productImageSet}» واختر الصورة.',
      ],
    },
    en: {
      q: 'How do I give a product a picture?',
      steps: [
        'In “{quickSale}” or in the order of a table, press the three dots on the card of the product.',
        'Press “{productImageSet}” and choose the picture.',
      ],
    },
  },
  {
    id: 'table-order',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'table order open add drink dish guest صحن طلبات pay charge تحاسب',
    ar: {
      q: 'كيف أفتح طلب طاولة؟',
      steps: [
        'افتح «{tableOrders}» واضغط الطاولة، ثم «{tablesOpenOrder}».',
        'اضغط على المواد لإضافتها. لملاحظة مثل «بلا بصل» اضغط «{addNote}» في السطر.',
        'اضغط «{sendToKitchen}» إن كان للمحل مطبخ.',
        'عندما يطلب الضيوف الحساب اضغط «{closeCheck}» وأدخل ما دفعوه.',
      ],
    },
    en: {
      q: 'How do I open an order for a table?',
      steps: [
        'Open “{tableOrders}”, press the table, then “{tablesOpenOrder}”.',
        'Tap the items to add them. For a note such as “no onions”, press “{addNote}” on the line.',
        'Press “{sendToKitchen}” if the shop has a kitchen.',
        'When the guests ask for the bill, press “{closeCheck}” and enter what they pay.',
      ],
    },
  },
  {
    id: 'open-tables',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'unoccupied unpaid table see remaining مفتوحة',
    ar: {
      q: 'أي الطاولات فارغة، وأيها لم تدفع؟',
      steps: [
        'افتح «{tableOrders}». عند كل طاولة مشغولة ما عليها، والبقية «{tablesFree}».',
        'مجموع ما لم يُدفع أعلى الصفحة: «{tablesOpenTotal}».',
      ],
    },
    en: {
      q: 'Which tables are free, and which are still unpaid?',
      steps: [
        'Open “{tableOrders}”. Each occupied table shows what it owes; the others are “{tablesFree}”.',
        'All that is unpaid stands at the top: “{tablesOpenTotal}”.',
      ],
    },
  },
  {
    id: 'change-table',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords:
      'move table guest order instead merge both together split receipt client credit putIn change',
    ar: {
      q: 'انتقل الضيوف إلى طاولة أخرى. ماذا أفعل بطلبهم؟',
      steps: [
        'الأسهل أن يبقى الطلب على الطاولة الأولى حتى يدفعوا: لا يُنقل طلب بين طاولتين.',
        'إن احتجت إلى الطاولة الأولى، فافتح طلباً للجديدة وأضف إليه الأصناف نفسها.',
        'عد إلى الأولى واضغط «{cancelTable}».',
      ],
    },
    en: {
      q: 'Guests moved to another table. What do I do with their order?',
      steps: [
        'It is easiest to leave the order on the first table until they pay: orders cannot be moved.',
        'If you need the first table, open an order for the new one and add the same items.',
        'Go back to the first one and press “{cancelTable}”.',
      ],
    },
  },
  {
    id: 'split-bill',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords:
      'split table guest pay receipt who part كل واحد لحال credit client count two شخصين تلاتة قسمة',
    ar: {
      q: 'كيف يقسم الضيوف حساب الطاولة؟',
      steps: [
        'إن كفتهم فاتورة واحدة، فاجمع المال منهم، واضغط «{closeCheck}» مرة واحدة.',
        'من أراد فاتورة له، فأنقص أصنافه من الطاولة بزر −.',
        'افتح له طلباً على طاولة فارغة، وأضفها إليه، ثم اضغط «{closeCheck}».',
      ],
    },
    en: {
      q: 'How do guests split the bill of a table?',
      steps: [
        'If one bill will do, collect the money from all of them and press “{closeCheck}” once.',
        'For whoever wants a bill of their own, take their items off the table with −.',
        'Open an order for them at a free table, add the items there and press “{closeCheck}”.',
      ],
    },
  },
  {
    id: 'bill-before-paying',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'print receipt see guest before check شيك حساب',
    ar: {
      q: 'كيف أعطي الضيوف حسابهم قبل أن يدفعوا؟',
      steps: [
        'افتح «{tableOrders}» واضغط الطاولة: ترى الأصناف والمجموع.',
        'لا تُطبع فاتورة قبل الدفع. تُطبع بعد «{closeCheck}».',
      ],
    },
    en: {
      q: 'How do I give guests their bill before they pay?',
      steps: [
        'Open “{tableOrders}” and press the table: you see the items and the total.',
        'No bill is printed before it is paid. Print it after “{closeCheck}”.',
      ],
    },
  },
  {
    id: 'service-charge',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'serviceFee add percent receipt',
    ar: {
      q: 'كيف أضيف رسم خدمة أو ضريبة إلى فاتورة؟',
      steps: [
        'لا تُضاف نسبة وحدها. احسب المبلغ من مجموع الطاولة.',
        'قبل إغلاق الفاتورة اضغط «{miscItem}» في طلب الطاولة، واكتب اسم الرسم ومبلغه.',
      ],
    },
    en: {
      q: 'How do I add a service charge or tax to a bill?',
      steps: [
        'No percentage is added by itself. Work the amount out from the total of the table.',
        'Before you close the bill, press “{miscItem}” in the order and enter the name and the amount of the charge.',
      ],
    },
  },
  {
    id: 'cancel-table',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords:
      'cancel delete mind walkedOut order send table guest dish drink client pay without receipt line before',
    ar: {
      q: 'كيف ألغي طلب طاولة أو صنفاً منه؟',
      steps: [
        'افتح «{tableOrders}» واضغط الطاولة.',
        'لحذف صنف أنقص كميته بزر − حتى يختفي.',
        'لإلغاء الطلب كله اضغط «{cancelTable}» وأكّد. لا يُسجَّل بيع.',
      ],
    },
    en: {
      q: 'How do I cancel the order of a table, or one item of it?',
      steps: [
        'Open “{tableOrders}” and press the table.',
        'To take an item off, lower its quantity with − until it is gone.',
        'To cancel the whole order, press “{cancelTable}” and confirm. No sale is recorded.',
      ],
    },
  },
  {
    id: 'wrong-table',
    category: 'selling',
    order: 24,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'wrong table charge instead putIn order',
    ar: {
      q: 'سجّلت صنفاً أو حساباً على طاولة غلط. كيف أصحّحه؟',
      steps: [
        'إن لم تُدفع الفاتورة، فأنقص الصنف من تلك الطاولة بزر −، وأضفه إلى الطاولة الصحيحة.',
        'إن دُفعت، فألغِها في «{navSales}»: «{moreActions}» ثم «{cancelTransaction}». ثم أدخل طلب تلك الطاولة من جديد.',
      ],
    },
    en: {
      q: 'I charged the wrong table, or put an item on it. How do I correct it?',
      steps: [
        'If it is not paid yet, take the item off that table with − and add it to the right one.',
        'If it is paid, cancel it under “{navSales}”: “{moreActions}”, then “{cancelTransaction}”. Then enter the order of that table again.',
      ],
    },
  },
  {
    id: 'takeaway',
    category: 'selling',
    order: 24,
    permission: 'PAGE_QUICK_SALE',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'takeaway delivery order phone driver بلا table not address عنوان write',
    ar: {
      q: 'كيف أسجّل طلباً سفرياً أو توصيلاً؟',
      steps: [
        'افتح «{quickSale}» واضغط الأصناف: لا يحتاج الطلب إلى طاولة.',
        'لأجرة التوصيل اضغط «{miscItem}» واكتب المبلغ.',
        'اضغط «{confirmCheckout}»، ثم «{confirmAndPay}».',
      ],
      tip: 'إن كان المطبخ سيحضّره، فافتح له طلباً على طاولة فارغة واكتب «سفري» في ملاحظة صنف.',
    },
    en: {
      q: 'How do I take a takeaway or delivery order?',
      steps: [
        'Open “{quickSale}” and tap the items: the order needs no table.',
        'For a delivery charge, press “{miscItem}” and enter the amount.',
        'Press “{confirmCheckout}”, then “{confirmAndPay}”.',
      ],
      tip: 'If the kitchen prepares it, open an order at a free table and write “takeaway” in the note of an item.',
    },
  },
  {
    id: 'reserve-table',
    category: 'selling',
    order: 25,
    permission: 'PAGE_TABLE_ORDERS',
    feature: 'tableOrders',
    route: '/table-orders',
    pages: ['/table-orders'],
    keywords: 'reserve table guest tonight tomorrow لبكرا بكرا lateComer',
    ar: {
      q: 'كيف أحجز طاولة؟',
      steps: [
        'افتح «{tableOrders}»، واضغط طاولة فارغة، ثم «{tablesReserve}».',
        'أدخل اسم العميل والوقت، ثم احفظ.',
        'عند وصولهم اضغط الطاولة ثم «{tablesArrived}». وإن لم يأتوا فاضغط «{tablesCancelReservation}».',
      ],
    },
    en: {
      q: 'How do I reserve a table?',
      steps: [
        'Open “{tableOrders}”, press a free table, then “{tablesReserve}”.',
        'Enter the customer’s name and the time, and save.',
        'When they come, press the table and then “{tablesArrived}”. If they don’t, press “{tablesCancelReservation}”.',
      ],
    },
  },
  {
    id: 'set-up-tables',
    category: 'selling',
    order: 26,
    adminOnly: true,
    feature: 'tableOrders',
    route: '/table-orders',
    keywords: 'add table count change move chairs كراسي رصيف ترتيب outside garden',
    ar: {
      q: 'كيف أحدّد عدد الطاولات وكراسيها؟',
      steps: [
        'افتح «{tableOrders}» واضغط زر «{tablesCountTitle}» في الأعلى.',
        'حدّد العدد، ثم شكل كل طاولة وعدد كراسيها.',
        'اضغط «{save}».',
      ],
    },
    en: {
      q: 'How do I set the number of tables and chairs?',
      steps: [
        'Open “{tableOrders}” and press “{tablesCountTitle}” at the top.',
        'Set the number, then the shape and the chairs of each table.',
        'Press “{save}”.',
      ],
    },
  },
  {
    id: 'new-quotation',
    category: 'selling',
    order: 27,
    permission: 'PAGE_QUOTATIONS',
    feature: 'quotation',
    route: '/quotations',
    highlight: 'page-action',
    pages: ['/quotations'],
    keywords: 'quote company price paper print offer order food member subscription breakfast',
    ar: {
      q: 'كيف أجهّز عرض سعر لعميل؟',
      steps: [
        'افتح «{quotations}» واضغط «{newQuotation}».',
        'أدخل العميل والأصناف وأسعارها، و«{validUntil}» إن أردت.',
        'اضغط «{createQuotation}»، ثم اطبعه من القائمة.',
      ],
      tip: 'لا يغيّر عرض السعر المخزون ولا الصندوق. إن وافق العميل فغيّر حالته من القائمة، وأدخل البيع من جديد في «{dashboard}».',
    },
    en: {
      q: 'How do I make a quotation for a client?',
      steps: [
        'Open “{quotations}” and press “{newQuotation}”.',
        'Enter the client, the items and their prices, and “{validUntil}” if you like.',
        'Press “{createQuotation}”, then print it from the list.',
      ],
      tip: 'A quotation changes neither stock nor cash. If the client agrees, change its status in the list and enter the sale anew on the “{dashboard}”.',
    },
  },
  {
    id: 'round-total',
    category: 'selling',
    order: 34,
    permission: 'ADD_SALE',
    route: '/dashboard',
    highlight: 'sale-form',
    keywords: 'coins round changeDue',
    ar: {
      q: 'لا توجد فراطة. كيف أقرّب المجموع؟',
      steps: [
        'أضف المواد، واضغط F9 أو «{createSale}».',
        'اكتب المبلغ المقرّب فوق «{grandTotal}»، ثم أكّد.',
      ],
      tip: 'يحدّد المدير أكبر مبلغ يُسمح بتقريبه.',
    },
    en: {
      q: 'How do I round a total when nobody has small change?',
      steps: [
        'Add the products and press F9 or “{createSale}”.',
        'Type the rounded amount over the “{grandTotal}”, then confirm.',
      ],
      tip: 'The administrator sets how much may be rounded.',
    },
  },
  {
    id: 'tips',
    category: 'selling',
    order: 35,
    permission: 'ADD_SALE',
    keywords: 'tip putIn حساب where ترك تركلي تركت زبون كرسون waiter left customer',
    ar: {
      q: 'أين أسجّل البخشيش؟',
      steps: [
        'لا يُسجَّل البخشيش، لأنه ليس من مبيعات المحل.',
        'أبقه خارج الصندوق، وإلا ظهر زيادةً عند عدّ النقد.',
      ],
    },
    en: {
      q: 'Where do I record tips?',
      steps: [
        'Tips are not recorded, as they are no sales of the shop.',
        'Keep them out of the drawer, or they show as a surplus when the cash is counted.',
      ],
    },
  },
];
