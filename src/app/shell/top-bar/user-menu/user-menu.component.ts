import { Component, computed, ElementRef, inject, signal, viewChild } from '@angular/core';
import { RouterLink } from '@angular/router';
import { LucideLogOut, LucideSettings } from '@lucide/angular';

import { ClientConfigService } from '../../../core/config/client-config.service';
import type { Language } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { AuthService } from '../../../core/session/auth.service';
import { PermissionsService } from '../../../core/session/permissions.service';
import { CurrencySwitchComponent } from '../currency-switch/currency-switch.component';

/** The account button with its menu: who is signed in, the language, signing out. */
@Component({
  selector: 'app-user-menu',
  imports: [CurrencySwitchComponent, LucideLogOut, LucideSettings, RouterLink],
  templateUrl: './user-menu.component.html',
  styleUrl: './user-menu.component.css',
  host: {
    '(document:click)': 'closeFromOutside($event)',
    '(document:keydown.escape)': 'closeByKey()',
  },
})
export class UserMenuComponent {
  private readonly auth = inject(AuthService);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef);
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

  protected closeFromOutside(event: Event): void {
    if (!event.composedPath().includes(this.host.nativeElement)) this.open.set(false);
  }

  protected closeByKey(): void {
    if (!this.open()) return;
    this.open.set(false);
    this.button().nativeElement.focus();
  }
}
