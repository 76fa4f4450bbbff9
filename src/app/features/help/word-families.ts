/**
 * What people say for one and the same thing, in dialect and in English. An article that has the name of a
 * family among its keywords is found by each of its words.
 */
export const WORD_FAMILIES: Readonly<Partial<Record<string, string>>> = {
  client:
    'زبون زبونة زباين الزباين عميل customer client customers clients ابو ام جارنا جارتنا جاري neighbour neighbor abu زبونتي',
  member:
    'عضو عضوة اعضاء الاعضاء مشترك مشتركة مشتركين لاعب لاعبة لاعبين member members متدرب memebers membrs memeber مشتركه لعيبة المشترك المشتركة العضو',
  subscription:
    'اشتراك اشتراكو اشتراكها اشتراكه اشتراكن اشتراكات الاشتراك subscription subscriptions membership memberships باقتو عضوية',
  plan: 'باقة باقات باكج plan plans package packages',
  gym: 'نادي النادي جيم gym',
  join: 'ينضم يشترك تشترك انضم يسجل join joining signup sign register registered تسجل منضم',
  renew:
    'جدد جددلو جددو يجدد تجدد نجدد تجديد يمدد مدد تمديد يكمل كمل renew renewal renews extend continue كملو يجددو',
  expire:
    'خلص خلصت خلصان خالص انتهى منتهي ينتهي يخلص بيخلص تخلص تنتهي خلصو expire expires expired expiring ends ending ended end over runs انتهت خالصة خلصن منتهية بيخلصو ينتهو منتهيين خلصانين ran out',
  soon: 'قرب قربت قريبا قريب يقرب soon about close شارف اوشك',
  freeze:
    'وقف يوقف توقف وقفلو اوقف تجميد جمد يجمد جمدلو freeze pause hold stop paused frozen مجمد stopped',
  travel:
    'مسافر مسافرة سافر يسافر سفر السفر travel travelling away holiday vacation اجازة عطلة trip',
  sick: 'مريض مريضة مرض مصاب انصاب انكسرت كسر رجلو ايدو عملية حامل ill sick injured injury broke broken leg arm surgery pregnant',
  quit: 'بطل بطلت انسحب ترك يترك تركت يبطل quit quits leave leaves left gone عاد بقى resigned فصلت fired شلت',
  refund:
    'يرجع رجعلو رجعلها رجعو مصاريه مصاريو مصرياتو مصاريها مصرياته يسترد استرداد refund back money return فلوسو returned',
  enter:
    'فات يفوت دخول دخل يدخل فاتت enter entry entered came come in arrive arrived حضور حضورو attendance اجا اجت يجي visit visits زيارة زيارات arrival',
  door: 'باب الباب عالباب door gate entrance',
  card: 'بطاقة بطاقتو كرت كرتو بطاقتها card cards',
  lost: 'ضيع ضاع ضاعت ضيعت ضايع lost lose missing ضايعة فقد',
  forgot: 'نسي نسيت ناسي نسينا ناسيه نسيان forgot forgotten forget',
  session: 'حصة حصص جلسة جلسات session sessions class classes تمرين تدريب',
  trainer: 'مدرب المدرب مدربة مدربين كوتش كابتن الكابتن trainer coach trainers',
  remaining: 'باقي بقي بقيان ضل ضايل باقيلو بقيت باقية ضلت remaining left still rest remain',
  day: 'يوم ايام يومين day days',
  week: 'اسبوع اسبوعين هالاسبوع الاسبوع week weeks weekly اسبوعي',
  month: 'شهر شهرين شهور اشهر هالشهر الشهر شهرو شهري month months monthly شهرية',
  year: 'سنة السنة سنوي هالسنة year yearly annual سنين',
  today: 'اليوم هلق today now هلا tonight النهاردة هاليوم',
  yesterday: 'مبارح امبارح yesterday yesterdays',
  earlier:
    'ماضي الماضي الماضية سابق سابقة قديم قديمة earlier last old previous past قبل before ago زمان',
  time: 'وقت امتى ايمت ساعة الساعة ساعات time hour hours متى',
  busy: 'زحمة عجقة معجوق مزدحم ذروة الذروة busy busiest crowded peak rush full الازدحام العجقة الزحمة',
  morning: 'صبح الصبح morning',
  night: 'ليل بالليل الليل نص midnight night مسا المسا evening late',
  list: 'قائمة قايمة لائحة اسماء اسامي list names',
  count: 'كم عدد many count number total مجموع',
  howMuch: 'قديش كم much ايش',
  owe: 'عليه عليها علي عليهن عليهم دين ديون دينو ديونو الدين مديون مديونين owe owes owed owing debt debts يتدين debtor مدينين',
  later: 'بعدين لبعدين later next يدفع اخر',
  credit:
    'دفتر الدفتر عالدفتر عالحساب حساب حسابو تقسيط اقساط قسط يقسط credit account tab installments instalments دين دينة الدين',
  pay: 'دفع يدفع تدفع يدفعو دفعت دفعلي دافع دفعو ادفع ادفعلو سدد يسدد وفى يوفي pay paid pays paying payed payment settle settled بيدفع دفعة يحاسب بيحاسب حاسبو حاسب قبضت قبض قبضنا',
  part: 'نص نصها قسم جزء نصو half part partial دفعتين نصن نصهن',
  limit: 'سقف حد الحد اقصى ادنى مسموح limit maximum max minimum',
  who: 'مين who whose whom which',
  most: 'اكتر اكثر احسن الاكثر اكبر افضل اعلى most best top biggest largest highest اول',
  least: 'اقل اسوأ least worst less slow slowest',
  sell: 'بيع بعت بعنا باع ينباع تنباع مبيع مبيعات انباع ابيع sell sold selling sale sales sells بعتو',
  moving: 'راكد راكدة راكدين واقف واقفة تتحرك كاسد moving dead sitting slow ages',
  profit:
    'ربح ربحت ربحنا مربح ارباح بيربح يربحني تربح ربحان خسران خسارة profit earn earned earning income margin making losing مدخول دخل net صافي',
  revenue: 'غلة الغلة ايراد ايرادات دخلنا takings turnover revenue income قبضنا',
  report: 'تقرير تقارير report reports احصائيات statistics figures numbers ارقام',
  compare: 'قارن مقارنة اقارن الفرق compare comparison vs versus than difference احسن better',
  expense: 'مصروف مصاريف صرفنا صرفت expense expenses spend spent costs صرف',
  bill: 'كهربا الكهربا مي المي ماي مازوت غاز مولدة المولدة امبير امبيرات اجار ايجار الايجار انترنت ضريبة غرامة بلدية rent electricity water bill fuel tax generator petrol gas utilities fee internet fine',
  wage: 'راتب رواتب معاش معاشات راتبو معاشو يوميتو اجرتو salary salaries wage wages معاشها راتبها رواتبهن',
  advance: 'سلفة سلف سلفتو advance loan',
  repeat:
    'يتكرر متكرر ثابت تلقائي لحالو لحالا لحالها automatic automatically repeat itself every recurring يتسجل',
  equipment:
    'جهاز اجهزة معدات اثاث براد مكيف كرسي ماكينة equipment machine furniture fridge treadmill اوزان dumbbells weights dumbbell مشي ركض',
  fixed: 'صلحنا زبط صيانة تصليح خربان repaired fixed repair maintenance',
  worker:
    'عامل عاملة عاملات عمال شغيل شغيلة شباب صانع الصانع حلاق حلاقين بنت بنات worker workers barber barbers staff stylist girl hairdresser guys صنايعي ستايلست مزين heads',
  employee:
    'موظف موظفة موظفين كاشير كرسون كرسونة نادل جرسون الجرسون بياع صبي employee employees cashier waiter waitress staff receptionist cashiers waiters الصبي شب الشب الصبية صبية بنت البنت worker workers',
  commission:
    'نسبة نسبتو نسبتها عمولة عمولتو عمولات بالمية بالميه commission percentage percent cut share حصة حصتو نسبتي',
  partner: 'شريك شريكي شركا شركاء partner partners رفيقي نتقاسم',
  name: 'اسم اسمو اسمها باسم باسمو باسمه name names called اسمين',
  phone:
    'موبايل موبايلو تلفون تلفونو هاتف جوال رقم رقمو phone mobile number telephone cell تلفوني موبايلي',
  change:
    'غير غيرو غيرت تغيير يغير تغير بدل عدل عدلو تعديل change changed edit update different modify غيروا غيرنا يغيروا',
  correct: 'صلح صحح صلحها اصحح fix correct repair mistake adjust',
  wrong:
    'غلط بالغلط غلطت خطأ غلطان wrong mistake accident accidentally error incorrect wrongly غلطانة غلطنا خطا',
  instead: 'بدل بدال مكان غير تاني تانية instead another other different',
  twice: 'مرتين مكرر مكررة تكرر دوبل نفس twice double duplicate same two',
  delete:
    'احذف امحي امسح شيل شيلو شيلها الغي حذف delete remove erase take off حذفت حذفنا يحذف شلت نشيل شيلن مسحت محيت deleted deleting removed removing',
  cancel:
    'الغي يلغي لغى لغيت لغو الغاء ملغى cancel cancelled void undo canceled لغيها ملغية كنسل كنسلو كنسلت لغينا الغيت الغيها الغيه يلغو cancelling',
  restore: 'رجعها استرجع استعيد استعادة يرجع restore get recover undo bring back',
  return: 'رجع رجعت رجعلي رجعو يرجع ترجع ارجاع مرتجع return returned returns refund brought back',
  exchange: 'يبدل بدلو تبديل يبدلها ابدل exchange swap replace',
  broken:
    'خربان خربانة عاطل عاطلة مكسور طلع faulty broken defective working مضروب خرب damaged مضروبين خربانين مكسورين مكسورة معطل معطلة dead',
  spoiled:
    'خرب خربت عفن معفن عفنت فاسد فسد منتهي انكب كب كبينا كبيتو رمينا حمض spoiled rotten mouldy moldy expired threw throw bad thrown rats wet waste wasted خربانين خربانة خربان عفنة فاسدة منتهية rotted spilled spill leaked دلق',
  breakage: 'انكسر انكسرت انكسرو وقع وقعت كسر كسرنا تكسر broke fell dropped smashed',
  food: 'حليب لبن جبنة سكر رز زيت خبز بيض خضرة بندورة لحمة شاي milk cheese sugar rice oil bread eggs yogurt vegetables meat tuna tomatoes olives خضرا خضار فواكه',
  drink:
    'قهوة شاي عصير مشروب مشاريب كاسة فنجان لاتيه كابتشينو اركيلة كولا coffee tea juice drink drinks latte cup hookah cappuccino espresso كابوتشينو الكابتشينو قهوتين بن coffees',
  dish: 'صحن وجبة سندويش سندويشة كيك اكل كنافة فطور dish meal sandwich cake food burger dessert cheesecake croissant pizza',
  item: 'غرض غراض مادة مواد بضاعة صنف اصناف شي item product products items goods thing things stuff منتج',
  menu: 'منيو المنيو قائمة القائمة menu عالمنيو',
  add: 'ضيف زيد حط سجل اضافة جديد جديدة add new create register put',
  write: 'اكتب بكتب كتب سجل ملاحظة اكتبها write note comment record written',
  price: 'سعر اسعار سعرو حق حقو حقها price prices priced cost بكم',
  raise:
    'ارفع رفع رفعت غلي غليت اغلى زاد زادت ارتفع raise increase up higher more expensive went طلع طالع زود',
  lower: 'نزل نزلت رخص ارخص رخصت ينزل lower cheaper reduce down less drop',
  all: 'كل كلها كلن كلا كلو جميع دفعة all every everything many whole together',
  special: 'خاص خاصة special particular مميز',
  wholesale: 'جملة الجملة بالجملة مفرق تجار مطعم محلات wholesale retail restaurant reseller shops',
  discount:
    'خصم خصومات حسم اخصم يخصم تنزيل تنزيلات راعي discount discounts off percent reduce خصملو اخصملو نزلو',
  free: 'ببلاش بلاش مجاني مجانا ضيافة هدية عزمت free gift hospitality complimentary house ضيف عحساب',
  offer: 'عرض عروض كومبو بكج offer combo deal bundle promotion package',
  both: 'سوا معا اتنين صنفين مادتين غرضين together both two with',
  loyalty: 'عاشر عاشرة العاشرة نقاط ولاء كرت loyalty points stamp tenth 10th reward rewards fifth',
  size: 'حجم قياس كبير صغير كبيرة صغيرة وسط size sizes large small big medium حجمين',
  extra: 'زيادة اضافي اضافات اكسترا دبل extra extras double topping toppings additional',
  without: 'بدون بلا without no less',
  table: 'طاولة طاولات طاولتين الطاولة table tables طاوله tabel tabels طاولتن طاولتهم عطاولة',
  guest: 'ضيف ضيوف الضيوف guest guests friends people party اشخاص ناس',
  move: 'انقل نقل ينقل نقلو ينقلو انتقل انتقلو ينتقلو غيرو move moved moves switch transfer change sit قامو قعدو يقعدو',
  merge: 'ضم جمع دمج اجمع يجمعو سوا merge join combine together',
  split:
    'قسم يقسمو يقسموا اقسم تقسيم لحالو حالو split separate separately divide each own share شخص بيناتهن يتقاسمو منقسم نقسم بيناتهم تقسم',
  open: 'افتح بفتح فتح يفتح open opened start',
  close: 'سكر يسكر اسكر سكرت اقفل اغلق اغلاق يقفل close closed closing end lock سكرنا',
  unoccupied: 'فاضي فاضية فارغة free empty available مشغولة occupied',
  unpaid: 'دفعت لسا unpaid open paid yet pending مفتوحة حاسبت',
  kitchen: 'مطبخ المطبخ عالمطبخ شيف الشيف طباخ بار kitchen chef cook barista bar kichen kitchn',
  send: 'ابعت بعتت ابعتلو انبعتت وصل وصلو يوصل يبعت send sent sending arrive reach resend get انبعت تبعت ابعتو يوصلو وصلن',
  order: 'طلب الطلب طلبات طلبية طلبو يطلب order orders ordered ordering',
  printer: 'طابعة الطابعة طابعات printer printers',
  print: 'اطبع طباعة تطبع بتطبع طبعت يطبع print prints printing printed',
  again: 'كمان تاني تانية مرة جديد again another copy reprint نسخة second',
  receipt:
    'الوصل ايصال فاتورة الفاتورة ورقة receipt receipts slip bill invoice reciept paper recipt recept',
  paper: 'ورق ورقة رول paper roll jam',
  logo: 'شعار لوغو logo صورة',
  picture: 'صورة صور photo photos picture pictures image',
  takeaway: 'سفري سفرية ياخد معو تيك اواي takeaway takeout go away take',
  delivery: 'توصيل توصيلة عالبيت delivery deliver home طلبية',
  reserve:
    'حجز احجز يحجز حجزو حاجزين حجوزات محجوزة reserve reservation book booked booking reserved',
  appointment:
    'موعد مواعيد عموعدو عموعده دور الدور دورو احجز حجز appointment appointments booking book slot schedule queue calendar booked معطل يداوم',
  lateComer: 'تاخر اجا يجي show came late never missed',
  walkedOut: 'راحو طلعو فلو هربو مشيو left ran walked leaving',
  mind: 'رايو رايهن بطلت changed mind',
  tip: 'بخشيش بقشيش اكرامية تيب حلوان tip tips gratuity extra',
  serviceFee: 'رسم رسوم خدمة ضريبة service charge fee tax vat',
  ingredient: 'بن البن حليب مكونات وصفة مقادير beans ingredient ingredients recipe grams سكر',
  deduct: 'ينقص تنقص بينقص بتنقص نقص تنزل ينزل ينسحب ينقصو deduct deducted goes down decrease',
  use: 'استعمل استعملنا استهلاك استهلكنا صرفنا راح منستعمل use used consumption consumed usage went',
  cost: 'كلفة تكلفة يكلف بيكلفني بتكلفني بتكلف كلف cost costs بيكلف تكلفني يكلفني',
  soldOut: 'خلص خلصت مافي نفد ran out sold finished finish',
  hide: 'خبي اخفي خفي يشوف يشوفو يظهر hide hidden unavailable show see',
  season: 'شتي الشتي صيف winter summer season seasonal مؤقت today',
  stock: 'مخزون مستودع المستودع مخزن كمية ستوك stock inventory store warehouse quantity',
  available: 'موجود موجودة متوفر عنا عندي منها have available any there',
  low: 'ناقص ناقصة ناقصنا نواقص قليل قلت low short',
  warn: 'نبهني تنبيه خبرني ذكرني تنبيهات alert alerts warn warning notify notification bell',
  buy: 'اشتري اشتريت اشترينا جبت جبنا شرا شراء الشرا اشترى buy bought buying purchase order شاري نشتري مشتراة',
  supplier:
    'تاجر التاجر مورد المورد شركة موزع مندوب تجار supplier suppliers wholesaler distributor dealer company vendor بياع salesman التجار الموزع المندوب الموردين seller',
  goodsCame:
    'وصلت اجت وصل اجا استلمت arrived came delivered delivery received shipment شحنة جاب دخلت',
  expiry:
    'صلاحية صلاحيتها صلاحيتا مدة مدتها تاريخ تاريخا expiry expiration date best شهر expire expires expiring expired تنتهي بتنتهي منتهية صلاحيتن مدتن',
  stocktaking: 'جرد الجرد نجرد عد نعد عدينا اعد stocktake count counted counting inventory',
  where: 'وين راحت راح راحو where gone went',
  history: 'حركة حركات تاريخ سجل history movements movement track ledger',
  shelf: 'رف رفوف الرف الرفوف عالرف عالرفوف للرفوف shelf shelves',
  label: 'لصاقة لصاقات لزقة لزقات لزيقات ملصق ستيكر ورق label labels sticker stickers tag tags',
  barcode: 'باركود الباركود كود barcode barcodes code scan',
  scanner: 'سكانر السكانر قارئ القارئ ليزر scanner laser reader gun',
  read: 'يقرا ينقرا ياخد يمسك بيقرا read reads recognise recognised scan working works يزمر يصفر beeps معروف',
  scan: 'ضربت اضرب مسحت ضرب scan scanned beeped rang rung',
  line: 'غرض الغرض سطر صنف وحدة item line one items',
  box: 'كرتونة كرتون علبة باكيت كروز ربطة طبق دزينة شوال box carton pack packet case dozen bag',
  piece: 'حبة حبات قطعة بالحبة بالقطعة قنينة piece pieces single unit bottle can one each',
  weigh:
    'كيلو بالكيلو غرام بالغرام وقية بالوقية وزن ربع نص بالوزن weigh weight kilo gram grams pound half quarter',
  scale: 'ميزان الميزان scale',
  amount: 'بالف بخمسين بعشرة الاف الف خمسين بدولار worth amount money dollars value خمسة',
  wait: 'انتظار يجيب جزدان محفظة محفظتو راجع ينطر استنى wait wallet purse next forgot come behind راجعة',
  next: 'وراه وراها غيرو التاني next behind other another دور الدور serve',
  park: 'علق تعليق وقف خلي جنب hold save park later aside keep',
  power: 'كهربا الكهربا طفى انطفى انطفت قطعت power electricity shut off turned crash',
  internet:
    'نت النت انترنت راوتر واي فاي شبكة internet wifi network router connection online offline',
  outage: 'مقطوع انقطع قطع مقطوعة فصل فاصل ضعيف down cut off lost no dead',
  drawer: 'درج الدرج صندوق الصندوق كاش drawer till cash register',
  short: 'ناقص نقص ينقص عجز فرق زيادة زايد short missing difference less over match balance',
  shift: 'وردية ورديات ورديتي شيفت دوام دوامي الدوام shift shifts day work shfit shft',
  handover: 'سلم يسلم تسليم بعدي لرفيقي زميلي hand over colleague takes next handover',
  start: 'ابدا بلش ابلش بداية start begin starting opening beginning صبح first',
  home: 'بيت البيت للبيت عالبيت لبيتي عيلة ولاد home house family kids wife',
  myself: 'الي لالي شخصي لحالي myself personal own me private owner boss',
  take: 'اخدت اخد اخدنا سحبت طلعت ياخد took take taken withdraw grabbed',
  putIn: 'حطيت حطينا جيبي put own pocket',
  driver: 'شوفير تاكسي توصيل اجرة driver taxi cleaning cleaner',
  dollar: 'دولار الدولار دولارات بالدولار dollar dollars usd',
  pound: 'ليرة سوري بالسوري سورية الليرة lira syrian pounds syp',
  changeDue: 'باقي الباقي رجعلو برجعلو change rest give',
  rate: 'صرف الصرف تصريف rate exchange',
  convert: 'صرفت صرفنا بدلت حولت exchange exchanged convert changed exchanging صراف',
  coins: 'فراطة فكة كسور صرافة فراطه coins change small خمسمية',
  round: 'قرب اقرب لف تقريب round rounding',
  bankCard: 'بطاقة بالبطاقة فيزا كرت بنك حوالة تحويل شام card visa transfer bank electronic online',
  saleRecord: 'فاتورة فواتير invoice sale receipt bill',
  find: 'دور لاقي بلاقي الاقي ابحث بحث find search look locate',
  lastTime: 'المرة الماضية اخر last time previous before',
  had: 'عملت عملتلو شاف اخد اشترى did had bought done',
  see: 'شوف بشوف اعرف بعرف see know view look check show chek اشوف نشوف',
  done: 'خلص خلصت جاهز صار done ready finished complete',
  device:
    'جهاز الجهاز جهازو موبايل لابتوب تابلت ايفون سامسونغ شاشة device phone laptop tablet iphone samsung screen',
  repair: 'تصليح التصليح صيانة الصيانة يتصلح يصلح صلح fix repair repairs fixing fixed repaired',
  receive: 'استلمت استلام جاب جابلي اجاني استلم تركت brought left receive take intake came',
  handback: 'سلم ياخد اخد يستلم ياخدو collect pick picked pickup deliver hand',
  unfixable: 'يتصلح بيتصلح انصلح امل ما cannot cant unrepairable unfixable not',
  uncollected: 'حدا اخدها ناسي زمان never uncollected came picked abandoned forgotten',
  spare: 'قطعة قطع شاشة بطارية ركبت حطينا part parts screen battery spare used',
  technician: 'فني الفني مصلح technician repairman technicians man',
  outside: 'برا غيري تاني outside external other another',
  warranty: 'كفالة الكفالة كفالتو مكفول ضمان warranty guarantee كفالته مكفولة',
  serial: 'ايمي الايمي سيريال imei serial',
  unlock: 'قفل القفل نمط رمز باسورد unlock lock pattern passcode code password pin',
  estimate: 'يكلف بيكلف تقريبي تقديري قبل estimate before quote',
  secondHand: 'مستعمل مستعملة قديم القديم used second secondhand old trade',
  deposit: 'عربون رعبون مقدم مقدما deposit advance upfront front',
  bride: 'عروس عريس عرس bride groom wedding',
  haircut:
    'قصة قص شعر دقن حلاقة حلق haircut hair beard cut shave haircuts قصات حلاقات cuts trim trims راس روس قصيت قصيتلو صبغ صبغت صبغتلها حلقت حلقتلو',
  service: 'خدمة خدمات صبغة مكياج مناكير سيشوار service services dye manicure massage treatment',
  supplies: 'شفرات شامبو صبغة جل مناديل اكياس منظفات supplies shampoo razor gel dye blades bags',
  notForSale: 'للشغل مو للبيع work',
  gymGoods: 'بروتين مكملات مي عصير protein water supplement shake towel bar drink',
  branch: 'فرع فروع التاني تاني محل branch branches shop store second other',
  remote: 'بعيد برا مسافر away remotely outside travelling abroad',
  computer: 'كمبيوتر لابتوب الكمبيوتر حاسوب computer laptop pc pcs',
  second: 'تاني تانية ثاني ثانية second another two جهازين',
  connect: 'وصل ربط اربط يشبك connect link pair',
  tablet: 'تابلت موبايل tablet phone',
  data: 'معلومات المعلومات بيانات البيانات data information everything',
  save: 'احفظ نسخة انسخ خايف save copy backup safe scared',
  newComputer: 'انقل فرمتنا جديد move new moved transfer',
  excel: 'اكسل الاكسل ملف excel exel spreadsheet file sheet',
  export: 'صدر تصدير طلع نزل export download send',
  accountant: 'محاسب المحاسب accountant',
  import: 'استورد دخل import upload',
  user: 'يوزر حساب دخول user login account username access',
  password: 'كلمة السر باسورد باسوورد سري password pin code passcode',
  forbid:
    'امنع يمنع منع اسمح صلاحية صلاحيات ممنوع forbid stop prevent allow block permission permissions should let',
  seeProfit: 'يشوف تشوف يشوفو see',
  letters: 'خط الخط حروف كتابة الكتابة letters text font',
  tiny: 'صغير صغار زغير كبر كبير نضارات small tiny big bigger enlarge larger glasses zoom',
  language: 'عربي انكليزي انكليزية لغة english arabic language',
  logout: 'اطلع خروج log logout sign out exit',
  shopInfo: 'محل المحل صالون كافيه عنوان shop store salon address name',
  message: 'رسالة رسايل واتساب واتس الواتس sms message messages whatsapp text',
  remind: 'ذكر ذكرهم تذكير remind reminder',
  quote: 'تسعيرة عرض شركة مدرسة quote quotation offer company',
  button: 'زر كبسة صفحة شاشة button page screen',
  charge: 'charge charged charging rang ring حاسبت حاسبتو حسبت انحسب انحسبت حسبتلو محسوب',
  dayOff: 'معطل يداوم اجازة مسكر مسكرين working off closed holiday غايب',
  company: 'شركة مدرسة مطعم رسمي company school official restaurant',
  percent: 'بالمية بالميه بالمئة percent percentage نسبة عشرة',
  give: 'عطيت اعطيت عطيتو اعطي يعطي give gave given giving',
  weekday:
    'الجمعة السبت الاحد الاتنين التلاتا الاربعا الخميس friday saturday sunday monday tuesday wednesday thursday weekend',
  money: 'مصاري مصاريه فلوس قرش قروش مصرياتي money cash',
  toppings: 'بصل سكر ثوم كاتشب sugar onions onion ice تلج',
};

/**
 * Each of these nine is glued unchanged to the end of a word by withEndings, so «نقل» gives
 * «نقلو», «نقلت», «نقلنا», «نقلها», «نقللو», «نقلن», «نقله», «نقلهن» and «نقلا». Nothing in the
 * word itself is altered at the seam, which is why withEndings picks words whose last letter can
 * take an ending as it stands. Another entry here adds one more form for each word that
 * withEndings accepts, in the place where it stands in this list. An empty string here would give
 * the bare word back as one of its own forms.
 */
const ENDINGS = ['و', 'ت', 'نا', 'ها', 'لو', 'ن', 'ه', 'هن', 'ا'];

/**
 * One letter from «ء» to «ي» anywhere in the word is enough, so a word that mixes both scripts
 * counts as Arabic, while "customer", "10th" and an empty string do not. The range is one of code
 * points: the Arabic digits lie after «ي» and do not count as letters here. The pattern has no "g"
 * flag, so test() keeps no position between two calls and the one function can serve as a filter
 * over a whole list. inSpokenForms needs this check because an article in front of an English word
 * would make a form that nobody types.
 */
const isArabic = (word: string) => /[ء-ي]/.test(word);

/**
 * «كهرباء» is also asked for as «الكهرباء», «عالكهرباء» and «هالكهرباء», and «يفوت» as «تفوت», and only
 * one of them would be found.
 */
export function inSpokenForms(words: readonly string[]): string[] {
  // English words drop out here and come back only through the return below, so "door" gets no
  // forms of its own. An Arabic word becomes four forms, or five when it also has one for another
  // person, and flatMap lays them in one flat list in the order of the words. For «باب» and "door"
  // the list is «باب», «الباب», «عالباب» and «هالباب». Two words that differ only by the article,
  // such as «باب» and «الباب», give the same four, so the list can hold repeats until the Set
  // below takes them out.
  const spoken = words.filter(isArabic).flatMap((word) => {
    // The article has to go before the prefixes are put on, or «الباب» would become «الالباب» and
    // «عالالباب». Only one «ال» at the very start is cut: «باب» stays as it is, and so does
    // «عالباب», which starts with another letter. The pattern looks at letters and not at meaning,
    // so a word that merely begins with these two loses them as well: «الغي» has «غي» as its bare
    // form. Such a word is not lost, because the second form puts «ال» back in front, and the
    // given words are returned too.
    const bare = word.replace(/^ال/, '');
    // A verb that starts with «ي» also gets the form with «ت»: «يفوت» has four letters, slice(1)
    // leaves «فوت», and the result is «تفوت». The word must be longer than three letters, which
    // keeps short nouns such as «يوم» from turning into «توم»; a short verb such as «يجي» gets no
    // second form either. The test looks at the word as given, before the article is cut, so
    // «اليوم» does not qualify. It works in one direction: a word that starts with «ت» gets no
    // form with «ي», and both have to be in the list if both are wanted.
    const persons = word.length > 3 && word.startsWith('ي') ? [`ت${word.slice(1)}`] : [];
    // The bare word comes first, then the article, then «عال» and «هال», in which the article is
    // already contained; that is why all three are put before the bare word and not before the
    // given one. The form for another person goes in without any prefix. For «يفوت» the five are
    // «يفوت», «اليفوت», «عاليفوت», «هاليفوت» and «تفوت». Verbs and nouns are treated alike, so
    // some forms are words that nobody says; they only make the list longer. When there is no
    // other person, the empty array adds nothing.
    return [bare, `ال${bare}`, `عال${bare}`, `هال${bare}`, ...persons];
  });
  // The given words stay in front, in their order and with their own repeats, and the English ones
  // are among them. The Set removes repeats among the new forms only, keeping the first of each,
  // so a word without an article appears twice: for «باب» the result is «باب», «باب», «الباب»,
  // «عالباب» and «هالباب», five entries with four different words. Whoever counts the entries or
  // needs each word once has to remove the repeats afterwards. The result is a new array, the one
  // passed in is left as it was, and an empty list gives an empty list.
  return [...words, ...new Set(spoken)];
}

/** «نقل» is also asked for as «نقلو», «نقلت» and «نقلها». */
export function withEndings(words: readonly string[]): string[] {
  // A stem has three to five Arabic letters: two to four, then a last one that is checked
  // separately. «نقل» and «يستلم» pass, «شب» is too short and «مستودع» too long. The first
  // lookahead refuses a word that begins with «ال», the second a last letter that is «ه», «ة»,
  // «و», «ت» or «ا». Four of those look like an ending that is already there, and «ة» is not
  // written before another letter, so «خدمة» would give misspelled forms. As the pattern spans the
  // word from start to end, English words, digits and spaces fail without a call to isArabic.
  const stems = words.filter((word) => /^(?!ال)[ء-ي]{2,4}(?![هةوتا])[ء-ي]$/.test(word));
  // The result holds the new forms alone, nine for each stem, and neither the stem nor the words
  // that were refused; this differs from inSpokenForms, which hands its input back as well. A
  // caller who wants «نقل» itself to be found has to keep it beside this list. From «نقل», "move"
  // and «الباب» only «نقل» is a stem, so nine strings come back, from «نقلو» to «نقلا». Repeats
  // are not removed: a stem that is given twice has its nine forms twice. If no word qualifies,
  // the list is empty.
  return stems.flatMap((stem) => ENDINGS.map((ending) => stem + ending));
}
