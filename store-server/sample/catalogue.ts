/*
 * Stocks the sample shop in one happening on the opening day. A second price list is made first,
 * then the packaged goods of the tables go in with their retail, wholesale and pack prices, and
 * last the products that need special settings: weighed, priced in pounds, not stocked, or made
 * from ingredients. Both groups pass through one helper that finds or creates the category,
 * creates the product and sets its retail price. Names go through `called` on saving and on
 * looking up alike, so other diaries can use the names written here.
 */
import type {
  ProductPackagingRequest,
  ProductUpsertRequest,
} from '../../src/app/core/records/catalogue';
import { createCategory, findCategoryNamed } from '../areas/catalogue/categories.ts';
import type { StoredProduct } from '../areas/catalogue/data.ts';
import { createPriceList, setPrice } from '../areas/catalogue/price-lists.ts';
import { createProduct } from '../areas/catalogue/product-saving.ts';
import { addDays } from '../money.ts';
import type { Shop } from '../shop.ts';
import type { StoreData } from '../state.ts';
import { openingDay, type Happening } from './diary.ts';
import { called } from './trades.ts';

/**
 * Without a wholesale price the product is left out of that list, and without `expiresIn` its
 * stock has no expiry date. A negative count means already expired: -3 is three days ago.
 */
type Goods = [
  name: string,
  cost: number,
  price: number,
  wholesale: number | null,
  stock: number,
  /** Days from today. */
  expiresIn: number | null,
  barcode: string,
];

/** By category; counted in pieces and priced in dollars. */
const goods: Record<string, Goods[]> = {
  'مواد تموينية': [
    ['شاي سيلاني 450 غ', 2.1, 2.75, 2.45, 640, 400, '6210010000011'],
    ['متة 250 غ', 0.85, 1.15, 1, 720, 300, '6210010000028'],
    ['سكر أبيض 1 كغ', 0.68, 0.9, 0.78, 1400, null, '6210010000035'],
    ['أرز قصير الحبة 1 كغ', 0.95, 1.25, 1.1, 900, null, '6210010000042'],
    ['برغل خشن 900 غ', 0.6, 0.85, 0.72, 260, null, '6210010000059'],
    ['زيت زيتون بكر 1 ل', 4.8, 6, 5.4, 240, null, '6210010000073'],
    ['معكرونة 400 غ', 0.45, 0.65, 0.55, 760, null, '6210010000097'],
    ['رب البندورة 650 غ', 1.1, 1.5, 1.3, 420, 330, '6210010000110'],
    ['تونة قطع 160 غ', 1.05, 1.4, 1.25, 460, 500, '6210010000134'],
  ],
  'ألبان وبيض': [
    ['حليب طازج 1 ل', 0.75, 1, null, 14, 2, '6210010000141'],
    ['لبنة بلدية 500 غ', 1.3, 1.75, null, 6, -3, '6210010000158'],
    ['بيض بلدي', 0.09, 0.125, 0.11, 1500, 11, '6210010000165'],
  ],
  'مشروبات وسكاكر': [
    ['مياه معدنية 1.5 ل', 0.2, 0.3, 0.25, 960, 270, '6210010000172'],
    ['كولا 330 مل', 0.32, 0.5, 0.4, 1440, 180, '6210010000189'],
    ['عصير برتقال 1 ل', 0.95, 1.35, 1.15, 4, 24, '6210010000196'],
    ['شوكولا بالبندق 100 غ', 0.9, 1.3, 1.1, 7, 90, '6210010000202'],
  ],
  'منظفات ومنزل': [
    ['صابون غار حلبي', 0.7, 1.1, 0.9, 320, null, '6210010000219'],
    ['سائل جلي 1 ل', 0.9, 1.3, 1.1, 190, null, '6210010000226'],
    ['محارم ورقية 200', 0.4, 0.6, 0.5, 640, null, '6210010000233'],
    ['بطاريات AA شريط 4', 1.2, 2, 1.6, 0, null, '6210010000240'],
    ['شاحن هاتف USB-C', 5.5, 8.5, 7, 9, null, '6210010000257'],
  ],
};

/** Larger units of the goods above. Eggs are usually sold by the tray. */
const packs: Record<string, { name: string; factor: number; price: number; barcode: string }> = {
  'شاي سيلاني 450 غ': { name: 'كرتونة 24', factor: 24, price: 62, barcode: '6210010001018' },
  'بيض بلدي': { name: 'طبق 30', factor: 30, price: 3.6, barcode: '6210010001025' },
  'مياه معدنية 1.5 ل': { name: 'ربطة 6', factor: 6, price: 1.7, barcode: '6210010001032' },
  'كولا 330 مل': { name: 'صندوق 24', factor: 24, price: 11, barcode: '6210010001049' },
};
const soldByThePack = 'بيض بلدي';

/**
 * The `!` hides a miss: for an unknown name the result is undefined, and the caller fails on first
 * using it.
 */
export const productNamed = (data: StoreData, name: string): StoredProduct =>
  data.products.find((product) => product.name === called(name))!;

/**
 * Only the name is required; `add` has defaults for the rest.
 */
type Special = Partial<ProductUpsertRequest> & Pick<ProductUpsertRequest, 'name'>;

/** A product of one unit, with its retail price in the currency it is priced in. */
function add(shop: Shop, category: string, product: Special, price: number | null): StoredProduct {
  // The first product of a category creates it and later ones find it, so a category needs no
  // entry of its own.
  const { id: categoryId } =
    findCategoryNamed(shop.data, called(category)) ??
    createCategory(shop, { name: called(category) });
  const baseUnit = product.baseUnit ?? 'قطعة';
  // The order matters: `product` comes after the defaults and may replace them, as the goods do
  // with their packagings, while the name comes last so that the one from `called` wins.
  const added = createProduct(shop, {
    categoryId,
    baseUnit,
    costPrice: 0,
    openingQuantity: 0,
    packagings: [{ name: baseUnit, conversionFactor: 1, isDefault: true }],
    ...product,
    name: called(product.name),
  });
  // Null means no retail price at all, as for raw materials. List 1 is the retail list, and the
  // price is for the first packaging, the base unit.
  if (price !== null) {
    setPrice(shop, 1, { packagingId: added.packagings[0]!.id, price });
  }
  return added;
}

function addGoods(shop: Shop, today: string): void {
  for (const [category, rows] of Object.entries(goods)) {
    for (const [name, costPrice, price, wholesale, openingQuantity, expiresIn, barcode] of rows) {
      // Undefined for most goods, which are then sold by the piece alone.
      const pack = packs[name];
      // The piece must stay first and the pack second, since the prices below find them by
      // position.
      const packagings: ProductPackagingRequest[] = [
        { name: 'قطعة', conversionFactor: 1, isDefault: true },
      ];
      if (pack) {
        packagings.push({
          name: called(pack.name),
          conversionFactor: pack.factor,
          barcode: pack.barcode,
          isDefault: name === soldByThePack,
        });
      }
      // Counted from today and not from the opening day, so the sample has goods about to expire
      // whenever it is made.
      const openingStockExpiryDate = expiresIn === null ? null : addDays(today, expiresIn);
      const product = { name, costPrice, openingQuantity, openingStockExpiryDate, packagings };
      const { packagings: added } = add(
        shop,
        category,
        { ...product, barcode, barcodeType: 'MANUFACTURER' },
        price,
      );
      // A price of its own rather than a multiple: 24 packets of tea cost 66 singly and 62 by the
      // carton.
      if (pack) setPrice(shop, 1, { packagingId: added[1]!.id, price: pack.price });
      // List 2 is the wholesale list made at the start of the happening. Only the piece gets a
      // price there, not the pack.
      if (wholesale) setPrice(shop, 2, { packagingId: added[0]!.id, price: wholesale });
    }
  }
}

/** What is sold by weight, in pounds, as a service or made in the shop. */
function addSpecials(shop: Shop, today: string): void {
  // The same name as in the table of goods, so the cheese joins that category instead of starting
  // another.
  const dairy = 'ألبان وبيض';
  const cafe = 'مقهى ومخبز';
  // The barcode is text, which keeps its leading zeros.
  const cheese = { name: 'جبنة عكاوي', barcode: '00012', costPrice: 4.2, openingQuantity: 118.4 };
  const openingStockExpiryDate = addDays(today, 12);
  add(shop, dairy, { ...cheese, openingStockExpiryDate, baseUnit: 'kg', weighed: true }, 5.5);

  const bread = { name: 'خبز عربي', baseUnit: 'pack', costPrice: 28, openingQuantity: 400 };
  // With pounds as its pricing currency, the 35 here is in pounds and not in dollars.
  add(shop, cafe, { ...bread, pricingCurrency: 'SYP', barcode: '6210010001056' }, 35);
  add(shop, 'خدمات', { name: 'توصيل إلى المنزل', baseUnit: 'piece', trackStock: false }, 1);

  // Gives back the id, which recipes refer to; the materials therefore have to be created before
  // the products made from them.
  const material = (name: string, baseUnit: string, costPrice: number, openingQuantity: number) =>
    add(shop, cafe, { name, baseUnit, costPrice, openingQuantity, canBeIngredient: true }, null).id;
  const coffee = material('بن إسبريسو', 'g', 0.018, 24_000);
  const cup = material('كأس ورقي', 'قطعة', 0.03, 2400);
  const flour = material('طحين زيرو', 'kg', 0.55, 60);
  const dates = material('عجوة تمر', 'kg', 1.8, 22);

  const ingredients = (...parts: [productId: number, quantity: number][]) =>
    parts.map(([ingredientProductId, quantity]) => ({ ingredientProductId, quantity }));
  // One cup takes 18 g of coffee at 0.018 and a paper cup at 0.03, or 0.354 in materials against a
  // price of 0.75.
  const espresso = { name: 'قهوة إسبريسو', ingredients: ingredients([coffee, 18], [cup, 1]) };
  add(shop, cafe, espresso, 0.75);
  // The quantities are for a batch of 5 kg: 3 kg of flour and 2.4 kg of dates cost 5.97, or about
  // 1.2 per kg, which is the cost price given.
  const biscuits = {
    name: 'معمول بالتمر',
    baseUnit: 'kg',
    costPrice: 1.2,
    openingQuantity: 7.5,
    makeToStock: true,
    recipeYield: 5,
    ingredients: ingredients([flour, 3], [dates, 2.4]),
  };
  add(shop, cafe, biscuits, 4.5);
}

export const catalogueDiary = (today: string): Happening[] => [
  {
    at: `${openingDay(today)}T09:00:00`,
    run: (shop) => {
      // Must come before the goods, whose wholesale prices are written to list 2; this one has to
      // be the second list of the shop.
      createPriceList(shop.data, { nameEn: 'Wholesale', nameAr: 'جملة', isDefault: false });
      addGoods(shop, today);
      addSpecials(shop, today);
    },
  },
];
