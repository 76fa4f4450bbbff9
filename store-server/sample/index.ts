import { newStore } from '../areas/index.ts';
import { localTime } from '../money.ts';
import { accountsDiary } from './accounts.ts';
import { assetsDiary } from './assets.ts';
import { businessDiary } from './business.ts';
import { cashDiary } from './cash.ts';
import { catalogueDiary } from './catalogue.ts';
import { live } from './diary.ts';
import { ledgerDiary } from './ledger.ts';
import { gymDiary } from './gym.ts';
import { peopleDiary } from './people.ts';
import { purchasesDiary } from './purchases.ts';
import { salesDiary } from './sales.ts';
import { settingsDiary } from './settings.ts';
import { stockDiary } from './stock.ts';
import { tablesDiary } from './tables.ts';
import { speakAs } from './trades.ts';

let made: { day: string; trade: string; image: Uint8Array } = {
  day: '',
  trade: '',
  image: new Uint8Array(),
};

/**
 * A shop that has been open for a while, so that every screen has something to show. Its dates lead
 * up to today; browser tests ask for it again and again and get the same one within a day.
 */
export function sampleShop(trade = 'grocery'): Uint8Array {
  const today = localTime(new Date()).slice(0, 10);
  if (made.day !== today || made.trade !== trade) {
    speakAs(trade);
    made = { day: today, trade, image: makeSample(today, trade) };
  }
  return made.image;
}

/** Every area adds its diary here. */
function makeSample(today: string, trade: string): Uint8Array {
  const state = newStore();
  live(state, [
    ...settingsDiary(today),
    ...peopleDiary(today),
    ...catalogueDiary(today),
    ...accountsDiary(today),
    ...salesDiary(today),
    ...purchasesDiary(today),
    ...cashDiary(today),
    ...stockDiary(today),
    ...ledgerDiary(today),
    ...(trade === 'gym' || trade === 'everything' ? gymDiary(today) : []),
    ...assetsDiary(today),
    ...businessDiary(today),
    ...tablesDiary(today),
  ]);
  return state.image();
}
