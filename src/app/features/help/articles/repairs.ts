/*
 * Holds the help texts for a shop that repairs devices, following a ticket from intake through
 * status changes to hand-back, with side topics such as deposits, outside technicians, warranties
 * and used devices. The entries are static objects that don't refer to each other in code, yet
 * their advice has to agree: intake and deposit describe an amount that hand-back later subtracts
 * from what is collected. What ties them together is the `deviceRepair` feature, which each entry
 * carries, even where the route leads to sales or purchases. Arabic and English blocks run step
 * for step in parallel and share their brace keys.
 */
import type { HelpArticle } from '../help-article';

/**
 * The money rule must read the same in `repair-hand-back` and `repair-deposit`: a deposit is noted
 * on the ticket but records no money, and the sale is entered at full price. For a repair of 100
 * with 30 paid ahead, the receipt shows 70 due, the sale is entered as 100 and 70 is collected;
 * entering 70 would understate the sale. Category and `order` don't follow the file: most entries
 * are `selling`, where 28 and 29 fall between that list's 27 and 34, while `used-device` is
 * `purchases` at 62, after `consignment` at 61. Permissions likewise follow the page used, as with
 * `warranty-check` and `PAGE_TRANSACTIONS`.
 */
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
      'receive device add broken client write unlock estimate label تصليح للتصليح repairing done',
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
      'done see repair device client find uncollected state ready change lost receipt forgot month shelf fixed phones today remaining wrong name unfixable return who still serial phone hand technician each price refuse',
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
      'handback repair device pay spare charge deduct price change extra checking short new اجا come client take unfixable done ready refuse',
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
    keywords: 'deposit repair part before pay receive take where',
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
  {
    id: 'repair-outside',
    category: 'selling',
    order: 40,
    permission: 'PAGE_REPAIR',
    feature: 'deviceRepair',
    route: '/repair-tickets',
    keywords: 'outside technician send repair workshop ورشة done',
    ar: {
      q: 'أرسلت جهازاً إلى فني آخر. أين أسجّل ذلك؟',
      steps: [
        'افتح البطاقة في «{repairNavLabel}»، واكتب اسمه في «{repairFieldTechnician}».',
        'ما تدفعه له سجّله مصروفاً.',
      ],
    },
    en: {
      q: 'I sent a device to another technician. Where do I record it?',
      steps: [
        'Open the ticket under “{repairNavLabel}” and enter the name under “{repairFieldTechnician}”.',
        'Record what you pay them as an expense.',
      ],
    },
  },
  {
    id: 'warranty-check',
    category: 'selling',
    order: 40,
    permission: 'PAGE_TRANSACTIONS',
    feature: 'deviceRepair',
    route: '/transactions',
    keywords: 'warranty see device when بعدو لسا still covered',
    ar: {
      q: 'كيف أعرف إن كانت الكفالة ما زالت سارية؟',
      steps: [
        'لجهاز بعته: ابحث عن فاتورته في «{navSales}»، وانظر تاريخها وملاحظتها.',
        'لجهاز أصلحته: ابحث عن بطاقته في «{repairNavLabel}» بالهاتف أو الرقم التسلسلي.',
      ],
    },
    en: {
      q: 'How do I check whether a warranty is still valid?',
      steps: [
        'For a device you sold, find the sale under “{navSales}” and look at its date and note.',
        'For one you repaired, find its ticket under “{repairNavLabel}” by phone or serial number.',
      ],
    },
  },
  {
    id: 'used-device',
    category: 'purchases',
    order: 62,
    permission: 'PAGE_PURCHASES',
    feature: 'deviceRepair',
    route: '/purchases',
    highlight: 'new-purchase',
    keywords: 'secondHand buy exchange device client trade',
    ar: {
      q: 'كيف أشتري جهازاً مستعملاً من عميل، أو آخذه مقابل آخر؟',
      steps: [
        'افتح «{purchases}» واضغط «{newPurchase}». أضف صاحبه مورّداً، والجهاز مادةً بالسعر الذي اتفقتما عليه.',
        'إن أخذ جهازاً جديداً، فبعه له بسعره الكامل، وخذ منه الفرق.',
      ],
    },
    en: {
      q: 'How do I buy a used device from a customer, or take it in exchange for another?',
      steps: [
        'Open “{purchases}” and press “{newPurchase}”. Add its owner as a supplier, and the device as a product at the agreed price.',
        'If they take a new device, sell it at its full price and collect the difference.',
      ],
    },
  },
];
