import { html } from '../core/text/html';
import { printWindow } from './print-window';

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
    expect(paper.document.body.textContent).toBe('<b>Tea</b>');
    expect(print).not.toHaveBeenCalled();
    vi.advanceTimersByTime(300);
    expect(print).toHaveBeenCalledOnce();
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
