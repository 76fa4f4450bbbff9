/*
 * Holds the help articles for running a gym: checking members in, selling, renewing, freezing and
 * cancelling subscriptions, collecting debts and seeing who came. Like the follow-up articles it
 * is plain data in Arabic and English, with label placeholders in braces. Each entry here carries
 * the same permission, 'PAGE_SUBSCRIPTIONS', and the same feature, 'subscriptions', so a new gym
 * article without them would not be tied to that part of the app. Some steps leave the gym pages:
 * refunds go through {navSales} and {returnItems}, so a change to the sales screen can make these
 * texts wrong too.
 */
import type { HelpArticle } from '../help-article';

/**
 * Array position is not the order: 'gym-debts' has order 78 but stands between entries with 36 and
 * 37, and its category is still 'selling'. Route and pages are separate values and need not agree:
 * 'gym-not-let-in' has the route '/gym/members' but lists '/gym/check-in' in pages. The 'gym-'
 * prefix keeps ids distinct from the follow-up list, which has its own 'busy-hours'. Step order
 * matters in 'gym-wrong-plan': cancel, return the sale, then renew with the right plan. By its own
 * tip, a new subscription starts after a running one ends, and cancelling affects only the present
 * one.
 */
export const gymArticles: readonly HelpArticle[] = [
  {
    id: 'gym-check-in',
    category: 'selling',
    order: 30,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/check-in',
    pages: ['/gym/check-in', '/gym'],
    keywords:
      'enter door card member lost forgot scan press without see sure phone find بتأكد write list came who today',
    ar: {
      q: 'كيف أسجّل حضور عضو في النادي؟',
      steps: [
        'افتح «{gymNavCheckIn}» واكتب اسم العضو أو هاتفه. لا يحتاج إلى بطاقة.',
        'اضغط Enter لأول نتيجة، أو «{gymCheckInButton}» بجانب الاسم.',
        'يظهر لك هل يدخل، وكم بقي من اشتراكه، وما عليه.',
        'عندما يخرج اضغط «{gymCheckOut}» في سطره.',
      ],
      tip: 'إن انتهى اشتراكه فاضغط «{gymRenew}» من النتيجة نفسها.',
    },
    en: {
      q: 'How do I check a gym member in?',
      steps: [
        'Open “{gymNavCheckIn}” and type the member’s name or phone. No card is needed.',
        'Press Enter for the first match, or “{gymCheckInButton}” beside the name.',
        'You see whether they may enter, what is left of the subscription and what they owe.',
        'When they leave, press “{gymCheckOut}” on their row.',
      ],
      tip: 'Has the subscription ended? Press “{gymRenew}” right there.',
    },
  },
  {
    id: 'gym-new-member',
    category: 'selling',
    order: 31,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    highlight: 'page-action',
    pages: ['/gym/members', '/gym'],
    keywords: 'add join member part subscription month year later excel again اجا اجت جاي',
    ar: {
      q: 'كيف أضيف عضواً جديداً وأسجّل اشتراكه؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط «{gymNewMember}».',
        'أدخل الاسم والهاتف، ثم اضغط «{gymSaveAndSubscribe}».',
        'اختر الباقة، وأدخل ما دفعه في «{gymPaidNow}».',
        'اضغط «{gymConfirmSubscribe}». يُسجَّل الباقي ديناً عليه.',
      ],
    },
    en: {
      q: 'How do I add a new member with a subscription?',
      steps: [
        'Open “{gymNavMembers}” and press “{gymNewMember}”.',
        'Enter the name and phone, then press “{gymSaveAndSubscribe}”.',
        'Choose the plan and enter what was paid in “{gymPaidNow}”.',
        'Press “{gymConfirmSubscribe}”. The rest becomes their debt.',
      ],
    },
  },
  {
    id: 'gym-freeze',
    category: 'selling',
    order: 32,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/members'],
    keywords: 'freeze travel sick subscription member week month pause return before continue يكمل',
    ar: {
      q: 'كيف أجمّد اشتراك عضو؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسم العضو.',
        'اضغط «{gymFreeze}» واكتب السبب. تتوقف الأيام حتى عودته.',
        'عند عودته اضغط «{gymUnfreeze}».',
      ],
    },
    en: {
      q: 'How do I freeze a member’s subscription?',
      steps: [
        'Open “{gymNavMembers}” and press the member’s name.',
        'Press “{gymFreeze}” and enter the reason. The days stop counting.',
        'When they come back, press “{gymUnfreeze}”.',
      ],
    },
  },
  {
    id: 'gym-plans',
    category: 'selling',
    order: 33,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/plans',
    highlight: 'page-action',
    pages: ['/gym/plans'],
    keywords:
      'plan add price offer session year day student one once visit change raise lower hour يوم واحد تجربة trial زيارة طلاب ticket member week enter sell today month train only',
    ar: {
      q: 'كيف أضيف باقة اشتراك أو أغيّر سعرها؟',
      steps: [
        'افتح «{gymNavPlans}» واضغط «{gymNewPlan}».',
        'ابدأ من باقة جاهزة، أو أدخل الاسم والسعر والمدة.',
        'حدّد عدد الزيارات وأيام التجميد إن أردت، ثم احفظ.',
        'لتغيير باقة أو سعرها اضغط اسمها في القائمة.',
      ],
      tip: 'لزيارة واحدة أضف باقة مدتها يوم. ويبقى السعر القديم لمن اشترك قبل تغييره.',
    },
    en: {
      q: 'How do I add a subscription plan or change its price?',
      steps: [
        'Open “{gymNavPlans}” and press “{gymNewPlan}”.',
        'Start from a ready plan, or enter the name, price and duration.',
        'Limit the visits and allow freezing if you like, then save.',
        'To change a plan or its price, press its name in the list.',
      ],
      tip: 'For a single visit, add a plan of one day. Whoever subscribed before a new price keeps the old one until they renew.',
    },
  },
  {
    id: 'gym-renew',
    category: 'selling',
    order: 34,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/members', '/gym'],
    keywords: 'renew member subscription again month part pay later remaining owe who',
    ar: {
      q: 'كيف أجدّد اشتراك عضو؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسم العضو، ثم «{gymRenew}».',
        'اختر الباقة، وأدخل ما دفعه في «{gymPaidNow}».',
        'اضغط «{gymConfirmSubscribe}». يُسجَّل الباقي ديناً عليه.',
      ],
      tip: 'إن كان اشتراكه ما زال فعّالاً، يبدأ الجديد بعد انتهائه.',
    },
    en: {
      q: 'How do I renew a member’s subscription?',
      steps: [
        'Open “{gymNavMembers}”, press the member’s name, then “{gymRenew}”.',
        'Choose the plan and enter what was paid in “{gymPaidNow}”.',
        'Press “{gymConfirmSubscribe}”. The rest becomes their debt.',
      ],
      tip: 'If the present subscription is still running, the new one starts when it ends.',
    },
  },
  {
    id: 'gym-cancel',
    category: 'selling',
    order: 35,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/members', '/gym'],
    keywords: 'cancel refund quit subscription member mind change ندم come day money',
    ar: {
      q: 'كيف ألغي اشتراك عضو وأعيد له ماله؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسم العضو.',
        'اضغط «{gymCancelSubscription}» واكتب السبب.',
        'لإعادة المال افتح «{navSales}»، واضغط «{moreActions}» في سطر اشتراكه، ثم «{returnItems}».',
      ],
      tip: 'إن كان سيعود بعد مدة، فالتجميد أنسب له.',
    },
    en: {
      q: 'How do I cancel a member’s subscription and give the money back?',
      steps: [
        'Open “{gymNavMembers}” and press the member’s name.',
        'Press “{gymCancelSubscription}” and enter the reason.',
        'To give money back, open “{navSales}”, press “{moreActions}” on the row of the subscription, then “{returnItems}”.',
      ],
      tip: 'If they will come back after a while, freezing suits them better.',
    },
  },
  {
    id: 'gym-wrong-plan',
    category: 'selling',
    order: 35,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/members'],
    keywords: 'wrong plan subscription instead member month year renew',
    ar: {
      q: 'سجّلت لعضو باقة غير التي يريدها. كيف أصحّحها؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسم العضو، ثم «{gymCancelSubscription}».',
        'افتح «{navSales}»، واضغط «{moreActions}» في سطر اشتراكه، ثم «{returnItems}».',
        'عد إلى العضو، واضغط «{gymRenew}»، واختر الباقة الصحيحة.',
      ],
      tip: 'إن كان اشتراكه السابق ما زال فعّالاً، فانتظر حتى تبدأ الباقة الخاطئة: الإلغاء يخص الاشتراك الحالي.',
    },
    en: {
      q: 'I sold a member the wrong plan. How do I correct it?',
      steps: [
        'Open “{gymNavMembers}”, press the member’s name, then “{gymCancelSubscription}”.',
        'Open “{navSales}”, press “{moreActions}” on the row of the subscription, then “{returnItems}”.',
        'Go back to the member, press “{gymRenew}” and choose the right plan.',
      ],
      tip: 'If an earlier subscription is still running, wait until the wrong one begins: only the present one is cancelled.',
    },
  },
  {
    id: 'gym-not-let-in',
    category: 'selling',
    order: 36,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/check-in'],
    keywords:
      'door enter pay outage member unable يفتح مرفوض rejected refused expired still valid subscription',
    ar: {
      q: 'دفع عضو ولا يُسمح له بالدخول. ما السبب؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسمه: ترى حالة اشتراكه وتاريخيه.',
        'دفع دين قديم لا يمدّد الاشتراك. إن كان منتهياً فاضغط «{gymRenew}».',
        'إن كان مجمّداً فاضغط «{gymUnfreeze}». وإن لم يبدأ بعد فانتظر تاريخ بدايته.',
      ],
    },
    en: {
      q: 'A member has paid and cannot get in. Why?',
      steps: [
        'Open “{gymNavMembers}” and press the name: you see the state and the dates of the subscription.',
        'Paying an old debt extends nothing. If the subscription has expired, press “{gymRenew}”.',
        'If it is frozen, press “{gymUnfreeze}”. If it has not started yet, wait for its first day.',
      ],
    },
  },
  {
    id: 'gym-debts',
    category: 'selling',
    order: 78,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/members', '/gym'],
    keywords:
      'owe remaining unpaid member part see who pay subscription message remind already later late earlier credit come year money month متأخر monthly',
    ar: {
      q: 'كيف أعرف ما بقي على الأعضاء، وأقبضه؟',
      steps: [
        'افتح «{gymNavMembers}» واختر «{gymFilter_DEBT}».',
        'اضغط اسم العضو. أعلى الصفحة ما زال عليه.',
        'اضغط «{gymPayDebt}»، وأدخل ما دفعه، ثم «{recordPayment}».',
      ],
    },
    en: {
      q: 'How do I see what members still owe, and take the money?',
      steps: [
        'Open “{gymNavMembers}” and choose “{gymFilter_DEBT}”.',
        'Press the member’s name. What they still owe stands at the top.',
        'Press “{gymPayDebt}”, enter what was paid, then “{recordPayment}”.',
      ],
    },
  },
  {
    id: 'gym-today',
    category: 'selling',
    order: 37,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym',
    pages: ['/gym'],
    keywords:
      'today count member who list active كم month year earlier اجا حضر came enter gym عاد door card train يتمرن',
    ar: {
      q: 'من حضر اليوم، وكم عضواً عندنا؟',
      steps: [
        'افتح «{gymNavHome}». أعلى الصفحة عدد الأعضاء الفعّالين، ومن حضر اليوم، ومن في النادي الآن.',
        'أسماء من حضروا اليوم في «{gymNavCheckIn}». وكل الأعضاء في «{gymNavMembers}».',
      ],
      tip: 'لا يُجمع حضور الأسبوع، ولا توجد قائمة بمن غاب. زيارات كل عضو في صفحته.',
    },
    en: {
      q: 'Who came today, and how many members do we have?',
      steps: [
        'Open “{gymNavHome}”. The numbers of active members, of today’s visits and of those inside stand at the top.',
        'Those who came today are named under “{gymNavCheckIn}”, and all members under “{gymNavMembers}”.',
      ],
      tip: 'Visits are not added up for a week, and no list names who stays away. Each member’s page shows their visits.',
    },
  },
  {
    id: 'gym-expiring',
    category: 'selling',
    order: 37,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym',
    pages: ['/gym'],
    keywords: 'expire soon subscription who member list remind week month message unpaid pay phone',
    ar: {
      q: 'من انتهى اشتراكه أو قارب على الانتهاء؟',
      steps: [
        'افتح «{gymNavHome}». الأسماء تحت «{gymExpiringSoon}» و«{gymExpiredNotRenewed}».',
        'زر WhatsApp بجانب الاسم يجهّز رسالة تذكير. لا تُرسل رسالة إلى الجميع معاً.',
      ],
    },
    en: {
      q: 'Whose subscription is ending or has expired?',
      steps: [
        'Open “{gymNavHome}”. The names stand under “{gymExpiringSoon}” and “{gymExpiredNotRenewed}”.',
        'The WhatsApp button beside a name prepares a reminder. No message goes to all of them together.',
      ],
    },
  },
  {
    id: 'gym-member-visits',
    category: 'selling',
    order: 37,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/members'],
    keywords:
      'remaining day session member how often ended lastTime see card enter خلص when subscription expire لايمت still valid active',
    ar: {
      q: 'كم يوماً أو زيارة بقي لعضو، وكم مرة حضر؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسم العضو.',
        'أعلى الصفحة ما بقي من اشتراكه، وتحته «{gymCheckInsThisMonth}» و«{gymRecentVisits}».',
      ],
    },
    en: {
      q: 'How many days or visits does a member have left, and how often did they come?',
      steps: [
        'Open “{gymNavMembers}” and press the member’s name.',
        'What is left of the subscription stands at the top, with “{gymCheckInsThisMonth}” and “{gymRecentVisits}” below.',
      ],
    },
  },
  {
    id: 'gym-busy-hours',
    category: 'selling',
    order: 37,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/check-in',
    pages: ['/gym/check-in'],
    keywords: 'busy time day morning night quiet slow dead empty week month',
    ar: {
      q: 'في أي ساعة يكون الازدحام؟',
      steps: [
        'افتح «{gymNavCheckIn}». تحت «{gymTodayCheckIns}» وقت كل زيارة اليوم.',
        'لا تُجمع الزيارات بالساعات في تقرير.',
      ],
    },
    en: {
      q: 'What are the busiest hours?',
      steps: [
        'Open “{gymNavCheckIn}”. “{gymTodayCheckIns}” shows the time of each visit today.',
        'No report adds the visits up by the hour.',
      ],
    },
  },
  {
    id: 'gym-member-details',
    category: 'selling',
    order: 38,
    permission: 'PAGE_SUBSCRIPTIONS',
    feature: 'subscriptions',
    route: '/gym/members',
    pages: ['/gym/members', '/gym'],
    keywords: 'change name phone member delete wrong twice picture correct client write find',
    ar: {
      q: 'كيف أعدّل بيانات عضو أو أحذفه؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسم العضو.',
        'اضغط «{gymEdit}» عند «{gymPersonalInfo}»، وصحّح بياناته، ثم احفظ.',
        'لا يُحذف عضو، لأن فواتيره تبقى باسمه. ألغِ اشتراكه فقط.',
      ],
    },
    en: {
      q: 'How do I change or delete a member?',
      steps: [
        'Open “{gymNavMembers}” and press the member’s name.',
        'Press “{gymEdit}” beside “{gymPersonalInfo}”, correct the details and save.',
        'A member cannot be deleted, as the sales stay in their name. Just cancel the subscription.',
      ],
    },
  },
];
