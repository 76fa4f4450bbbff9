/*
 * Puts a panel on a page and takes it off again, noting at each event whether the panel is in the
 * document.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';

import { ORDER_PANEL_CHANGED_EVENT, OrderPanelComponent } from './order-panel.component';

@Component({
  imports: [OrderPanelComponent],
  template: `
    @if (isSelling()) {
      <app-order-panel />
    }
  `,
})
class Page {
  readonly isSelling = signal(true);
}

it('tells the page when an order panel is there and when it has left', async () => {
  const seen: boolean[] = [];
  const look = () => seen.push(document.querySelector('.opn-panel') !== null);
  window.addEventListener(ORDER_PANEL_CHANGED_EVENT, look);

  const page = TestBed.createComponent(Page);
  await page.whenStable();
  page.componentInstance.isSelling.set(false);
  await page.whenStable();
  // The panel tells of its leaving from a timer, so this later timer lets that one run first.
  // Without it `seen` would end at the first entry.
  await new Promise((done) => setTimeout(done));
  window.removeEventListener(ORDER_PANEL_CHANGED_EVENT, look);
  expect(seen).toEqual([true, false]);
});
