/*
 * Holds the kinds of shop with their usual categories, and turns free text into one of them. A
 * stored type is trimmed and lowercased, replaced by its alias if it has one, and then looked up
 * among the presets, where the last entry catches whatever is not found. The lookup thus gives a
 * preset for any string, and callers need no branch for a missing one. Category names have a path
 * of their own: one function tidies the blanks for keeping, the other also lowercases for
 * comparing. All of this is constant data and pure functions, with no state that changes.
 */
import { type BilingualName, bilingualName } from '../../../shell/navigation/shop-profiles';

/** A kind of shop, with the categories that most of them have. */
export interface BusinessTypePreset {
  /**
   * Must be lowercase and without outer blanks, because the name looked up has been trimmed and
   * lowercased; a key such as "Cafe" would never match. It must also be unique, since the search
   * stops at the first hit. The targets of the aliases repeat these keys as plain strings that the
   * compiler does not compare, so renaming "electronics" here alone would turn "mobile" into the
   * general shop.
   */
  key: string;
  /**
   * Arabic comes first and English second in the calls below; both are plain strings, so swapped
   * arguments would still compile. The label plays no part in the lookup: "Pharmacy" is found
   * through its key, and a label can be reworded without affecting stored types.
   */
  label: BilingualName;
  /**
   * The same name may stand in several presets, as "Drinks" does for the supermarket, the
   * wholesaler and the general shop, so a name does not tell which preset it came from. The Arabic
   * may differ where the English agrees: "Baby Care" is worded one way for the supermarket and
   * another for the pharmacy. The array is shared by whoever reads the preset; copy it before
   * changing it.
   */
  categories: readonly BilingualName[];
}

/** In the order in which they are offered; the last one stands in for unknown ones. */
export const BUSINESS_TYPE_PRESETS: readonly BusinessTypePreset[] = [
  {
    key: 'supermarket',
    label: bilingualName('سوبر ماركت ومواد غذائية', 'Supermarket & grocery'),
    categories: [
      bilingualName('مواد تموينية', 'Staples'),
      bilingualName('معلبات', 'Canned Food'),
      bilingualName('مشروبات', 'Drinks'),
      bilingualName('ألبان وأجبان', 'Dairy & Cheese'),
      bilingualName('مجمدات', 'Frozen Food'),
      bilingualName('خبز ومعجنات', 'Bread & Bakery'),
      bilingualName('حلويات وسكاكر', 'Sweets & Candy'),
      bilingualName('موالح وشيبس', 'Nuts & Chips'),
      bilingualName('بهارات', 'Spices'),
      bilingualName('منظفات', 'Cleaning'),
      bilingualName('عناية شخصية', 'Personal Care'),
      bilingualName('مستلزمات أطفال', 'Baby Care'),
      bilingualName('أدوات منزلية', 'Household'),
      bilingualName('دخان ومعسل', 'Tobacco'),
    ],
  },
  {
    key: 'electronics',
    label: bilingualName('موبايلات وإلكترونيات', 'Mobiles & electronics'),
    categories: [
      bilingualName('موبايلات', 'Mobile Phones'),
      bilingualName('شواحن', 'Chargers'),
      bilingualName('كابلات', 'Cables'),
      bilingualName('سماعات', 'Headphones'),
      bilingualName('أغطية هواتف', 'Phone Cases'),
      bilingualName('واقيات شاشة', 'Screen Protectors'),
      bilingualName('باور بانك', 'Power Banks'),
      bilingualName('ساعات ذكية', 'Smart Watches'),
      bilingualName('ذواكر وفلاشات', 'Memory Cards & Flash Drives'),
      bilingualName('قطع صيانة', 'Repair Parts'),
      bilingualName('خطوط ورصيد', 'SIM Cards & Top-ups'),
      bilingualName('إكسسوارات', 'Accessories'),
    ],
  },
  {
    key: 'ceramic',
    label: bilingualName('سيراميك وأدوات صحية', 'Ceramics & sanitary ware'),
    categories: [
      bilingualName('بلاط أرضيات', 'Floor Tiles'),
      bilingualName('سيراميك جدران', 'Wall Tiles'),
      bilingualName('بورسلان', 'Porcelain'),
      bilingualName('رخام وغرانيت', 'Marble & Granite'),
      bilingualName('مغاسل', 'Sinks'),
      bilingualName('مراحيض', 'Toilets'),
      bilingualName('خلاطات وحنفيات', 'Mixers & Taps'),
      bilingualName('بانيوهات ودوش', 'Bathtubs & Showers'),
      bilingualName('إكسسوارات حمامات', 'Bathroom Accessories'),
      bilingualName('سخانات', 'Water Heaters'),
      bilingualName('لاصق وروبة', 'Tile Adhesive & Grout'),
      bilingualName('مواسير وتمديدات', 'Pipes & Fittings'),
    ],
  },
  {
    key: 'clothing',
    label: bilingualName('ألبسة وأحذية', 'Clothing & shoes'),
    categories: [
      bilingualName('ألبسة رجالية', "Men's"),
      bilingualName('ألبسة نسائية', "Women's"),
      bilingualName('ألبسة أطفال', "Kids'"),
      bilingualName('ألبسة مواليد', 'Baby'),
      bilingualName('ألبسة رياضية', 'Sportswear'),
      bilingualName('ألبسة داخلية', 'Underwear'),
      bilingualName('بيجامات', 'Sleepwear'),
      bilingualName('جوارب', 'Socks'),
      bilingualName('أحذية', 'Shoes'),
      bilingualName('حقائب', 'Bags'),
      bilingualName('عطور', 'Perfumes'),
      bilingualName('إكسسوارات', 'Accessories'),
    ],
  },
  {
    key: 'pharmacy',
    label: bilingualName('صيدلية', 'Pharmacy'),
    categories: [
      bilingualName('أدوية', 'Medicines'),
      bilingualName('مسكنات', 'Painkillers'),
      bilingualName('مضادات حيوية', 'Antibiotics'),
      bilingualName('أدوية ضغط وسكري', 'Blood Pressure & Diabetes'),
      bilingualName('فيتامينات ومكملات', 'Vitamins & Supplements'),
      bilingualName('حليب أطفال', 'Baby Formula'),
      bilingualName('عناية بالطفل', 'Baby Care'),
      bilingualName('عناية بالبشرة', 'Skin Care'),
      bilingualName('مستحضرات تجميل', 'Cosmetics'),
      bilingualName('عناية شخصية', 'Personal Care'),
      bilingualName('مستلزمات طبية', 'Medical Supplies'),
      bilingualName('أجهزة طبية', 'Medical Devices'),
    ],
  },
  {
    key: 'cafe',
    label: bilingualName('مقهى', 'Café'),
    categories: [
      bilingualName('مشروبات ساخنة', 'Hot Drinks'),
      bilingualName('قهوة', 'Coffee'),
      bilingualName('مشروبات باردة', 'Cold Drinks'),
      bilingualName('عصائر طبيعية', 'Fresh Juices'),
      bilingualName('ميلك شيك', 'Milkshakes'),
      bilingualName('حلويات', 'Desserts'),
      bilingualName('معجنات', 'Pastries'),
      bilingualName('سناكات', 'Snacks'),
      bilingualName('أراكيل', 'Hookah'),
      bilingualName('مواد أولية', 'Supplies'),
    ],
  },
  {
    key: 'restaurant',
    label: bilingualName('مطعم', 'Restaurant'),
    categories: [
      bilingualName('مقبلات', 'Appetizers'),
      bilingualName('سلطات', 'Salads'),
      bilingualName('شوربات', 'Soups'),
      bilingualName('وجبات رئيسية', 'Main Dishes'),
      bilingualName('مشاوي', 'Grills'),
      bilingualName('سندويشات', 'Sandwiches'),
      bilingualName('بيتزا ومعجنات', 'Pizza & Pastries'),
      bilingualName('وجبات أطفال', "Kids' Meals"),
      bilingualName('حلويات', 'Desserts'),
      bilingualName('مشروبات باردة', 'Cold Drinks'),
      bilingualName('مشروبات ساخنة', 'Hot Drinks'),
      bilingualName('إضافات', 'Extras'),
    ],
  },
  {
    key: 'wholesale',
    label: bilingualName('جملة', 'Wholesale'),
    categories: [
      bilingualName('مواد غذائية', 'Food'),
      bilingualName('رز وسكر وبقوليات', 'Rice, Sugar & Legumes'),
      bilingualName('زيوت وسمون', 'Oils & Ghee'),
      bilingualName('معلبات', 'Canned Food'),
      bilingualName('مشروبات', 'Drinks'),
      bilingualName('حلويات وبسكويت', 'Sweets & Biscuits'),
      bilingualName('منظفات', 'Cleaning'),
      bilingualName('عناية شخصية', 'Personal Care'),
      bilingualName('ورقيات ومحارم', 'Paper & Tissues'),
      bilingualName('أدوات منزلية', 'Household'),
      bilingualName('دخان', 'Tobacco'),
    ],
  },
  {
    key: 'gym',
    label: bilingualName('نادي رياضي', 'Gym / sports club'),
    categories: [
      bilingualName('بروتين', 'Protein'),
      bilingualName('مكملات غذائية', 'Supplements'),
      bilingualName('مشروبات وعصائر', 'Drinks & Juices'),
      bilingualName('سناكات صحية', 'Healthy Snacks'),
      bilingualName('ملابس رياضية', 'Sportswear'),
      bilingualName('أدوات رياضية', 'Sports Equipment'),
      bilingualName('إكسسوارات', 'Accessories'),
    ],
  },
  {
    key: 'barber',
    label: bilingualName('صالون حلاقة', 'Barber salon'),
    categories: [
      bilingualName('حلاقة شعر', 'Haircuts'),
      bilingualName('ذقن', 'Beard'),
      bilingualName('عناية بالبشرة', 'Skin Care'),
      bilingualName('صبغة', 'Hair Colour'),
      bilingualName('خدمات عرسان', 'Groom Packages'),
      bilingualName('منتجات شعر', 'Hair Products'),
      bilingualName('عطور', 'Fragrances'),
    ],
  },
  {
    key: 'nutsdairy',
    label: bilingualName('موالح وألبان', 'Nuts & dairy'),
    categories: [
      bilingualName('موالح', 'Nuts'),
      bilingualName('بزورات', 'Seeds'),
      bilingualName('فواكه مجففة', 'Dried Fruits'),
      bilingualName('ألبان', 'Dairy'),
      bilingualName('أجبان', 'Cheese'),
      bilingualName('لبنة', 'Labneh'),
      bilingualName('زبدة وسمنة', 'Butter & Ghee'),
      bilingualName('بيض', 'Eggs'),
      bilingualName('قهوة', 'Coffee'),
      bilingualName('بهارات', 'Spices'),
      bilingualName('حلويات', 'Sweets'),
    ],
  },
  {
    key: 'hardware',
    label: bilingualName('عدد وأدوات بناء', 'Hardware & tools'),
    categories: [
      bilingualName('عدد يدوية', 'Hand Tools'),
      bilingualName('عدد كهربائية', 'Power Tools'),
      bilingualName('براغي ومسامير', 'Screws & Nails'),
      bilingualName('أدوات كهرباء', 'Electrical Supplies'),
      bilingualName('إنارة', 'Lighting'),
      bilingualName('أدوات صحية', 'Plumbing'),
      bilingualName('دهانات', 'Paints'),
      bilingualName('لواصق وسيليكون', 'Adhesives & Silicone'),
      bilingualName('أقفال ومفصلات', 'Locks & Hinges'),
      bilingualName('معدات سلامة', 'Safety Gear'),
      bilingualName('أدوات حدائق', 'Garden Tools'),
    ],
  },
  {
    key: 'bookstore',
    label: bilingualName('مكتبة وقرطاسية', 'Books & stationery'),
    categories: [
      bilingualName('كتب', 'Books'),
      bilingualName('دفاتر', 'Notebooks'),
      bilingualName('أقلام', 'Pens & Pencils'),
      bilingualName('قرطاسية مكتبية', 'Office Supplies'),
      bilingualName('أدوات رسم', 'Art Supplies'),
      bilingualName('حقائب مدرسية', 'School Bags'),
      bilingualName('ورق وطباعة', 'Paper & Printing'),
      bilingualName('ألعاب تعليمية', 'Educational Toys'),
      bilingualName('هدايا', 'Gifts'),
      bilingualName('خدمات تصوير وطباعة', 'Copy & Print Services'),
    ],
  },
  {
    key: 'packaging',
    label: bilingualName('مواد تغليف', 'Packaging supplies'),
    categories: [
      bilingualName('أكياس نايلون', 'Plastic Bags'),
      bilingualName('أكياس ورقية', 'Paper Bags'),
      bilingualName('علب كرتون', 'Cardboard Boxes'),
      bilingualName('علب بلاستيك', 'Plastic Containers'),
      bilingualName('علب فلين', 'Foam Containers'),
      bilingualName('كاسات وأكواب', 'Cups'),
      bilingualName('صحون وملاعق', 'Plates & Cutlery'),
      bilingualName('ورق ألمنيوم ونايلون تغليف', 'Foil & Cling Film'),
      bilingualName('محارم ومناديل', 'Tissues & Napkins'),
      bilingualName('لاصق وتغليف', 'Tape & Wrapping'),
    ],
  },
  {
    key: 'variety',
    label: bilingualName('منوعات وأدوات منزلية', 'Variety & household'),
    categories: [
      bilingualName('أدوات منزلية', 'Household'),
      bilingualName('أدوات مطبخ', 'Kitchenware'),
      bilingualName('بلاستيكيات', 'Plastics'),
      bilingualName('منظفات', 'Cleaning'),
      bilingualName('أدوات كهربائية صغيرة', 'Small Appliances'),
      bilingualName('ألعاب', 'Toys'),
      bilingualName('هدايا', 'Gifts'),
      bilingualName('قرطاسية', 'Stationery'),
      bilingualName('عطور ومستحضرات', 'Perfumes & Cosmetics'),
      bilingualName('إكسسوارات', 'Accessories'),
    ],
  },
  {
    key: 'tobacco',
    label: bilingualName('دخان ومعسل', 'Tobacco shop'),
    categories: [
      bilingualName('دخان أجنبي', 'Foreign Cigarettes'),
      bilingualName('دخان محلي', 'Local Cigarettes'),
      bilingualName('سيجار', 'Cigars'),
      bilingualName('تبغ لف وورق لف', 'Rolling Tobacco & Papers'),
      bilingualName('معسل', 'Hookah Tobacco'),
      bilingualName('أراكيل', 'Hookahs'),
      bilingualName('فحم أراكيل', 'Hookah Charcoal'),
      bilingualName('لوازم أراكيل', 'Hookah Accessories'),
      bilingualName('سجائر إلكترونية', 'E-cigarettes & Vapes'),
      bilingualName('سوائل سجائر إلكترونية', 'Vape Liquids'),
      bilingualName('ولاعات', 'Lighters'),
      bilingualName('مشروبات', 'Drinks'),
      bilingualName('سكاكر وعلكة', 'Candy & Gum'),
    ],
  },
  {
    key: 'general',
    label: bilingualName('محل عام', 'General shop'),
    categories: [
      bilingualName('مواد غذائية', 'Food'),
      bilingualName('مشروبات', 'Drinks'),
      bilingualName('منظفات', 'Cleaning'),
      bilingualName('عناية شخصية', 'Personal Care'),
      bilingualName('أدوات منزلية', 'Household'),
      bilingualName('قرطاسية', 'Stationery'),
      bilingualName('ألعاب', 'Toys'),
      bilingualName('إكسسوارات', 'Accessories'),
      bilingualName('متفرقات', 'Miscellaneous'),
    ],
  },
];

/** What installations call their shops, where that is no kind of its own. */
const BUSINESS_TYPE_ALIASES: Readonly<Record<string, string>> = {
  grocery: 'supermarket',
  mobile: 'electronics',
  fastfood: 'restaurant',
};

/**
 * The result is the key of an existing preset, whatever comes in. " Grocery " becomes "grocery",
 * has the alias "supermarket" and is found as such. "barber" has no alias and is found directly.
 * "salon" has neither alias nor preset and ends as "general", for there is no matching by parts of
 * a name or by label. Putting a result in again gives the same result, as none of the preset keys
 * is also an alias.
 */
export function normalizeBusinessType(storeType: string | null | undefined): string {
  // A missing type is treated like a blank one: both become an empty name, which matches neither
  // alias nor preset and so ends at the last preset. Lowercasing has to come before the alias
  // lookup, since the aliases are written in small letters; "FastFood" would otherwise miss
  // "fastfood".
  const name = (storeType ?? '').trim().toLowerCase();
  // Asks for own properties because a plain object also inherits some. For a shop type
  // "constructor", a bare index would return the inherited function instead of undefined, and a
  // fallback with ?? would not catch it. With this test the name stays a string, finds no preset
  // and ends as "general". Aliases are followed once, so an alias must point straight to a preset
  // key and not to another alias.
  const key = Object.hasOwn(BUSINESS_TYPE_ALIASES, name) ? BUSINESS_TYPE_ALIASES[name] : name;
  // Going through the preset is what checks the key: an unknown name, or an alias whose target
  // does not exist, comes back as the key of the last preset and not as the text that was put in.
  return businessType(key).key;
}

/**
 * Compares the key exactly, without trimming, lowercasing or aliases: "grocery" given directly
 * yields the general shop, while normalizeBusinessType("grocery") yields "supermarket". Raw input
 * should therefore be normalized first. The fallback is found by position and not by the key
 * "general", so a preset added at the end of the list would become the new fallback. The assertion
 * holds as long as the list is not empty.
 */
export const businessType = (key: string): BusinessTypePreset =>
  BUSINESS_TYPE_PRESETS.find((preset) => preset.key === key) ?? BUSINESS_TYPE_PRESETS.at(-1)!;

export const cleanName = (name: string): string => name.trim().replace(/\s+/g, ' ');

/** Two names are the same when these are. */
export const normalizeName = (name: string | null | undefined): string =>
  cleanName(name ?? '').toLowerCase();
