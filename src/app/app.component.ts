import { Component, inject, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { filter, map } from 'rxjs';

import { TranslationService } from './core/i18n/translation.service';
import { PosEscapeHatchService } from './core/run/pos-escape-hatch.service';
import { AuthService } from './core/session/auth.service';
import { GlobalScannerService } from './shell/global-scanner.service';
import { ToastComponent } from './shell/notices/toast.component';
import { PinModalComponent } from './shell/pin/pin-modal.component';
import { SessionLifeService } from './shell/session/session-life.service';
import { SidebarComponent } from './shell/sidebar/sidebar.component';
import { TopBarComponent } from './shell/top-bar/top-bar.component';

/** The frame around every page. The sign-in page stands alone. */
@Component({
  selector: 'app-root',
  imports: [PinModalComponent, RouterOutlet, SidebarComponent, ToastComponent, TopBarComponent],
  templateUrl: './app.component.html',
  styleUrl: './app.component.css',
})
export class AppComponent {
  private readonly auth = inject(AuthService);
  protected readonly texts = inject(TranslationService);

  /** Follows the page, not the session: frame and page appear and go in the same moment. */
  protected readonly framed = toSignal(
    inject(Router).events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(() => this.auth.isAuthenticated()),
    ),
    { initialValue: this.auth.isAuthenticated() },
  );
  protected readonly mobileMenuOpen = signal(false);

  constructor() {
    inject(GlobalScannerService);
    inject(PosEscapeHatchService);
    inject(SessionLifeService);
  }

  protected toggleMobileMenu(): void {
    this.mobileMenuOpen.update((open) => !open);
  }

  protected closeMobileMenu(): void {
    this.mobileMenuOpen.set(false);
  }
}
