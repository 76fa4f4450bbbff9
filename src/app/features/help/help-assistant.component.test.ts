/*
 * Tests the assistant from the outside, by keys, buttons and visible text, against a prepared
 * shop. `openAssistant` sets up the shop and the stored values before it creates the component,
 * and each test then works on the shared `assistant`, which is removed afterwards. The tests cover
 * focus, the place above or below dialogs, the conversation, scans into the question field and the
 * daily hint. The table at the end checks `launcherShift` by itself, without a component.
 */
import { TestBed } from '@angular/core/testing';

import { BarcodeScannerService } from '../../core/scanning/barcode-scanner.service';
import { OpenScreen, prepareShop } from '../../shell/testing/open-screen';
import { DialogStack, type StackedDialog } from '../../ui/dialog/dialog-stack';
import { HelpAssistantComponent } from './help-assistant.component';
import { launcherShift } from './launcher-place';

/** The assistant as somebody at the till meets it. */
class Assistant extends OpenScreen<HelpAssistantComponent> {
  constructor() {
    super(HelpAssistantComponent);
  }

  get isOpen(): boolean {
    return this.element().querySelector('.assistant') !== null;
  }

  async ask(question: string): Promise<void> {
    await this.fill('Type your question…', question);
    await this.press('Send');
  }

  /**
   * The time stamp of the last key, in milliseconds; it starts again with each new `Assistant`.
   */
  private lastKey = 0;

  /** One comes 10 ms after the other, as from a scanner, however busy the machine is. */
  async key(key: string, target: Element = document.body): Promise<KeyboardEvent> {
    // It has to bubble to reach the listeners on the host and the document, and be cancelable for
    // `defaultPrevented` to turn true.
    const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
    // `timeStamp` cannot be set through the constructor, so a property on the event itself hides
    // the real one.
    Object.defineProperty(event, 'timeStamp', { value: (this.lastKey += 10) });
    target.dispatchEvent(event);
    await this.fixture.whenStable();
    return event;
  }
}

let assistant: Assistant;

async function openAssistant(stored: Record<string, string> = {}): Promise<void> {
  prepareShop();
  // Stored before the component exists, so that it starts with these values, as with
  // `tv_help_open` for a card that was left open.
  for (const [key, text] of Object.entries(stored)) localStorage.setItem(key, text);
  assistant = new Assistant();
  await assistant.settle();
}

const uses = () => JSON.parse(localStorage.getItem('tv_help_hint') ?? '{}').uses;

// No media query matches, so the device does not count as a touch screen and the card may take the
// focus.
beforeEach(() => vi.stubGlobal('matchMedia', () => ({ matches: false })));
afterEach(() => {
  assistant.remove();
  sessionStorage.clear();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('comes with F1 from a field, and gives the focus back when it goes', async () => {
  await openAssistant();
  const quantity = document.body.appendChild(document.createElement('input'));
  quantity.focus();
  const event = await assistant.key('F1', quantity);
  expect([event.defaultPrevented, assistant.isOpen]).toEqual([true, true]);
  const question = assistant.field('Type your question…');
  expect(document.activeElement).toBe(question);
  // Sent to the body, outside the card, this Escape does not reach the host's listener; the next
  // one comes from the field and closes the card.
  await assistant.key('Escape');
  expect(assistant.isOpen).toBe(true);
  await assistant.key('Escape', question);
  expect(assistant.isOpen).toBe(false);
  expect(document.activeElement).toBe(quantity);
  quantity.remove();
});

it('gives way to a dialog that needs its place, and comes above it with F1', async () => {
  await openAssistant();
  // Every element reports the same rectangle, so the dialog and the card overlap and the card has
  // to give way.
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 0, 9, 9));
  const box = document.createElement('section');
  const dialog = { box: () => box, holdsScanner: () => false } as Partial<StackedDialog>;
  const stack = TestBed.inject(DialogStack);
  const isAbove = () => assistant.element().querySelector('.assistant.is-above') !== null;

  await assistant.key('F1');
  stack.enter(dialog as StackedDialog);
  await assistant.settle();
  expect([assistant.isOpen, isAbove()]).toEqual([true, false]);
  // The first F1 with a covered card brings it forward. Once it is above, F1 closes it, and the
  // next one opens it above the dialog straight away.
  await assistant.key('F1');
  expect(isAbove()).toBe(true);
  await assistant.key('F1');
  expect(assistant.isOpen).toBe(false);
  await assistant.key('F1');
  expect(isAbove()).toBe(true);
  // With the last dialog gone the card stays open but is no longer raised.
  stack.leave(dialog as StackedDialog);
  await assistant.settle();
  expect([assistant.isOpen, isAbove()]).toEqual([true, false]);
});

it('takes no focus when it was left open, and counts how often it was opened', async () => {
  await openAssistant({ tv_help_open: '1' });
  expect(assistant.isOpen).toBe(true);
  expect(document.activeElement).toBe(document.body);
  // A card that was open from the start does not count as a use.
  expect(uses()).toBeUndefined();
  // The card starts open, so each round closes it and opens it again. That makes five openings, of
  // which the stored count shows 3.
  for (let time = 0; time < 5; time++) {
    await assistant.key('F1');
    await assistant.key('F1');
  }
  expect(uses()).toBe(3);
});

it('answers with steps, and offers what belongs to the last answer', async () => {
  await openAssistant({ tv_help_open: '1' });
  expect(assistant.text()).toContain('Suggested for this page');
  await assistant.ask('discount');
  await assistant.ask('hold');
  expect(assistant.text()).toContain('Press F7');
  // Two questions have been answered by now, but the related ones appear under the latest answer
  // alone.
  expect(assistant.text().match(/Related questions/g)).toHaveLength(1);
  await assistant.ask('weather tomorrow');
  await assistant.press('Browse all topics');
  expect(assistant.element().querySelectorAll('details[open]')).toHaveLength(1);
  await assistant.press('How do I add a category?');
  expect(assistant.text()).toContain('“Add Category”');
  await assistant.press('New conversation');
  expect(assistant.text()).toContain('Suggested for this page');
});

it('hands on what is scanned into a question', async () => {
  await openAssistant({ tv_help_open: '1' });
  const scanner = TestBed.inject(BarcodeScannerService);
  const scans: string[] = [];
  scanner.scanned.subscribe(({ barcode }) => scans.push(barcode));
  scanner.enable();
  const field = assistant.field('Type your question…');
  field.value = 'how';
  field.dispatchEvent(new Event('input'));
  field.focus();
  // A dispatched keydown types nothing, so each character is added to the field by hand after its
  // key.
  for (const key of '6210001') {
    await assistant.key(key, field);
    field.value += key;
    field.dispatchEvent(new Event('input'));
  }
  const enter = await assistant.key('Enter', field);
  scanner.disable();
  // The code has gone to the scanner, the field is back to what was typed before, and Enter does
  // not send the question.
  expect([scans, field.value, enter.defaultPrevented]).toEqual([['6210001'], 'how', true]);
  expect(assistant.text()).toContain('Suggested for this page');
});

it('introduces itself once a day', async () => {
  // The date is not faked, so both assistants in this test live on the real day.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] });
  const introduced = async () => {
    const hint = () => assistant.text().includes('Need anything about the app?');
    const seen = [hint()];
    // The hint is due after 4000 ms and stays for 10,000, so the looks at about 4150 and 14,150 ms
    // fall just after each change.
    for (const ms of [4100, 10_000]) {
      await vi.advanceTimersByTimeAsync(ms);
      seen.push(hint());
    }
    return seen;
  };
  // The clock has to move while the page opens, because a faked timer does not fire by itself.
  await Promise.all([openAssistant(), vi.advanceTimersByTimeAsync(50)]);
  expect(await introduced()).toEqual([false, true, false]);
  assistant.remove();
  assistant = new Assistant();
  expect(await introduced()).toEqual([false, false, false]);
});

// A shift is expected where a panel of 400 pixels touches the launcher's side: right, or left in
// Arabic. The same panel gives null in a window of 900 pixels and 392 in one of 901.
it.each([
  ['no panel', undefined, 1366, false, null],
  ['a panel at the right edge', [966, 1366], 1366, false, 392],
  ['the same in Arabic, where the corner is left', [966, 1366], 1366, true, null],
  ['a panel at the left edge in Arabic', [0, 400], 1366, true, 392],
  ['a window as narrow as that', [500, 900], 900, false, null],
  ['one pixel more', [501, 901], 901, false, 392],
  ['a panel in the middle', [600, 1100], 1366, false, null],
] as const)('keeps clear of %s', (_, edges, width, isRtl, shift) => {
  const panel = edges && { left: edges[0], right: edges[1], width: edges[1] - edges[0] };
  expect(launcherShift(panel, width, isRtl, 20)).toBe(shift);
});
