import { openPrintWindow } from './document-window';

/** A window that remembers what happened to it. */
function fakeWindow() {
  const events: string[] = [];
  // A real event target carries the listeners, so answerDialog can send afterprint as a browser
  // would.
  const target = new EventTarget();
  const opened = {
    document: document.implementation.createHTMLDocument(),
    closed: false,
    focus: () => undefined,
    print: () => events.push('print'),
    close: () => {
      events.push('close');
      opened.closed = true;
    },
    addEventListener: target.addEventListener.bind(target),
    answerDialog: () => target.dispatchEvent(new Event('afterprint')),
    events,
  };
  vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
  return opened;
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

it('prints the page and goes when the print dialog is answered', () => {
  const opened = fakeWindow();
  expect(openPrintWindow('<p>Receipt</p>')).toBe(true);
  expect(opened.document.body.textContent).toBe('Receipt');
  vi.advanceTimersByTime(400);
  opened.answerDialog();
  // Another minute passes to show that the timed closing does not add a second close after the
  // dialog's answer.
  vi.advanceTimersByTime(60_000);
  expect(opened.events).toEqual(['print', 'close']);
});

it('goes by itself when nobody answers', () => {
  const opened = fakeWindow();
  openPrintWindow('<p>Receipt</p>');
  vi.advanceTimersByTime(60_000);
  expect(opened.events).toEqual(['print', 'close']);
});

it('says so when the browser refuses a window', () => {
  // Browsers return null from open when they block a popup.
  vi.spyOn(window, 'open').mockReturnValue(null);
  expect(openPrintWindow('')).toBe(false);
});
