/*
 * Draws the small inline SVG icons for contact lines. They are built once on loading, take the
 * colour of the surrounding text and are hidden from screen readers.
 */
import { html, type Insert } from '../core/text/html';

/**
 * Drawings must fit the 24 by 24 view box; no width or height is set here.
 */
function icon(drawing: Insert) {
  return html`<svg
    class="icon"
    viewBox="0 0 24 24"
    fill="none"
    stroke="currentColor"
    stroke-width="2"
    stroke-linecap="round"
    stroke-linejoin="round"
    aria-hidden="true"
  >
    ${drawing}
  </svg>`;
}

export const GLOBE_ICON = icon(html`
  <circle cx="12" cy="12" r="10" />
  <path d="M2 12h20M12 2a14.5 14.5 0 0 0 0 20 14.5 14.5 0 0 0 0-20" />
`);

export const PHONE_ICON = icon(html`
  <path
    d="M14 16.6a1 1 0 0 0 1-.3l.4-.5A2 2 0 0 1 17 15h3a2 2 0 0 1 2 2v3a2 2 0 0 1-2 2A18 18 0 0 1 2 4a2 2 0 0 1 2-2h3a2 2 0 0 1 2 2v3a2 2 0 0 1-.8 1.6l-.5.4a1 1 0 0 0-.3 1.2A14 14 0 0 0 14 16.6"
  />
`);

export const ADDRESS_ICON = icon(html`
  <path d="M20 10c0 5-5.5 10.2-7.4 11.8a1 1 0 0 1-1.2 0C9.5 20.2 4 15 4 10a8 8 0 0 1 16 0" />
  <circle cx="12" cy="10" r="3" />
`);
