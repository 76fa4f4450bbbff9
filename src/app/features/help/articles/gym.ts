import type { HelpArticle } from '../help-article';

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
      'دخول رياضة لاعب entry سجل فات يدخل دخل باب اجا لاعبين الاعضاء card came enter door arrive attendance شغال كم يوم باقي صالح valid still active left days حصة باقيلو many remaining بطاقته ناسي كرت often come ten ساري كرتو كرتها without forgot اجت فاتت دخلت تمرين عالباب واقف تأكد بطاقتو دخولو ضيع يتمرن بصمة arrived entrance حضورو بصمتو اتأكد membership showed lost',
    ar: {
      q: 'كيف أسجّل حضور عضو في النادي؟',
      steps: [
        'افتح «{gymNavCheckIn}» واكتب اسم العضو أو هاتفه.',
        'اضغط Enter لأول نتيجة، أو «{gymCheckInButton}» بجانب الاسم.',
        'يظهر لك هل يدخل، وكم بقي من اشتراكه، وما عليه.',
        'عندما يخرج اضغط «{gymCheckOut}» في سطره.',
      ],
      tip: 'إن انتهى اشتراكه فاضغط «{gymRenew}» من النتيجة نفسها.',
    },
    en: {
      q: 'How do I check a gym member in?',
      steps: [
        'Open “{gymNavCheckIn}” and type the member’s name or phone.',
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
    keywords:
      'نادي مشترك شهري تجديد gym join سجل ضيف لاعب زبون اجا جديد عضو انضم membership register sign signed واحد رفيقو friend لاعبة جرب تجرب trial try اخوه اخوها دفعت اصل signup ينضم يشترك يسجل notebook تسجل members existing تشترك بتشترك منضم joining فتح newcomer يجرب شهر اشتراك دفع نص',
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
    keywords:
      'ايقاف مؤقت سفر مرض pause stop travel وقف وقفلو يوقف اوقف مسافر سافر مريض كسر عطلة شهر اسبوع لاعب week weeks ill sick injured holiday زيد ايام سكرنا عطلنا رجع يكمل days continue توقف حامل لاعبة عضوة pregnant انقص عيد مسكر مسكرين جيم closed ramadan ended early came شغل كم يوم اعطي broke leg injury مسافرة اسبوعين وقتو قبل يرجع جمد تجميد جمدلو عملية مصاب اجازة surgery vacation travelling hold paused جمدها توقيف موقف resume unfreeze',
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
      'باقات اسعار شهري سنوي غير عدل تغيير ارفع شهور شهر اشهر جلسة جلسات جديدة raise months sessions يوم واحد زيارة ضيف حطيت عرض بدنا الغي احذف day pass visitor visit single offer guest حصة تجرب عائلي عائلة family trial باكج زيارات عدد visits package stop بيع حصص card ten yoga يوغا كرت class classes كلاس يتمرن وحدة بس fee fees raising rise monthly ايام نسوان رجال session pack طلاب صيفي student summer نوع كوبل couple نزل يجرب',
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
    keywords:
      'جدد جددلو يجدد نجدد تجديد خلص خلصان خالص انتهى منتهي شهر تاني سنة يكمل كمل مدد تمديد لاعب renewal extend again ended ran month صالح still active يغير سنوي غير upgrade yearly continue يمدد ايام extra gift week خلصت مدتو من لسنوي over another monthly switch شهرو اسبوع اجا كمان كملو',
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
    keywords:
      'بطل اوقف انسحب ترك يترك ما عاد رجع رجعلو رجعو مصاريو فلوس استرداد لاعب stop quit leave membership end صاحب تنازل ينقل يعطي يعطيه رفيق غيرو transfer friend else غلط سجلت اخترت wrong plan chosen نقص انقص يلغي الغي يرجع مصرياتو مصريات عجبو نادي quits wants moves away leaves سافر بقي مصاريه quitting رجعلها يسترد ارتاح ندم بطلت leaving regret',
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
    keywords:
      'غلط بالغلط جددت جددتلو جددنا سجلتلو اخترت بدل شهر شهور سنة اشتراك صلح renewed instead mistake fix subscription start date حطيتلو بدال selected picked length',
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
      'يدخل مرفوض رفض احمر مجمد wont won him says denied refused red payed frozen يقبل رافض blocked ضوء بيرفض بيفتح صالح',
    ar: {
      q: 'دفع عضو ولا يُسمح له بالدخول. ما السبب؟',
      steps: [
        'افتح «{gymNavMembers}» واضغط اسمه: ترى حالة اشتراكه وتاريخيه.',
        'دفع دين قديم لا يمدّد الاشتراك. إن كان منتهياً فاضغط «{gymRenew}».',
        'إن كان مجمّداً فاضغط «{gymUnfreeze}». وإن لم يبدأ بعد فانتظر تاريخ بدايته.',
      ],
    },
    en: {
      q: 'A member has paid but is not let in. Why?',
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
      'قديش عليه باقي مدين دين ديون دفع يدفع كمل نص قسط مصاري مستحق مين المشتركين لاعب owes owing due unpaid rest balance hasn yet who ضل عليها كاتب دفعو نسجل اشتراك عطاني قديمة اصل part half only اجا اجت دفعة دفعلي مبلغ late paying ديونن المكسورين ضايل تحصيل outstanding remaining',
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
      'مين رح يخلص بيخلص هالاسبوع الشهر اشتراكو منتهي جوا داخل فات فاتو حضروا كم عدد expire expires expiring ends soon week inside many مشترك نادي ابعت رسالة رسايل ذكر تذكير ذكرهم members remind reminder message send دخل غاب غايب يجدد مجدد تاخر absent renewed شوف اعرف يجي بيجي اجا غايبين نايم حاضر عندي people often come مرة كل عضو أعضاء attendance list خالصة خلصان اشتراكن واتساب ينتهي خلصو موجودين بدن تجديد مخلصين ينتهو text whatsapp contact inactive',
    ar: {
      q: 'من انتهى اشتراكه أو قارب، ومن حضر اليوم؟',
      steps: [
        'افتح «{gymNavHome}». أعلى الصفحة عدد الأعضاء الفعّالين، ومن حضر اليوم، ومن في النادي الآن.',
        'تحت «{gymExpiringSoon}» و«{gymExpiredNotRenewed}» أسماء من حان تجديدهم.',
        'لزيارات عضو واحد افتح «{gymNavMembers}» واضغط اسمه.',
      ],
      tip: 'زر WhatsApp بجانب الاسم يجهّز رسالة تذكير.',
    },
    en: {
      q: 'Whose subscription is ending, and who came today?',
      steps: [
        'Open “{gymNavHome}”. The numbers of active members, of today’s visits and of those inside stand at the top.',
        '“{gymExpiringSoon}” and “{gymExpiredNotRenewed}” name those who should renew.',
        'For the visits of one member, open “{gymNavMembers}” and press the name.',
      ],
      tip: 'The WhatsApp button beside a name prepares a reminder.',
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
    keywords:
      'ساعات امتى وقت زحمة معجوق مزدحم عجقة فاضي اكتر busiest crowded peak hours full empty crowd quiet ذروة الضهر المسا rush',
    ar: {
      q: 'في أي ساعة يزدحم النادي؟',
      steps: [
        'افتح «{gymNavCheckIn}». تحت «{gymTodayCheckIns}» وقت كل زيارة اليوم.',
        'لا تُجمع الزيارات بالساعات في تقرير.',
      ],
    },
    en: {
      q: 'At what hour is the gym busy?',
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
    keywords:
      'غير تغيير رقم تلفون اسم عنوان معلومات مرتين مكرر احذف شيل امحي امسح مشترك لاعب غلط name address remove twice duplicate wrong صورة صورته photo picture number رقمو قائمة birthday birth date age تاريخ ولادة عمر تلفونو تغير تغيرت موبايلو اسمين نفس merge find عنوانو صورتو typo spelled spelling بياناتو كنيتو ولادتو دمج مكررة اسمها profile',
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
