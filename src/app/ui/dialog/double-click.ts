/** As long as a double click or tap takes at most, and as far apart as its halves fall. */
const DOUBLE_CLICK_MS = 500;
const DOUBLE_CLICK_PX = 24;

const CONTROLS = 'button, a, input, select, textarea, summary, [role="option"], .dialog, .scrim';

interface Click {
  event: MouseEvent;
  control: Element | null;
  inDialog: boolean;
  /** The address that it fell on. */
  page: string;
}

/** Their second click closes what the first has opened, or answers what it has asked. */
const OPENERS = 'button[aria-haspopup], button[aria-expanded], button[data-asks]';

/** Dialogs, and cards in the page that ask before they book. */
const ASKING = '.modal-overlay, [data-asks]';

/**
 * Many people click everything twice. What has come under the pointer meanwhile, in a dialog, in the
 * place of one or with another page, must not take the second half: it would confirm, choose or close
 * unread. The same control, such as a plus, takes both, unless it opens or asks something.
 */
export class DoubleClicks {
  private first: Click | null = null;

  readonly take = (event: MouseEvent): void => {
    const target = event.target as Element;
    // A key presses a button without a click of the mouse.
    if (event.detail === 0 || !(target instanceof Element)) return;
    const click: Click = {
      event,
      control: controlOf(target),
      inDialog: target.closest(ASKING) !== null,
      page: location.href,
    };
    const { first } = this;
    if (!first || !isSecondHalf(event, first.event)) {
      this.first = click;
    } else if (
      click.control === first.control
        ? click.control?.matches(OPENERS)
        : click.inDialog || first.inDialog || click.page !== first.page
    ) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
  };
}

/** A click on a label is followed by one on its field. */
function controlOf(target: Element): Element | null {
  const label = target.closest('label') ?? (target as HTMLInputElement).labels?.[0];
  return label ?? target.closest(CONTROLS);
}

export function isSecondHalf(event: MouseEvent, first: MouseEvent): boolean {
  // A mouse counts its clicks; taps are told by time and place.
  if ((event as PointerEvent).pointerType === 'mouse') return event.detail > 1;
  const distance = Math.hypot(event.clientX - first.clientX, event.clientY - first.clientY);
  return event.timeStamp - first.timeStamp < DOUBLE_CLICK_MS && distance < DOUBLE_CLICK_PX;
}
