/*
 * Keeps the register of fixed assets and books what happens to them: the purchase, the monthly
 * depreciation and the disposal. The base amounts are fixed when an asset is added, and everything
 * later is worked out from them and from `charged`, the list of months already booked. That list
 * tells a run where to go on, so a run can be repeated without charging a month twice. A disposal
 * first catches up on the months due and then clears the asset out of the accounts.
 */
import type {
  DepreciationRun,
  DepreciationScheduleEntry,
  Disposal,
  FixedAsset,
  FixedAssetDetail,
  FixedAssetRequest,
} from '../../../src/app/core/records/fixed-assets';
import type { CurrencyCode } from '../../../src/app/core/records/values';
import {
  bool,
  currency,
  day,
  filledText,
  intFrom,
  num,
  numFrom,
  optional,
  record,
  text,
} from '../../fields.ts';
import { addCash, addEntry, openDay } from '../../journals.ts';
import { credit, debit } from '../../ledger-lines.ts';
import {
  baseCurrency,
  businessDate,
  businessDay,
  denomination,
  exact,
  oldestFirst,
  sum,
  toBase,
} from '../../money.ts';
import { badRequest, conflict } from '../../refusals.ts';
import { find, route, type Right } from '../../routes.ts';
import type { Shop } from '../../shop.ts';
import { newId, type StoreData } from '../../state.ts';

export interface AssetData {
  assets: StoredAsset[];
}

export interface StoredAsset {
  id: number;
  name: string;
  category: string | null;
  /**
   * The schedule is counted from this day, even where the ledger entry had to move to a later,
   * open one.
   */
  purchaseDate: string;
  /** In `currencyMode`. */
  purchaseCost: number;
  /**
   * In `currencyMode`, like the cost.
   */
  residualValue: number;
  currencyMode: CurrencyCode;
  currencyRate: number;
  /**
   * Converted once, at the rate of the purchase; depreciation and disposal go on using this
   * figure.
   */
  basePurchaseCost: number;
  /** What is charged over its whole life, in base. */
  baseToCharge: number;
  usefulLifeMonths: number;
  /**
   * True for what the shop already had: it is booked against opening equity instead of cash.
   */
  openingBalance: boolean;
  /** Every month since the purchase that was charged. */
  charged: DepreciationScheduleEntry[];
  /**
   * Null while the asset is in use. Once set, the book value is 0, depreciation runs pass the
   * asset by and a second disposal is refused.
   */
  disposal: { date: string; baseProceeds: number } | null;
}

export const noAssets = (): AssetData => ({ assets: [] });

export const chargedSoFar = ({ charged }: StoredAsset): number =>
  sum(charged, ({ amount }) => amount);

/** In base. */
export const bookValue = (asset: StoredAsset): number =>
  asset.disposal ? 0 : exact(asset.basePurchaseCost - chargedSoFar(asset));

/** What everything is still worth in the books, in base; null for a shop that registers none. */
export const assetsBookValue = ({ assets }: StoreData): number | null =>
  assets.length > 0 ? sum(assets, bookValue) : null;

/**
 * Depreciation, book value and status are not stored but worked out for each reply, so they cannot
 * drift away from `charged` and `disposal`.
 */
function assetReply(asset: StoredAsset): FixedAsset {
  const { id, name, category, purchaseDate, purchaseCost, basePurchaseCost } = asset;
  const { currencyMode, currencyRate, openingBalance } = asset;
  return {
    id,
    name,
    category,
    purchaseDate,
    purchaseCost,
    basePurchaseCost,
    currencyMode,
    currencyRate,
    accumulatedDepreciation: chargedSoFar(asset),
    netBookValue: bookValue(asset),
    status: asset.disposal ? 'DISPOSED' : 'ACTIVE',
    openingBalance,
  };
}

/**
 * `toSorted` makes a copy, so `reverse` leaves the stored order alone.
 */
export const newestAssets = ({ assets }: StoreData): StoredAsset[] =>
  assets
    .toSorted((a, b) =>
      oldestFirst({ id: a.id, date: a.purchaseDate }, { id: b.id, date: b.purchaseDate }),
    )
    .reverse();

/**
 * The key shared by all cash movements and ledger entries of one asset, by which they can be found
 * together.
 */
const documentOf = ({ id }: StoredAsset): string => `asset:${id}`;

/**
 * Registers an asset and books its cost. The residual value is checked before an id is taken or
 * anything is written.
 */
export function addAsset(shop: Shop, request: FixedAssetRequest): StoredAsset {
  const { data } = shop;
  const { amount, purchaseDate, usefulLifeMonths } = request;
  const residualValue = request.residualValue ?? 0;
  // Both are in the currency of the purchase, so they can be compared before conversion. Equal
  // values are allowed and leave nothing to depreciate.
  if (residualValue > amount)
    throw badRequest({
      en: 'The residual value is higher than the cost.',
      ar: 'القيمة المتبقية أعلى من التكلفة.',
    });
  const money = denomination(data, request.currencyMode, request.currencyRate);
  const basePurchaseCost = toBase(data, amount, money);
  const date = businessDay(shop, purchaseDate);
  const asset: StoredAsset = {
    id: newId(data, 'asset'),
    name: request.name,
    category: request.category?.trim() || null,
    purchaseDate,
    purchaseCost: amount,
    residualValue,
    ...money,
    basePurchaseCost,
    baseToCharge: exact(basePurchaseCost - toBase(data, residualValue, money)),
    usefulLifeMonths,
    openingBalance: request.openingBalance ?? false,
    charged: [],
    disposal: null,
  };
  // Only a real purchase takes money out of the drawer.
  if (!asset.openingBalance) {
    addCash(shop, documentOf(asset), {
      kind: 'ASSET_OUT',
      date,
      currency: asset.currencyMode,
      amount: -amount,
      baseAmount: -basePurchaseCost,
    });
  }
  // The cost goes to 1500 against either opening equity or cash. An opening asset bought in a
  // closed year is entered on an open day instead, while a purchase keeps its own date.
  addEntry(shop, documentOf(asset), {
    entryDate: asset.openingBalance ? openDay(data, date) : date,
    referenceType: 'FIXED_ASSET',
    referenceId: asset.id,
    ...money,
    lines: [
      debit('1500', basePurchaseCost, 'FixedAssetAcquisition'),
      asset.openingBalance
        ? credit('3300', basePurchaseCost, 'OpeningBalanceEquity')
        : credit('1100', basePurchaseCost, 'FixedAssetCashPaid'),
    ],
  });
  data.assets.push(asset);
  return asset;
}

/** The last day of the month that lies so many months after the one of a day. */
function monthEnd(from: string, months: number): string {
  const [year, month] = from.split('-').map(Number);
  // Day 0 is the last day of the month before. `month` counts from 1 and `Date.UTC` from 0, so
  // 2023-03 plus one month asks for day 0 of May and gives 2023-04-30.
  return new Date(Date.UTC(year!, month! + months, 0)).toISOString().slice(0, 10);
}

/** Charges the months that have ended by a day and were not charged yet; returns what that comes to. */
function charge(shop: Shop, asset: StoredAsset, asOf: string): number {
  // The length of `charged` is the number of months done, so the next month follows from it and
  // gaps are caught up in order.
  const { baseToCharge, usefulLifeMonths, charged, purchaseDate } = asset;
  const before = chargedSoFar(asset);
  const monthly = exact(baseToCharge / usefulLifeMonths);
  let left = exact(baseToCharge - before);
  // Nothing left to charge, as when the residual value equals the cost, ends the schedule as
  // surely as the end of the useful life does.
  while (left > 0 && charged.length < usefulLifeMonths) {
    const end = monthEnd(purchaseDate, charged.length + 1);
    // Dates written as year-month-day sort as text in the order of time. A month that ends on
    // `asOf` itself is charged.
    if (end > asOf) break;
    const isLast = charged.length === usefulLifeMonths - 1;
    // The last month takes whatever rounding has left: 100 over 3 months gives 33.333333 twice and
    // then 33.333334. The minimum keeps earlier months from charging more than is left.
    const amount = isLast ? left : Math.min(monthly, left);
    addEntry(shop, documentOf(asset), {
      entryDate: openDay(shop.data, end),
      referenceType: 'FIXED_ASSET',
      referenceId: asset.id,
      lines: [
        debit('5500', amount, 'DepreciationExpense'),
        credit('1550', amount, 'AccumulatedDepreciation'),
      ],
    });
    // The schedule records the month that was charged, even where `openDay` has put the entry on a
    // later date.
    charged.push({ month: end.slice(0, 7), amount });
    left = exact(left - amount);
  }
  return exact(chargedSoFar(asset) - before);
}

/**
 * Charges every asset still in use up to a day. Assets with nothing due come to 0 and are not
 * counted in the result.
 */
export function runDepreciation(shop: Shop, asOf: string): DepreciationRun {
  const day = businessDate(shop, asOf);
  const amounts = shop.data.assets
    .filter(({ disposal }) => !disposal)
    .map((asset) => charge(shop, asset, day))
    .filter((amount) => amount > 0);
  return { assetsCharged: amounts.length, totalPosted: sum(amounts, (amount) => amount) };
}

/** The money as it came in. Who sends only its value has counted it in the base currency. */
function received(data: StoreData, { disposalProceeds, amount, ...sent }: Disposal) {
  // An amount of 0 counts as not sent, just like a missing one.
  if (!amount || !sent.currencyMode) {
    return { currency: baseCurrency(data), amount: disposalProceeds, baseAmount: disposalProceeds };
  }
  const money = denomination(data, sent.currencyMode, sent.currencyRate ?? null);
  return { currency: money.currencyMode, amount, baseAmount: toBase(data, amount, money) };
}

/**
 * Takes an asset out of the books and records what it fetched. It stays in the register, marked as
 * disposed.
 */
export function dispose(shop: Shop, asset: StoredAsset, request: Disposal): void {
  const { disposalDate } = request;
  if (asset.disposal)
    throw conflict({
      en: `"${asset.name}" has already been disposed of.`,
      ar: `«${asset.name}» مستبعد من قبل.`,
    });
  // Disposal on the day of the purchase itself is allowed.
  if (disposalDate < asset.purchaseDate) {
    throw badRequest({
      en: 'The disposal lies before the purchase.',
      ar: 'تاريخ الاستبعاد قبل تاريخ الشراء.',
    });
  }
  const date = businessDay(shop, disposalDate);
  const proceeds = received(shop.data, request);
  // This has to come before the accumulated sum is read; otherwise the months not yet charged
  // would end up in the loss.
  charge(shop, asset, disposalDate);
  const accumulated = chargedSoFar(asset);
  // For a cost of 1000, 600 charged and 300 received this is 100. Below zero it is a gain.
  const loss = exact(asset.basePurchaseCost - accumulated - proceeds.baseAmount);
  addCash(shop, documentOf(asset), { kind: 'ASSET_IN', date, ...proceeds });
  // The loss is defined as the remainder, so the lines balance: 300 + 600 + 100 stand against the
  // cost of 1000.
  addEntry(shop, documentOf(asset), {
    entryDate: date,
    referenceType: 'FIXED_ASSET',
    referenceId: asset.id,
    lines: [
      debit('1100', proceeds.baseAmount, 'DisposalCashReceived'),
      debit('1550', accumulated, 'DisposalClearAccumDep'),
      credit('1500', asset.basePurchaseCost, 'DisposalRemoveAssetCost'),
      debit('5600', loss, loss > 0 ? 'DisposalLoss' : 'DisposalGain'),
    ],
  });
  asset.disposal = { date, baseProceeds: proceeds.baseAmount };
}

const detail = (asset: StoredAsset): FixedAssetDetail => ({
  asset: assetReply(asset),
  schedule: asset.charged,
});

/**
 * Shared by the POST route and the spreadsheet import, so a change here applies to both.
 */
export const assetRequest = record<FixedAssetRequest>({
  name: filledText,
  category: optional(text),
  purchaseDate: day,
  amount: numFrom(0.01),
  usefulLifeMonths: intFrom(1),
  residualValue: optional(numFrom(0)),
  openingBalance: optional(bool),
  currencyMode: currency,
  currencyRate: num,
});

/**
 * `disposalProceeds` is required even when `amount` and a currency are sent, though `received`
 * then goes by those.
 */
const disposal = record<Disposal>({
  disposalDate: day,
  disposalProceeds: numFrom(0),
  amount: optional(numFrom(0)),
  currencyMode: optional(currency),
  currencyRate: optional(num),
});

const needs: Right[] = ['ADMIN'];

export const assetRoutes = [
  route('GET', '/fixed-assets', { needs }, ({ data }) => newestAssets(data).map(assetReply)),
  route('POST', '/fixed-assets', { needs, body: assetRequest }, (shop, { body }) =>
    assetReply(addAsset(shop, body)),
  ),
  route('GET', '/fixed-assets/:id', { needs }, ({ data }, { id }) =>
    detail(find(data.assets, id, 'Asset')),
  ),
  route('POST', '/fixed-assets/run-depreciation', { needs }, (shop, { query }) =>
    runDepreciation(shop, query.requiredDay('asOf')),
  ),
  route('POST', '/fixed-assets/:id/dispose', { needs, body: disposal }, (shop, { id, body }) =>
    dispose(shop, find(shop.data.assets, id, 'Asset'), body),
  ),
];
