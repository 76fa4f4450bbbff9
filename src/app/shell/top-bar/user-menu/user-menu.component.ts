import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { LucideLogOut, LucideSettings } from '@lucide/angular';

import { ClientConfigService } from '../../../core/config/client-config.service';
import type { Language } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { AuthService } from '../../../core/session/auth.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { OutsideDirective } from '../../../ui/layer/outside.directive';
import { CurrencySwitchComponent } from '../currency-switch/currency-switch.component';

/** The account button with its menu: who is signed in, the language, signing out. */
@Component({
  selector: 'app-user-menu',
  imports: [CurrencySwitchComponent, LucideLogOut, LucideSettings, OutsideDirective, RouterLink],
  templateUrl: './user-menu.component.html',
  styleUrl: './user-menu.component.css',
})
export class UserMenuComponent {
  private readonly auth = inject(AuthService);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly button = viewChild.required<ElementRef<HTMLButtonElement>>('button');
  protected readonly texts = inject(TranslationService);
  protected readonly config = inject(ClientConfigService);
  protected readonly currency = inject(CurrencyService);
  protected readonly permissions = inject(PermissionsService);

  protected readonly languages: readonly { code: Language; name: string; label: string }[] = [
    { code: 'en', name: 'English', label: 'EN' },
    { code: 'ar', name: 'العربية', label: 'ع' },
  ];
  protected readonly user = this.auth.currentUser;
  protected readonly initial = computed(() => this.user()?.username.charAt(0).toUpperCase());
  protected readonly open = signal(false);

  protected logout(): void {
    this.open.set(false);
    this.auth.logout();
  }

  protected close(): void {
    // The keyboard goes on from the button, unless it has gone elsewhere already.
    if (this.host.contains(document.activeElement)) this.button().nativeElement.focus();
    this.open.set(false);
  }
}
