import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationCancel, NavigationStart, Router } from '@angular/router';
import { LockKeyhole } from 'lucide';
import { filter, fromEvent, skip } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { latinDigits } from '../../core/numbers/latin-digits';
import { type PinRequest, PinService } from '../../core/pin/pin.service';
import { AuthService } from '../../core/session/auth.service';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import { PIN_LENGTH, PinKeypadComponent } from './pin-keypad.component';

/** How long a wrong PIN shakes before it is cleared. */
const SHAKE_MS = 500;

/** Asks the supervisor whenever something waits for the PIN. Stands in the page once, for the whole run. */
@Component({
  selector: 'app-pin-modal',
  imports: [DialogComponent, PinKeypadComponent],
  templateUrl: './pin-modal.component.html',
})
export class PinModalComponent {
  private readonly pinService = inject(PinService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = LockKeyhole;

  protected readonly currentRequest = signal<PinRequest | null>(null);
  protected readonly visible = computed(() => this.currentRequest() !== null);
  protected readonly pin = signal('');
  protected readonly error = signal(false);
  protected readonly shaking = signal(false);
  private shakeTimer: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    this.pinService.request$
      .pipe(takeUntilDestroyed())
      .subscribe((request) => this.answerNext(request));
    // What somebody asked for who has signed out is not the next user's to confirm.
    inject(AuthService)
      .currentUser$.pipe(
        skip(1),
        filter((user) => user === null),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.cancel());
    // Neither is what a page asked for that is being left, or a navigation that another one replaces.
    inject(Router)
      .events.pipe(
        filter((event) => event instanceof NavigationStart || event instanceof NavigationCancel),
        takeUntilDestroyed(),
      )
      .subscribe(() => this.cancel());
    // On the window, before the scanner and the page: what is typed here is neither a barcode nor
    // meant for the field behind.
    fromEvent<KeyboardEvent>(window, 'keydown', { capture: true })
      .pipe(
        filter(() => this.visible()),
        takeUntilDestroyed(),
      )
      .subscribe((event) => this.onKeydown(event));
    inject(DestroyRef).onDestroy(() => clearTimeout(this.shakeTimer));
  }

  protected onDigit(digit: string): void {
    if (this.pin().length >= PIN_LENGTH) return;
    this.pin.update((typed) => typed + digit);
    if (this.pin().length === PIN_LENGTH) this.submit();
  }

  protected onBackspace(): void {
    // The wrong digits are about to go; what is typed next must not go with them.
    this.pin.update((typed) => (this.shaking() ? '' : typed.slice(0, -1)));
    this.endShake();
    this.error.set(false);
  }

  protected cancel(): void {
    const request = this.currentRequest();
    this.answerNext(null);
    request?.reject();
  }

  private submit(): void {
    const request = this.currentRequest();
    if (this.pinService.verifyPin(this.pin())) {
      this.answerNext(null);
      request?.resolve();
      return;
    }
    this.error.set(true);
    this.shaking.set(true);
    this.shakeTimer = setTimeout(() => {
      this.endShake();
      this.pin.set('');
    }, SHAKE_MS);
  }

  private endShake(): void {
    clearTimeout(this.shakeTimer);
    this.shaking.set(false);
  }

  private onKeydown(event: KeyboardEvent): void {
    const key = latinDigits(event.key);
    const isDigit = /^\d$/.test(key) && !event.ctrlKey && !event.altKey && !event.metaKey;
    if (!isDigit && !['Backspace', 'Enter', 'Escape'].includes(key)) return;
    event.stopImmediatePropagation();
    // Enter on a key of the pad presses that key.
    const pressesButton = key === 'Enter' && (event.target as Element).closest?.('.pad-keys');
    if (pressesButton) return;
    event.preventDefault();
    if (event.repeat) return;
    if (isDigit) this.onDigit(key);
    else if (key === 'Backspace') this.onBackspace();
    else if (key === 'Escape') this.cancel();
  }

  /** Whoever still waits when the next request comes is refused: the pad answers one at a time. */
  private answerNext(request: PinRequest | null): void {
    const waiting = request && this.currentRequest();
    this.endShake();
    this.currentRequest.set(request);
    this.pin.set('');
    this.error.set(false);
    waiting?.reject();
  }
}
