/*
 * Signs the user in and then opens the address they came for. While the component is created, the
 * remembered name is read first; it decides whether the configured account is offered, and both
 * decide what the form starts with. Submitting sets `loading`, which blocks a second attempt until
 * the sign-in has failed or the navigation has ended. A failure becomes a text in `error`, which
 * also carries the notice of an expired session.
 */
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  signal,
  viewChild,
} from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { Eye, EyeOff, LockKeyhole, LogIn, User } from 'lucide';

import { environment } from '../../../environments/environment';
import { ClientConfigService } from '../../core/config/client-config.service';
import { TranslationService } from '../../core/i18n/translation.service';
import { AuthService } from '../../core/session/auth.service';
import { deviceStorage } from '../../core/storage/device-storage';
import { BannerComponent } from '../../ui/banner/banner.component';
import { BusyComponent } from '../../ui/busy/busy.component';
import { FieldComponent } from '../../ui/field/field.component';
import { SubmitDirective } from '../../ui/form/submit.directive';
import { IconDirective } from '../../ui/icon/icon.directive';
import { signInFailureText } from './sign-in-failure';

/**
 * Names already stored on devices are found under this key; with another one they would be
 * forgotten.
 */
const REMEMBERED_USERNAME_KEY = 'tavro_remembered_username';

@Component({
  selector: 'app-login',
  imports: [BannerComponent, BusyComponent, FieldComponent, IconDirective, SubmitDirective],
  templateUrl: './login.component.html',
  styleUrl: './login.component.css',
})
export class LoginComponent {
  protected readonly icons = {
    eye: Eye,
    eyeOff: EyeOff,
    lockKeyhole: LockKeyhole,
    logIn: LogIn,
    user: User,
  };

  private readonly auth = inject(AuthService);
  private readonly router = inject(Router);
  protected readonly texts = inject(TranslationService);

  protected readonly config = inject(ClientConfigService);
  protected readonly clientLogoFailed = signal(false);
  protected readonly hasClientLogo = computed(
    () => !!this.config.get().logo.light && !this.clientLogoFailed(),
  );

  /**
   * Has to stand above the fields that start from it, and below `config`, which
   * `configuredFirstSignIn` needs: fields are set in the order they are written.
   */
  private readonly rememberedUsername = deviceStorage.read(REMEMBERED_USERNAME_KEY) ?? '';
  /** The account that a new installation starts with, offered while no other name is remembered. */
  protected readonly firstSignIn = this.rememberedUsername ? null : this.configuredFirstSignIn();

  /**
   * With `rana` remembered the form starts with that name and no password, even if an account is
   * configured. With nothing remembered it starts with both halves of that account, or empty.
   */
  protected readonly username = signal(this.firstSignIn?.username ?? this.rememberedUsername);
  protected readonly password = signal(this.firstSignIn?.password ?? '');
  /**
   * Ticked only for a name that was remembered; an offered account is not kept unless the user
   * asks for it.
   */
  protected readonly rememberMe = signal(!!this.rememberedUsername);
  protected readonly usernameLeft = signal(false);
  protected readonly passwordLeft = signal(false);
  protected readonly showPassword = signal(false);
  /** Browsers keep what they filled in by themselves to themselves until the page is touched. */
  protected readonly filledByBrowser = signal(false);
  protected readonly isComplete = computed(() => !!this.username() && !!this.password());

  protected readonly loading = signal(false);
  protected readonly error = signal<string | null>(null);

  private readonly returnUrl: string;
  private readonly usernameInput = viewChild.required<ElementRef<HTMLElement>>('usernameInput');
  private readonly passwordInput = viewChild.required<ElementRef<HTMLElement>>('passwordInput');

  constructor() {
    const { queryParamMap } = inject(ActivatedRoute).snapshot;
    // `||` rather than `??`, so that an empty parameter leads to the start page too.
    this.returnUrl = queryParamMap.get('returnUrl') || '/';
    if (queryParamMap.get('reason') === 'sessionExpired') {
      this.error.set(this.texts.instant('sessionExpired'));
    }
    // The inputs exist only after the first render, and a required `viewChild` throws when read
    // before that. Focus goes to the first thing still to be typed: the password once a name is
    // there.
    afterNextRender(() => {
      const next = this.username() ? this.passwordInput() : this.usernameInput();
      next.nativeElement.focus();
    });
  }

  /**
   * The values are passed as functions because `replace` gives `$` a meaning in a plain
   * replacement text: a password such as `a$&b` would be shown with the placeholder inside it.
   */
  protected firstSignInHint(username: string, password: string): string {
    return this.texts
      .instant('loginDefaultCredentialsHint')
      .replace('{username}', () => username)
      .replace('{password}', () => password);
  }

  protected togglePasswordVisibility(): void {
    this.showPassword.update((shown) => !shown);
  }

  protected onSubmit(): void {
    if (this.loading()) return;
    if (!this.isComplete()) {
      this.error.set(this.texts.instant('enterBothUsernameAndPassword'));
      return;
    }
    this.loading.set(true);
    this.error.set(null);
    // Done before the server answers, so a refused attempt also changes which name is remembered.
    if (this.rememberMe()) deviceStorage.write(REMEMBERED_USERNAME_KEY, this.username());
    else deviceStorage.remove(REMEMBERED_USERNAME_KEY);

    this.auth.login(this.username(), this.password()).subscribe({
      // `loading` stays set here; `openReturnUrl` clears it once the navigation is over, so the
      // form cannot be sent again in between.
      next: () => void this.openReturnUrl(),
      error: (failure: Error) => {
        this.error.set(signInFailureText(failure, this.texts));
        this.loading.set(false);
      },
    });
  }

  /**
   * Only a navigation that throws leads to the start page. One that a guard turns down resolves to
   * false and is left as it is.
   */
  private async openReturnUrl(): Promise<void> {
    try {
      await this.router.navigateByUrl(this.returnUrl);
    } catch {
      // The address is from outside and may name no page at all.
      await this.router.navigateByUrl('/');
    } finally {
      // Runs even when the start page cannot be opened either, so the form does not stay locked.
      this.loading.set(false);
    }
  }

  /**
   * Gives the account only when both halves are filled in; a name without a password counts as
   * none. The empty object stands in where nothing is configured, so that taking it apart does not
   * fail.
   */
  private configuredFirstSignIn(): { username: string; password: string } | null {
    const { username, password } = this.config.get().firstSignIn ?? {};
    return !environment.hosted && username && password ? { username, password } : null;
  }
}
