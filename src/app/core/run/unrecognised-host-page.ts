import { unrecognisedHostMessage } from './api-host';

export const UNRECOGNISED_HOST_ELEMENT_ID = 'tavro-unrecognised-host';

// The page stands alone, before any style of the application can be relied on.
const pageStyle = `position: fixed; inset: 0; z-index: 2147483647; overflow: auto; background: #fff;
  color: #1f2937; font: 16px/1.6 system-ui, sans-serif;`;
const columnStyle =
  'display: grid; gap: 1rem; max-width: 36rem; margin: 15vh auto 3rem; padding: 0 1.5rem;';
const headingStyle = 'color: #b91c1c; font-size: 1.375rem; font-weight: 700; line-height: 1.3;';

/** Lays the refusal of a hosted build over the whole page, once. */
export function showUnrecognisedHostPage(hostname: unknown): void {
  try {
    if (document.getElementById(UNRECOGNISED_HOST_ELEMENT_ID)) return;
    const page = document.createElement('div');
    page.id = UNRECOGNISED_HOST_ELEMENT_ID;
    page.setAttribute('role', 'alert');
    page.dir = 'ltr';
    page.style.cssText = pageStyle;

    const column = document.createElement('div');
    column.style.cssText = columnStyle;
    const paragraphs = unrecognisedHostMessage(hostname).split('\n\n');
    column.append(
      ...paragraphs.map((text, index) => {
        const paragraph = document.createElement('p');
        paragraph.textContent = text;
        if (index === 0) paragraph.style.cssText = headingStyle;
        return paragraph;
      }),
    );

    page.append(column);
    (document.body ?? document.documentElement).append(page);
  } catch {
    // The caller fails all the same; the page only explains why.
  }
}
