/*
 * Feeds the scanner service made-up key presses on a fake clock and compares two results: the
 * codes it publishes, in `scans`, and the keys it lets through, in `reached`. The service listens
 * on the document in the capture phase and `note` in the bubbling phase, so a withheld key never
 * gets to `note`. Synthetic presses fill no field, so tests that need a field's content write it
 * themselves.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { BarcodeScannerService } from './barcode-scanner.service';

let scanner: BarcodeScannerService;
let scans: string[];
let reached: string;

/** Presses one key after the other; a number between them is a pause in ms. */
function press(keys: string, ...more: (number | string)[]): void {
  for (const part of [keys, ...more]) {
    if (typeof part === 'number') vi.advanceTimersByTime(part);
    else for (const key of /^(Enter|Tab|F9)$/.test(part) ? [part] : part) pressOne(key);
  }
}

/** `inMs`: pressed that much later, while the till is too busy for its timers. */
function pressOne(key: string, { ctrlKey = false, inMs = 0 } = {}): void {
  const event = new KeyboardEvent('keydown', { key, ctrlKey, bubbles: true, cancelable: true });
  // `timeStamp` can't be assigned, so an own property hides it. It must follow the faked
  // `performance` clock, which the service compares it with.
  Object.defineProperty(event, 'timeStamp', { value: performance.now() + inMs });
  (document.activeElement ?? document.body).dispatchEvent(event);
}

function note({ key }: KeyboardEvent): void {
  reached += key;
}

beforeEach(() => {
  // `Date` tells how long a scan has waited, `performance` how late a key is handled. Microtasks
  // stay real, for the test that awaits one.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout', 'performance'] });
  vi.advanceTimersByTime(1000);
  [scans, reached] = [[], ''];
  scanner = TestBed.inject(BarcodeScannerService);
  scanner.scanned.subscribe(({ barcode }) => scans.push(barcode));
  scanner.enable();
  document.addEventListener('keydown', note);
});

afterEach(() => {
  document.removeEventListener('keydown', note);
  vi.useRealTimers();
});

// In a quick scan the first key gets through and the second, less than 80 ms later, locks the
// burst: the page sees '1' alone. At gaps of 120 ms nothing locks, yet the Enter still completes
// '123'; at 160 ms each key begins a new burst. Without Enter the code goes out after 300 ms, and
// a late Enter belongs to it for 250 more: at 400 it is withheld, at 600 it gets through.
it.each<[string, (number | string)[], string[], string]>([
  ['a scan', ['1234', 'Enter'], ['1234'], '1'],
  ['a scan without Enter', ['1234', 299, 2], ['1234'], '1'],
  ['an Enter that comes late', ['1234', 400, 'Enter'], ['1234'], '1'],
  ['F9 right after a scan without Enter', ['1234', 50, 'F9', 'Enter'], ['1234'], '1F9Enter'],
  ['F9 soon after it', ['1234', 310, 'F9', 50, 'Enter'], ['1234'], '1F9Enter'],
  ['an Enter of its own after a scan', ['1234', 600, 'Enter'], ['1234'], '1Enter'],
  ['a scan that stutters', ['12', 200, '34', 'Enter'], ['1234'], '1'],
  [
    'a figure typed soon after a scan',
    ['6210010000011', 170, '1', 80, '4'],
    ['6210010000011'],
    '614',
  ],
  ['two scans in a row', ['1234', 'Enter', 20, '567', 'Enter'], ['1234', '567'], '15'],
  ['a slow scanner', ['1', 120, '2', 120, '3', 120, 'Enter'], ['123'], '123'],
  ['two keys and no more', ['12', 1100, 'Enter'], [], '1Enter'],
  ['somebody typing', ['1', 160, '2', 160, '3', 160, 'Enter'], [], '123Enter'],
])('tells scans from typing: %s', (_, keys, expected, page) => {
  press('', ...keys);
  expect(scans).toEqual(expected);
  expect(reached).toBe(page);
});

it('reads a code whole whose last keys a stalled browser brings much later', () => {
  TestBed.runInInjectionContext(() => scanner.takeOutOfTexts((code) => code === '6210010000011'));
  press('621001000001', 400);
  // Stamped 5 ms after the twelfth digit, though the timer has already published those twelve. The
  // ended burst is taken up again, and the Enter publishes all thirteen, so only the last scan is
  // compared.
  pressOne('1', { inMs: -395 });
  pressOne('Enter', { inMs: -390 });
  expect([scans.at(-1), reached]).toEqual(['6210010000011', '6']);
  // A digit of its own is none of its keys.
  press('621001000001', 400, '1');
  expect([scans.at(-1), reached]).toEqual(['621001000001', '661']);
});

it('leaves a date to quick fingers, and takes a scan out of it', () => {
  const field = document.body.appendChild(document.createElement('input'));
  field.type = 'date';
  field.focus();
  // A date field locks only after six keys at a scanner's pace. Each pause here starts that count
  // again, so all eight digits get through.
  press('12', 90, '31', 100, '20', 100, '26', 1100);
  expect([scans, reached]).toEqual([[], '12312026']);
  press('1234', 'Enter');
  expect(scans).toEqual(['1234']);
  field.remove();
});

it.each([
  ['an amount', '4.75', 'Tab'],
  ['ten million pounds', '10000000', 'Tab'],
  ['the same by a practised hand', '10,000,000', 'Tab', 45],
  ['a quick word', 'wholesale', ''],
])('leaves %s in its field, wherever the Enter falls', (_, typed, next, gapMs = 75) => {
  const field = document.body.appendChild(document.createElement('input'));
  if (next) field.inputMode = 'decimal';
  field.focus();
  for (const key of typed) press(key, gapMs);
  field.value = typed;
  press('', next);
  field.blur();
  press('', 100, 'Enter');
  field.remove();
  expect([scans, field.value]).toEqual([[], typed]);
});

it('takes the code of goods out of a text, and leaves it a serial number', () => {
  TestBed.runInInjectionContext(() => scanner.takeOutOfTexts((code) => code === '1234'));
  const note = document.body.appendChild(document.createElement('textarea'));
  note.value = 'for Rana ';
  note.focus();
  for (const code of ['1234', '9876']) {
    const before = note.value;
    for (const key of code) {
      // The press comes before the text grows: the service remembers the content at the first key,
      // and that is what it puts back.
      pressOne(key);
      note.value += key;
    }
    press('Enter', 1000);
    expect(note.value).toBe(code === '1234' ? before : `${before}${code}`);
  }
  note.remove();
  expect(scans).toEqual(['1234']);
});

it('leaves a quantity that was typed right before a scan, and reads a code whole that stutters', () => {
  const goods = ['6210010042', '10010042'];
  TestBed.runInInjectionContext(() => scanner.takeOutOfTexts((code) => goods.includes(code)));
  const field = document.body.appendChild(document.createElement('input'));
  field.inputMode = 'decimal';
  field.focus();
  const type = (keys: string) => {
    for (const key of keys) {
      const before = reached;
      pressOne(key);
      if (reached !== before) field.value += key;
    }
  };
  // '510010042' is no code of goods but '10010042' is, so the 5 stays as a quantity. Below, '62'
  // and the rest are goods only together, so the same pause counts as a stutter.
  type('5');
  press('', 100);
  type('10010042');
  press('Enter');
  expect([scans, field.value]).toEqual([['10010042'], '5']);
  press('', 1000);
  type('62');
  press('', 100);
  type('10010042');
  press('Enter');
  expect([scans.at(-1), field.value]).toEqual(['6210010042', '5']);
  field.remove();
});

it('keeps scans for a page that is on its way, unless that takes too long', async () => {
  const isComing = signal(true);
  TestBed.runInInjectionContext(() => scanner.waitWhile(isComing));
  // The first scan will have waited exactly 10,000 ms, and only a shorter wait is passed on.
  press('111', 'Enter', 10_000, '222', 'Enter');
  expect(scans).toEqual([]);
  isComing.set(false);
  TestBed.tick();
  // Rendering only queues the hand-over as a microtask; this lets it run.
  await Promise.resolve();
  expect(scans).toEqual(['222']);
});

it('never begins a code with the digit of a shortcut', () => {
  pressOne('1', { ctrlKey: true });
  press('234', 'Enter');
  expect(scans).toEqual(['234']);
});

it('reads a code without Enter also when the next one comes before the timer', () => {
  press('1234');
  // The clock stands still, so only the time stamps can end the first code: 350 ms is more than
  // the 300 that a locked burst allows.
  for (const key of ['5', '6', '7', 'Enter']) pressOne(key, { inMs: 350 });
  expect(scans).toEqual(['1234', '567']);
});

it.each([
  ['in the middle', '123', '45', ['12345']],
  ['before its Enter', '12345', '', ['12345']],
  ['long after it', '12345', 200, []],
])('reads a code whole when its field loses the focus %s', (_, before, after, expected) => {
  const field = document.body.appendChild(document.createElement('input'));
  field.className = 'barcode-bar-input';
  field.focus();
  press(before);
  // An empty barcode field would mean that it has already read the code, as in the next test, and
  // the Enter would publish nothing.
  field.value = before;
  field.blur();
  press('', after, 'Enter');
  field.remove();
  expect(scans).toEqual(expected);
  expect(field.value).toBe(expected.length ? '' : before);
});

it('reads a code once that its field has taken before a stalled browser brings the Enter', () => {
  const field = document.body.appendChild(document.createElement('input'));
  field.className = 'barcode-bar-input';
  field.focus();
  press('6210010000011', 400);
  field.blur();
  pressOne('Enter', { inMs: -390 });
  field.remove();
  expect([scans, reached]).toEqual([[], '6210010000011']);
});

it('forgets half a scan when it is turned off', () => {
  press('1234');
  scanner.disable();
  // The 1100 ms would also bring out a timer that `disable` had left running.
  press('56', 'Enter', 1100);
  expect(scans).toEqual([]);
  expect(reached).toBe('156Enter');
});
