const FIRST_TRY_MS = 60;
const NEXT_TRY_MS = 100;
const TRIES = 30;
/** For so many tries only what was meant will do: its page may still be loading. */
const PATIENT_TRIES = 15;
const LIT_MS = 4200;

const LIT = 'help-spotlight';

let spotlightTimer: ReturnType<typeof setTimeout> | undefined;

/** Lights up the first of these elements that shows; the later ones stand in when it does not. */
export function spotlight(selectors: readonly string[], lit: (element: Element) => void): void {
  let tries = 0;
  const look = (): void => {
    tries++;
    const element = selectors
      .slice(0, tries > PATIENT_TRIES ? undefined : 1)
      .map((selector) => document.querySelector<HTMLElement>(selector))
      .find((found) => found && isDisplayed(found));
    if (element) {
      light(element);
      lit(element);
    } else if (tries < TRIES) {
      setTimeout(look, NEXT_TRY_MS);
    }
  };
  setTimeout(look, FIRST_TRY_MS);
}

/** Takes part in the layout, and is not fixed to the window. */
function isDisplayed(element: HTMLElement): boolean {
  return element.offsetParent !== null;
}

function light(element: HTMLElement): void {
  for (const other of document.querySelectorAll(`.${LIT}`)) other.classList.remove(LIT);
  const isCalm = matchMedia('(prefers-reduced-motion: reduce)').matches;
  element.scrollIntoView({
    behavior: isCalm ? 'instant' : 'smooth',
    block: 'center',
    inline: 'nearest',
  });
  element.classList.add(LIT);
  clearTimeout(spotlightTimer);
  spotlightTimer = setTimeout(() => element.classList.remove(LIT), LIT_MS);
}
