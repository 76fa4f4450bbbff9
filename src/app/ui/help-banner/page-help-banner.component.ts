import { Component, input } from '@angular/core';

import { BannerComponent } from '../banner/banner.component';

/** A help note at the top of a page; small windows need the room. */
@Component({
  selector: 'app-page-help-banner',
  imports: [BannerComponent],
  template: `<app-banner tone="" [text]="text()" />`,
  styles: `
    @media (max-width: 768px) {
      :host {
        display: none;
      }
    }
  `,
})
export class PageHelpBannerComponent {
  readonly text = input('');
}
