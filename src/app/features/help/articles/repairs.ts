import type { HelpArticle } from '../help-article';

export const repairArticles: readonly HelpArticle[] = [
  {
    id: 'repair-intake',
    category: 'selling',
    order: 28,
    permission: 'PAGE_REPAIR',
    feature: 'deviceRepair',
    route: '/repair-tickets',
    highlight: 'page-action',
    pages: ['/repair-tickets'],
    keywords:
      'تصليح اصلاح صلح جهاز موبايل عطل عطلان مكسور استلام استلمت اجاني جاب لابتوب fix broken laptop ticket came brought intake مرة تانية كفالة ضمان again warranty broke زبون سعر شاشة بيكلف نفس المشكلة back problem ايباد ساعة شاشتو شاشتها جبلي مكسورة محروق وقع مي tablet ipad watch cracked water زبونة عندو معو بعمل سجل دخل ترك تركت يشحن بيشحن charging left يشتغل بيشتغل ورقة جهازو نمط unlock pattern passcode لزقة اعطالي dropped لاب زجاج iphone',
    ar: {
      q: 'كيف أستلم جهازاً للصيانة؟',
      steps: [
        'افتح «{repairNavLabel}» واضغط «{repairNewButton}».',
        'أدخل اسم العميل وهاتفه، والجهاز وعطله، وما استلمته معه.',
        'أدخل التكلفة التقديرية والعربون وموعد التسليم إن وُجدت.',
        'اضغط «{repairSaveAndPrint}» وأعطِ العميل الإيصال.',
      ],
      tip: 'إن عاد جهاز بعد إصلاحه، فسجّله بطاقة جديدة. وإن كان على الكفالة فاترك التكلفة فارغة.',
    },
    en: {
      q: 'How do I take in a device for repair?',
      steps: [
        'Open “{repairNavLabel}” and press “{repairNewButton}”.',
        'Enter the customer’s name and phone, the device, its fault and what came with it.',
        'Enter the estimated cost, the deposit and the promised date if there are any.',
        'Press “{repairSaveAndPrint}” and give the customer the receipt.',
      ],
      tip: 'Did a repaired device come back? Take it in as a new ticket, without a cost if it is under warranty.',
    },
  },
  {
    id: 'repair-status',
    category: 'selling',
    order: 29,
    permission: 'PAGE_REPAIR',
    feature: 'deviceRepair',
    route: '/repair-tickets',
    pages: ['/repair-tickets'],
    keywords:
      'جاهز جاهزة الاجهزة جهاز متأخر حالة تصليح صلح يصلح بيتصلح ما الغي بطل وصل ايصال ضيع وين الاقي بلاقي فني غير اطبع ready overdue device unrepairable cannot fixed lost receipt ticket search technician again ابعت ابعتلو خبر خبرو اتصل رسالة زبون tell call message notify رجعو بلا مصاري خلصت مفتوحة كلها list unfinished صار صاحبو اغلى سعر تكلفة طلع موبايل more نسيت اكتب عدل معلومات وضع كم شهر اخد forgot waiting phones laptop never came back خلص خلصنا قول fix press تصلح ينصلح انصلح زمان غيرت خالص تصليحات اعرف عندي كلف قدرت اقدر صلحو worth fixing وينو صرلها رف احمد job wrong فلاتة شغلي ضل done progress متصلح بينتظر ناطر يسأل dead unfixable asks asking uncollected abandoned',
    ar: {
      q: 'كيف أجد بطاقة صيانة وأغيّر حالتها؟',
      steps: [
        'افتح «{repairNavLabel}»، وابحث بالاسم أو الهاتف أو رقم البطاقة، أو اختر حالة.',
        'افتح البطاقة، واختر الحالة الجديدة تحت «{repairChangeStatus}».',
        'أضف ملاحظات الفحص والعمل المنجز، ثم اضغط «{repairSaveChanges}».',
      ],
      tip: 'زر الطابعة في السطر يطبع الإيصال من جديد. وهاتف العميل مكتوب في البطاقة، لتخبره عندما يجهز جهازه.',
    },
    en: {
      q: 'How do I find a repair and change its status?',
      steps: [
        'Open “{repairNavLabel}” and search by name, phone or ticket number, or choose a status.',
        'Open the ticket and choose the new status under “{repairChangeStatus}”.',
        'Add what you found and did, then press “{repairSaveChanges}”.',
      ],
      tip: 'The printer on the row prints the receipt again. The customer’s phone stands on the ticket, to tell them when the device is ready.',
    },
  },
  {
    id: 'repair-hand-back',
    category: 'selling',
    order: 39,
    permission: 'PAGE_REPAIR',
    feature: 'deviceRepair',
    route: '/repair-tickets',
    pages: ['/repair-tickets'],
    keywords:
      'سلم سلمو سلمتو تسليم اجا ياخد اخد استلم خالص زبط انصلح جهازو حق قطعة قطع بطارية ركبت باقي دفع حاسب collect collected pick pickup fixed finished part screen rest phone اغلى سعر غيرنا ركبنا بورد نحاسبو حاسبو عطاني قديش باخد لازم يستلم حقها نبيع bill repair much pays زبون طاريه تصليح قبض يقبض عالقبضة فحص checking diagnosis inspection بتنقص يسحب picking جهازها ياخدو collecting refuse',
    ar: {
      q: 'كيف أسلّم جهازاً بعد إصلاحه وأقبض أجرته؟',
      steps: [
        'في «{dashboard}» بِع الصيانة: اضغط F6 واكتب الأجرة، وأضف القطع التي ركّبتها.',
        'سجّل السعر كاملاً. إن دفع العميل عربوناً فخذ منه الباقي فقط.',
        'افتح «{repairNavLabel}» والبطاقة، واختر «{repairStatus_DELIVERED}» تحت «{repairChangeStatus}».',
      ],
      tip: 'المبلغ الباقي مكتوب على إيصال الصيانة.',
    },
    en: {
      q: 'How do I hand back a repaired device and take the money?',
      steps: [
        'On the “{dashboard}”, sell the repair: press F6 and enter the charge, and add the parts you used.',
        'Enter the full price. If the customer paid a deposit, take only the rest from them.',
        'Open “{repairNavLabel}” and the ticket, and choose “{repairStatus_DELIVERED}” under “{repairChangeStatus}”.',
      ],
      tip: 'The balance due is printed on the repair receipt.',
    },
  },
  {
    id: 'repair-deposit',
    category: 'selling',
    order: 40,
    permission: 'PAGE_REPAIR',
    feature: 'deviceRepair',
    route: '/repair-tickets',
    pages: ['/repair-tickets'],
    keywords:
      'رعبون عربون دفعة سلف مقدم قبل تصليح موبايل advance upfront down device عطاني ياخد زبون دفع screen back عميل قسم مقدمة',
    ar: {
      q: 'كيف أسجّل عربوناً على صيانة؟',
      steps: [
        'أدخل المبلغ في «{repairFieldDepositAmount}» على بطاقة الصيانة. يُطبع على الإيصال مع الباقي.',
        'لا يُسجَّل مال بذلك. عند التسليم بِع الصيانة بسعرها الكامل، وخذ الباقي.',
      ],
    },
    en: {
      q: 'How do I take a deposit for a repair?',
      steps: [
        'Enter the amount under “{repairFieldDepositAmount}” on the repair ticket. It is printed on the receipt with the rest.',
        'This records no money. At pickup, sell the repair at its full price and take the rest.',
      ],
    },
  },
];
