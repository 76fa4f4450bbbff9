import { addUser } from '../areas/access.ts';
import { newStore } from '../areas/index.ts';
import { localTime } from '../money.ts';

let made = { day: '', text: '' };

/**
 * A shop that has been open for a while, so that every screen has something to show. Its dates lead
 * up to today; browser tests ask for it again and again and get the same one within a day.
 */
export function sampleShop(): string {
  const day = localTime(new Date()).slice(0, 10);
  if (made.day !== day) made = { day, text: JSON.stringify(makeSample()) };
  return made.text;
}

function makeSample() {
  const data = newStore();
  data.setup = {
    completed: true,
    baseCurrency: 'USD',
    appName: 'ماركت الياسمين',
    phone: '011 221 4567',
    address: 'دمشق، شارع بغداد',
    phone2: '0933 221 456',
    taxNumber: '',
  };
  data.exchangeRate = 140;
  // Sells and looks up sales; returns, costs and settings are for others.
  addUser(data, 'cashier', 'cashier1234').permissions = [
    'PAGE_DASHBOARD',
    'ADD_SALE',
    'PAGE_QUICK_SALE',
    'PAGE_TRANSACTIONS',
    'PAGE_CLIENTS',
    'PAGE_SHIFTS',
  ];
  return data;
}
