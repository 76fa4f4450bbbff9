import { Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { LucideMenu, LucideSettings } from '@lucide/angular';

import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { CurrencyService } from '../../core/money/currency.service';
import { PermissionsService } from '../../core/session/permissions.service';
import { ShellPanelsService } from '../shell-panels.service';
import { ConnectionCapsuleComponent } from './connection-capsule/connection-capsule.component';
import { CurrencySwitchComponent } from './currency-switch/currency-switch.component';
import { ShiftCapsuleComponent } from './shift-capsule/shift-capsule.component';
import { UserMenuComponent } from './user-menu/user-menu.component';

/** What stays in view on every page. It runs from left to right in both languages. */
@Component({
  selector: 'app-top-bar',
  imports: [
    ConnectionCapsuleComponent,
    CurrencySwitchComponent,
    LucideMenu,
    LucideSettings,
    RouterLink,
    ShiftCapsuleComponent,
    UserMenuComponent,
  ],
  host: { class: 'topbar', role: 'banner', dir: 'ltr' },
  templateUrl: './top-bar.component.html',
})
export class TopBarComponent {
  protected readonly texts = inject(TranslationService);
  protected readonly permissions = inject(PermissionsService);
  protected readonly currency = inject(CurrencyService);
  protected readonly panels = inject(ShellPanelsService);
  protected readonly config = inject(ClientConfigService);
}
