/*
 * Checks printing from a separate window, with window.open replaced by a spy so that no real one
 * opens. The first group lends an iframe's window as the paper, so the page is really written into
 * a document. The second uses a hand-made window that records print and close in order. Fake
 * timers stand in for the layout delay and the closing timeout, and real timers and functions
 * return after each test.
 */
import { html } from '../core/text/html';
import { openPrintWindow, printWindow } from './print-window';

describe('print window', () => {
  const options = { width: 520, height: 700, delayMs: 300 };

  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });

  it('prints the laid-out page and closes when the print dialog has been answered', () => {
    vi.useFakeTimers();
    const frame = document.body.appendChild(document.createElement('iframe'));
    const paper = frame.contentWindow!;
    vi.spyOn(window, 'open').mockReturnValue(paper);
    const print = vi.spyOn(paper, 'print').mockReturnValue();
    const close = vi.spyOn(paper, 'close').mockReturnValue();

    expect(printWindow(html`<p>${'<b>Tea</b>'}</p>`, options)).toBe(true);
    // The tags show up as text, which proves that html escaped the interpolated string.
    expect(paper.document.body.textContent).toBe('<b>Tea</b>');
    expect(print).not.toHaveBeenCalled();
    vi.advanceTimersByTime(300);
    expect(print).toHaveBeenCalledOnce();
    // Printing alone must not close the window; that waits for afterprint.
    expect(close).not.toHaveBeenCalled();
    paper.dispatchEvent(new Event('afterprint'));
    expect(close).toHaveBeenCalledOnce();
    frame.remove();
  });

  it('says so when the browser refuses the window', () => {
    vi.spyOn(window, 'open').mockReturnValue(null);
    expect(printWindow('', options)).toBe(false);
  });
});

/** A window that remembers what happened to it. */
function fakeWindow() {
  const events: string[] = [];
  const target = new EventTarget();
  const opened = {
    document: document.implementation.createHTMLDocument(),
    closed: false,
    focus: () => undefined,
    print: () => events.push('print'),
    close: () => {
      events.push('close');
      // The code under test looks at closed before it closes, so without this flag a later close
      // would be recorded twice.
      opened.closed = true;
    },
    addEventListener: target.addEventListener.bind(target),
    answerDialog: () => target.dispatchEvent(new Event('afterprint')),
    events,
  };
  vi.spyOn(window, 'open').mockReturnValue(opened as unknown as Window);
  return opened;
}

describe('window of a document', () => {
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
    // Running past the closing timeout shows that an answered dialog leaves no second close
    // behind.
    vi.advanceTimersByTime(60_000);
    expect(opened.events).toEqual(['print', 'close']);
  });

  it('goes by itself when nobody answers', () => {
    const opened = fakeWindow();
    openPrintWindow('<p>Receipt</p>');
    // One step covers both events: printing after 400 ms and closing at 60,000 ms, counted from
    // the print call and not from the dialog.
    vi.advanceTimersByTime(60_000);
    expect(opened.events).toEqual(['print', 'close']);
  });

  it('says so when the browser refuses a window', () => {
    vi.spyOn(window, 'open').mockReturnValue(null);
    expect(openPrintWindow('')).toBe(false);
  });
});
