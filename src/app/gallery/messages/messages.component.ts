/*
 * Holds the state behind the message samples: a timed notice with its tone, a busy state and a
 * banner that can be closed. The three are independent of one another.
 */
import { Component, signal } from '@angular/core';
import { PackageSearch } from 'lucide';

import { TimedText } from '../../ui/timed-text/timed-text';
import { BannerComponent } from '../../ui/banner/banner.component';
import { BusyComponent } from '../../ui/busy/busy.component';
import { PageHelpBannerComponent } from '../../ui/help-banner/page-help-banner.component';
import { StateComponent } from '../../ui/state/state.component';
import { injectSay } from '../say';

@Component({
  selector: 'app-gallery-messages',
  imports: [BannerComponent, BusyComponent, PageHelpBannerComponent, StateComponent],
  templateUrl: './messages.component.html',
  styleUrl: '../gallery-section.css',
})
export class GalleryMessagesComponent {
  protected readonly say = injectSay();
  protected readonly notFound = PackageSearch;
  /**
   * The type parameter limits the tone to the two class names or none.
   */
  protected readonly notice = new TimedText<'tone-warn' | 'tone-bad' | ''>();
  protected readonly busy = signal(false);
  protected readonly isClosed = signal(false);

  /**
   * Stands in for a slow action: busy for a second and a half, then back by itself.
   */
  protected wait(): void {
    this.busy.set(true);
    setTimeout(() => this.busy.set(false), 1500);
  }
}
