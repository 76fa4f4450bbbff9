/*
 * Checks the decision about the rate prompt case by case, with emphasis on which fact wins when
 * several apply.
 */
import { decideRatePrompt, type RateFacts } from './rate-prompt';

/**
 * Lacks both `rateSetToday` and `snoozed`, so on its own it leads to `DAILY`; most other cases
 * change it just enough to reach another answer.
 */
const known = { rateEverSet: true, serverSource: 'SETTING', serverRate: 140 };

it.each<[string, RateFacts | undefined, string]>([
  ['nothing known', undefined, 'FIRST_TIME'],
  ['never set, though the server has one', { ...known, rateEverSet: false }, 'FIRST_TIME'],
  [
    'missing on the server, though set here today',
    { ...known, serverSource: 'NONE', rateSetToday: true },
    'SERVER_MISSING',
  ],
  ['a rate of 1 is none', { ...known, serverRate: 1, snoozed: true }, 'SERVER_MISSING'],
  ['a rate as text is none', { ...known, serverRate: '140' as never }, 'SERVER_MISSING'],
  ['a new day', known, 'DAILY'],
  ['set today', { ...known, rateSetToday: true }, 'NONE'],
  ['server silent, a new day', { rateEverSet: true, serverSource: null }, 'DAILY'],
  ['server silent, snoozed', { rateEverSet: true, serverSource: null, snoozed: true }, 'NONE'],
])('rate prompt: %s', (_, facts, expected) => {
  expect(decideRatePrompt(facts)).toBe(expected);
});
