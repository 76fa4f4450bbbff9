/*
 * Yields one happening, at eight on the opening day, that fills in the shop's setup, sets the
 * exchange rate and switches the kitchen on.
 */
import { openingDay, type Happening } from './diary.ts';
import { called } from './trades.ts';

export const settingsDiary = (today: string): Happening[] => [
  {
    at: `${openingDay(today)}T08:00:00`,
    run: ({ data }) => {
      data.setup = {
        completed: true,
        baseCurrency: 'USD',
        appName: called('ماركت الياسمين'),
        phone: '011 221 4567',
        address: 'دمشق، شارع بغداد',
        phone2: '0933 221 456',
        taxNumber: '',
      };
      data.exchangeRate = 140;
      data.kitchen.enabled = true;
    },
  },
];
