import { afterNextRender, Component, type OnDestroy, ViewEncapsulation } from '@angular/core';

/** Told to the window when an order panel has come or gone: whatever floats over the page looks for room anew. */
export const ORDER_PANEL_CHANGED_EVENT = 'tavro:order-panel-changed';

const tellPage = () => window.dispatchEvent(new Event(ORDER_PANEL_CHANGED_EVENT));

/**
 * The order beside a product picker: `opnHead` above, `opnFoot` below, and between them what scrolls.
 * On narrow windows its parts flow in the host's own layout, without the foot. What stands in it takes
 * the `opn-…` classes, buttons beside those of the kit.
 */
@Component({
  selector: 'app-order-panel',
  template: `
    <div class="opn-head"><ng-content select="[opnHead]" /></div>
    <div class="opn-body"><ng-content /></div>
    <div class="opn-foot"><ng-content select="[opnFoot]" /></div>
  `,
  styleUrl: './order-panel.component.css',
  // The hosts' own elements are styled here.
  encapsulation: ViewEncapsulation.None,
  host: { class: 'opn-panel' },
})
export class OrderPanelComponent implements OnDestroy {
  constructor() {
    afterNextRender(tellPage);
  }

  ngOnDestroy(): void {
    // Once the panel has left the page.
    setTimeout(tellPage);
  }
}
