/*
 * Puts a price rule into words while it is being entered. It takes the input plan and the test for
 * entered values from the same functions as the request, then words either a list of set prices or
 * a change of the cost or current price.
 */
import type { TextKey } from '../../../core/i18n/dictionary';
import { asFigure } from '../../../core/text/direction';
import { type CurrencyKey, inputPlan, isEntered, type PriceRule } from './price-rule';

/**
 * The sign stands apart from the absolute value, so -2.5 with " USD" reads "- 2.5 USD".
 */
const signed = (value: number, unit = ''): string =>
  `${value < 0 ? '-' : '+'} ${asFigure(Math.abs(value) + unit)}`;

/** The rule as a sentence, "New price = cost + 30%"; what is still missing is "…". */
export function ruleSentence(
  rule: PriceRule,
  text: (key: TextKey) => string,
  currencyCode: (key: CurrencyKey) => string,
): string {
  const { basis, mode, currencyKeys, amount, adjustmentValues } = rule;
  const plan = inputPlan(basis, mode, currencyKeys);
  const prefix = `${text('bulkEchoPrefix')} =`;
  // Cost + 0% is a complete rule, but a current price changed by 0 is still unfinished and reads
  // "…".
  const zeroCounts = plan.directPrice || (!plan.perCurrencyInputs && basis === 'COST');
  // A single amount goes through the same path as a list of one key; for a percentage that key is
  // null and the code stays empty.
  const entered = (plan.perCurrencyInputs ? currencyKeys : [plan.fixedCurrencyKey]).flatMap(
    (key) => {
      const value = plan.perCurrencyInputs ? adjustmentValues[key!] : amount;
      return isEntered(value, zeroCounts) ? [{ value, code: key ? currencyCode(key) : '' }] : [];
    },
  );

  if (plan.directPrice) {
    // With no currency known there is no code, and a price without its currency is left out.
    const prices = entered.filter(({ code }) => code);
    if (!prices.length) return `${prefix} …`;
    const list = prices.map(({ value, code }) => asFigure(`${value} ${code}`)).join(' · ');
    return `${prefix} ${list} ${text('bulkEchoPerUnit')}`;
  }
  const word = text(basis === 'COST' ? 'bulkEchoCostWord' : 'bulkEchoCurrentWord');
  const change = entered.map(({ value, code }) => {
    if (mode === 'PERCENTAGE') return signed(value, '%');
    if (plan.perCurrencyInputs) return asFigure(`${code} ${signed(value)}`);
    return signed(value, code && ` ${code}`);
  });
  return `${prefix} ${word} ${change.join(' · ') || '…'}`;
}
