/*
 * Fills the sample shop with repair tickets, price quotations and wages, each as a happening that
 * runs against the shop at its own time. Tickets and quotations come from the tables below, whose
 * day counts become dates relative to `today`; records are made through the same functions of the
 * business area and then brought to the status in the table. Quotations look up products and their
 * prices, so the catalogue has to be there first. Wages are worked out from what the shop owes at
 * that time, and need its workers to exist.
 */
import type { QuotationStatus } from '../../src/app/core/records/quotations';
import type { RepairStatus, RepairTicketRequest } from '../../src/app/core/records/repairs';
import type { CurrencyCode } from '../../src/app/core/records/values';
import { offer } from '../areas/business/quotations.ts';
import { moveTicket, receiveDevice } from '../areas/business/repairs.ts';
import { owedOn, payWorker } from '../areas/business/workers.ts';
import { defaultPriceList, findPrice } from '../areas/catalogue/data.ts';
import { addDays, cents, convertPrice } from '../money.ts';
import { productNamed } from './catalogue.ts';
import type { Happening } from './diary.ts';
import { poundsPerDollar, type Basket } from './sales.ts';

interface Repair extends RepairTicketRequest {
  /**
   * Counted back from today; the day on which the device is received.
   */
  daysAgo: number;
  /** Days until the owner was to have the device back. */
  promisedIn: number;
  /**
   * Where the ticket ends up. It is received first and moved here afterwards, within the same
   * happening.
   */
  status: RepairStatus;
}

const repairs: Repair[] = [
  {
    daysAgo: 34,
    promisedIn: 2,
    status: 'DELIVERED',
    customerName: 'عمر الشامي',
    customerPhone: '0944 112 087',
    deviceBrand: 'Lumo',
    deviceModel: 'X2',
    reportedFault: 'الشاشة مكسورة',
    estimatedCost: 45,
    depositAmount: 15,
    technician: 'رامي',
    workDone: 'استبدال الشاشة',
  },
  {
    daysAgo: 12,
    promisedIn: 3,
    status: 'UNREPAIRABLE',
    customerName: 'هالة درويش',
    customerPhone: '0933 540 226',
    deviceBrand: 'Zeno',
    deviceModel: 'Tab 8',
    reportedFault: 'سقط في الماء ولا يعمل',
    accessories: 'charger,case',
    technician: 'نور',
    diagnosisNotes: 'اللوحة الأم تالفة',
  },
  {
    daysAgo: 8,
    promisedIn: 4,
    status: 'WAITING_PARTS',
    customerName: 'ماهر عيسى',
    customerPhone: '0988 301 745',
    deviceBrand: 'Lumo',
    deviceModel: 'S1 Mini',
    deviceSerial: '356938035643809',
    reportedFault: 'البطارية تفرغ خلال ساعتين',
    accessories: 'charger,sim',
    conditionNotes: 'خدوش على الغطاء الخلفي',
    estimatedCost: 3500,
    depositAmount: 1000,
    currencyMode: 'SYP',
    technician: 'رامي',
    diagnosisNotes: 'البطارية منتفخة',
  },
  {
    daysAgo: 3,
    promisedIn: 2,
    status: 'READY',
    customerName: 'سلمى نصار',
    customerPhone: '0955 667 310',
    deviceBrand: 'Orvo',
    deviceModel: 'Book 14',
    reportedFault: 'لوحة المفاتيح لا تستجيب',
    accessories: 'charger,box',
    estimatedCost: 30,
    depositAmount: 0,
    technician: 'نور',
    workDone: 'تنظيف واستبدال الكابل',
  },
  {
    daysAgo: 2,
    promisedIn: 5,
    status: 'IN_PROGRESS',
    customerName: 'باسل خوري',
    customerPhone: '0991 428 553',
    deviceBrand: 'Zeno',
    deviceModel: '7 Pro',
    deviceSerial: '490154203237518',
    reportedFault: 'منفذ الشحن مرتخٍ',
    estimatedCost: 12,
    depositAmount: 5,
    technician: 'رامي',
  },
  {
    daysAgo: 1,
    promisedIn: 3,
    status: 'RECEIVED',
    customerName: 'ريم حداد',
    customerPhone: '0932 876 104',
    deviceBrand: 'Lumo',
    deviceModel: 'X2',
    reportedFault: 'الكاميرا مشوشة',
    conditionNotes: 'دون خدوش',
    estimatedCost: 2800,
    currencyMode: 'SYP',
  },
];

/**
 * Taking out the three fields of the diary leaves `request` with just what a ticket is made from.
 */
const workshop = (today: string): Happening[] =>
  repairs.map(({ daysAgo, promisedIn, status, ...request }) => ({
    at: `${addDays(today, -daysAgo)}T10:40:00`,
    run: (shop) => {
      // Counted from the day of receipt and not from today: a device received 34 days ago and
      // promised in 2 is due 32 days ago.
      const promisedAt = addDays(shop.now, promisedIn);
      const ticket = receiveDevice(shop, { ...request, promisedAt });
      // The copy differs only in its clock, so that the move is dated 17:20 on the promised day;
      // `data` is still the same object, and the change reaches the real shop.
      moveTicket({ ...shop, now: `${promisedAt}T17:20:00` }, ticket, status);
    },
  }));

/**
 * The status is what the quotation is left with. Names in a basket must be those of the catalogue,
 * for a misspelt one finds no product.
 */
const offers: [daysAgo: number, QuotationStatus, string, CurrencyCode, Basket][] = [
  [40, 'EXPIRED', 'مطعم الياسمين', 'USD', { 'أرز قصير الحبة 1 كغ': 50, 'زيت زيتون بكر 1 ل': 12 }],
  [21, 'ACCEPTED', 'روضة البراعم', 'SYP', { 'محارم ورقية 200': 40, 'مياه معدنية 1.5 ل': 60 }],
  [9, 'REJECTED', 'مكتب النور', 'USD', { 'قهوة إسبريسو': 30 }],
  [4, 'SENT', 'جمعية الحي', 'SYP', { 'سكر أبيض 1 كغ': 100, 'شاي سيلاني 450 غ': 25 }],
  [1, 'DRAFT', 'مطعم الياسمين', 'USD', { 'معكرونة 400 غ': 80, 'رب البندورة 650 غ': 30 }],
];

const priceOffers = (today: string): Happening[] =>
  offers.map(([daysAgo, status, clientName, currencyMode, basket]) => ({
    at: `${addDays(today, -daysAgo)}T13:15:00`,
    run: (shop) => {
      const { data } = shop;
      // The rate of the day of the offer, used both for converting the prices and on the quotation
      // itself.
      const currencyRate = poundsPerDollar(daysAgo);
      const items = Object.entries(basket).map(([name, quantity]) => {
        const { id, name: description, packagings } = productNamed(data, name);
        // Takes the price of the first packaging in the default list, so quantities in a basket
        // count that unit. A product without such a price, like a raw material, would fail here.
        const { price, currency } = findPrice(data, defaultPriceList(data).id, packagings[0]!.id)!;
        // Rounded after the conversion, so that the quotation holds a whole number of cents per
        // unit.
        const unitPrice = cents(convertPrice(data, price, currency, currencyMode, currencyRate)!);
        return { productId: id, description, quantity, unitPrice };
      });
      // Two weeks from the day of the offer: the one of 40 days ago ran out 26 days ago, while the
      // one of 4 days ago has 10 days left.
      const validityDate = addDays(shop.now, 14);
      // Set straight on the record that `offer` returns, without going through any step that a
      // change of status may have.
      offer(shop, { clientName, validityDate, currencyMode, currencyRate, items }).status = status;
    },
  }));

/** At the end of every month the workers get what they are owed; one took an advance lately. */
function payDays(today: string): Happening[] {
  // Thirteen pay days in steps of 30 days, not calendar months, from 35 back to 395 days ago.
  const monthly = Array.from({ length: 13 }, (_, month) => ({
    at: `${addDays(today, -35 - 30 * month)}T20:45:00`,
    run: (shop: Parameters<Happening['run']>[0]) => {
      // Asked for once per pay day, then applied to each worker. What earlier pay days paid is in
      // the data by then, provided they ran first.
      const owed = owedOn(shop.data, shop.now);
      for (const worker of shop.data.workers) {
        const amount = cents(owed(worker));
        // Compared after rounding, so a worker who is owed nothing, less than nothing or a
        // fraction of a cent gets no payment.
        if (amount > 0) payWorker(shop, worker, { amount, currencyMode: 'USD', currencyRate: 1 });
      }
    },
  }));
  const advance: Happening = {
    at: `${addDays(today, -6)}T12:30:00`,
    // Goes to the second worker on record. At 6 days ago it is later than the last of the pay days
    // above, so none of them takes it into account.
    run: (shop) =>
      payWorker(shop, shop.data.workers[1]!, {
        amount: 700,
        currencyMode: 'SYP',
        currencyRate: poundsPerDollar(6),
        notes: 'سلفة',
      }),
  };
  return [...monthly, advance];
}

export const businessDiary = (today: string): Happening[] => [
  ...workshop(today),
  ...priceOffers(today),
  ...payDays(today),
];
