import { inject, Service, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router } from '@angular/router';
import { filter } from 'rxjs';

import { deviceStorage } from '../../core/storage/device-storage';

const STORAGE_KEY = 'sidebarCollapsed';

/** Whether the sidebar shows icons alone. The table plan needs the room and takes it by itself. */
@Service()
export class SidebarWidthService {
  private readonly collapsed = signal(deviceStorage.read(STORAGE_KEY) === 'true');
  readonly sidebarCollapsed = this.collapsed.asReadonly();
  /** What the user had before the tables took the room; null while they have not. */
  private sidebarCollapsedBeforeAutoCollapse: boolean | null = null;

  constructor() {
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationEnd),
        takeUntilDestroyed(),
      )
      .subscribe(({ urlAfterRedirects }) => this.fitPage(urlAfterRedirects));
  }

  toggleSidebar(): void {
    // The user's own choice outlives the page.
    this.sidebarCollapsedBeforeAutoCollapse = null;
    this.collapse(!this.collapsed());
  }

  private fitPage(url: string): void {
    if (url.startsWith('/table-orders')) {
      this.sidebarCollapsedBeforeAutoCollapse ??= this.collapsed();
      this.collapse(true);
    } else if (this.sidebarCollapsedBeforeAutoCollapse !== null) {
      this.collapse(this.sidebarCollapsedBeforeAutoCollapse);
      this.sidebarCollapsedBeforeAutoCollapse = null;
    }
  }

  private collapse(collapsed: boolean): void {
    this.collapsed.set(collapsed);
    deviceStorage.write(STORAGE_KEY, String(collapsed));
  }
}
