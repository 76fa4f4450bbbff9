import { html, type Insert } from '../core/text/html';

export const DIVIDER = html`<hr class="r-divider" />`;

/** A label at the start side and, where there is one, a value at the far side. */
function row(className: string, label: Insert, value: Insert) {
  return html`<div class="${className}">
    <div>${label}</div>
    ${value && html`<div>${value}</div>`}
  </div>`;
}

export const factRow = (label: Insert, value: Insert = null) => row('r-meta-row', label, value);
export const totalsRow = (label: Insert, value: Insert) => row('r-totals-row', label, value);
export const sumRow = (label: Insert, value: Insert) => row('r-totals-row r-sum-row', label, value);
export const totalRow = (label: Insert, value: Insert) => row('r-total-row', label, value);
