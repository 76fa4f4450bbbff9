import { computed, inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter, map, startWith } from 'rxjs';

import { deviceStorage } from '../../core/storage/device-storage';

const STORAGE_KEY = 'sidebarCollapsed';

/** Whether the sidebar shows icons alone. */
@Service()
export class SidebarWidthService {
  private readonly chosen = signal(deviceStorage.read(STORAGE_KEY) === 'true');
  /**
   * The table plan takes the room by itself. That is never stored: after a reload there the sidebar
   * would not open again on the other pages.
   */
  private readonly givesRoom = signal(false);
  readonly sidebarCollapsed = computed(() => this.givesRoom() || this.chosen());

  constructor() {
    const router = inject(Router);
    router.events
      .pipe(
        filter((event) => event instanceof NavigationEnd),
        map(({ urlAfterRedirects }) => urlAfterRedirects),
        startWith(router.url),
        takeUntilDestroyed(),
      )
      .subscribe((url) => this.givesRoom.set(url.startsWith('/table-orders')));
  }

  toggleSidebar(): void {
    const collapsed = !this.sidebarCollapsed();
    this.givesRoom.set(false);
    this.chosen.set(collapsed);
    deviceStorage.write(STORAGE_KEY, String(collapsed));
  }
}
