/*
 * Takes the user through setting, changing or removing the PIN, one step at a time, in a single
 * dialog. Digits collect in `typed`, and the one that reaches PIN_LENGTH moves on: the present PIN
 * is checked first, then the new one is entered and repeated. PinService is changed only after
 * that check or that repetition. Steps change through `go()`, which wipes what the last step left;
 * the one exception is Backspace, which can lead from an empty repetition back to the first entry.
 */
import { Component, computed, DestroyRef, inject, output, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { CircleAlert, CircleCheck, LockKeyhole } from 'lucide';
import { filter, fromEvent } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { IconDirective } from '../../ui/icon/icon.directive';
import { TimedText } from '../../ui/timed-text/timed-text';
import { latinDigits } from '../../core/numbers/latin-digits';
import { PinService } from '../../core/pin/pin.service';
import { BannerComponent } from '../../ui/banner/banner.component';
import { DialogComponent } from '../../ui/dialog/dialog.component';
import { PIN_LENGTH, PinKeypadComponent } from './pin-keypad.component';

const SHAKE_MS = 500;
const SUCCESS_MS = 3000;

type Step = 'menu' | 'verify' | 'set' | 'confirm';

/** Sets, changes and removes this device's supervisor PIN. */
@Component({
  selector: 'app-pin-settings',
  imports: [BannerComponent, DialogComponent, IconDirective, PinKeypadComponent],
  templateUrl: './pin-settings.component.html',
  styleUrl: './pin-settings.component.css',
})
export class PinSettingsComponent {
  protected readonly icons = { circleAlert: CircleAlert, circleCheck: CircleCheck };

  readonly closed = output();

  protected readonly pinService = inject(PinService);
  protected readonly texts = inject(TranslationService);
  protected readonly icon = LockKeyhole;
  private readonly dialog = viewChild.required(DialogComponent);

  protected readonly step = signal<Step>('menu');
  protected readonly afterVerify = signal<'change' | 'clear'>('change');
  /** What is typed in the present step. */
  protected readonly typed = signal('');
  /**
   * The first entry, kept while it is repeated. Every step but 'confirm' blanks it in `go()`.
   */
  private newPin = '';

  protected readonly error = signal('');
  protected readonly shaking = signal(false);
  protected readonly success = new TimedText<'ok'>();
  private shakeTimer: ReturnType<typeof setTimeout> | undefined;

  protected readonly prompt = computed(() => {
    if (this.step() === 'set') return this.texts.instant('enterNewPin');
    if (this.step() === 'confirm') return this.texts.instant('confirmNewPin');
    return this.texts.instant(
      this.afterVerify() === 'clear' ? 'enterCurrentPinToClear' : 'enterCurrentPinToChange',
    );
  });

  constructor() {
    // On the window, as the PIN pad does: the scanner must not take the digits for a barcode.
    fromEvent<KeyboardEvent>(window, 'keydown', { capture: true })
      .pipe(
        filter(() => !!this.dialog().box()?.contains(document.activeElement)),
        takeUntilDestroyed(),
      )
      .subscribe((event) => this.onKeydown(event));
    inject(DestroyRef).onDestroy(() => clearTimeout(this.shakeTimer));
  }

  protected startSet(): void {
    // A cancelled removal leaves 'clear' behind. With that value, the right PIN would be removed
    // here instead of leading on to the new entry.
    this.afterVerify.set('change');
    this.go(this.pinService.hasPinConfigured() ? 'verify' : 'set');
  }

  protected startClear(): void {
    this.afterVerify.set('clear');
    this.go('verify');
  }

  protected onDigit(digit: string): void {
    // The keyboard listener also runs while the menu shows, where digits belong to no entry.
    if (this.step() === 'menu') return;
    this.typed.update((typed) => typed + digit);
    if (this.typed().length < PIN_LENGTH) return;

    if (this.step() === 'verify') this.checkCurrentPin();
    else if (this.step() === 'confirm') this.finishSet();
    else {
      // Must come before `go()`, which empties `typed`; 'confirm' is the one step that lets
      // `newPin` live on.
      this.newPin = this.typed();
      this.go('confirm');
    }
  }

  protected onBackspace(): void {
    this.error.set('');
    // After 0421 was entered and nothing repeated, Backspace restores 0421 and the cut below
    // leaves 042, so one more digit completes the first entry again.
    if (this.step() === 'confirm' && !this.typed()) {
      this.step.set('set');
      this.typed.set(this.newPin);
    }
    this.typed.update((typed) => typed.slice(0, -1));
  }

  protected cancelStep(): void {
    this.go('menu');
  }

  protected close(): void {
    this.closed.emit();
  }

  private checkCurrentPin(): void {
    if (!this.pinService.verifyPin(this.typed())) {
      // Stays on the same step but empties the digits. `refuse()` has to follow, because `go()`
      // also clears the error.
      this.go('verify');
      this.refuse(this.texts.instant('incorrectPin'));
    } else if (this.afterVerify() === 'change') {
      this.go('set');
    } else {
      this.pinService.clearPin();
      this.succeed(this.texts.instant('pinCleared'));
    }
  }

  private finishSet(): void {
    if (this.typed() !== this.newPin) {
      // Drops both entries, since either of the two may hold the slip.
      this.go('set');
      this.refuse(this.texts.instant('pinMismatch'));
    } else if (this.pinService.setPin(this.newPin)) {
      this.succeed(this.texts.instant('pinSetSuccess'));
    } else {
      // The user enters a new PIN again without having to repeat the check of the old one.
      this.go('set');
      this.refuse(this.texts.instant('pinNotStored'));
    }
  }

  private go(step: Step): void {
    if (step !== 'confirm') this.newPin = '';
    this.step.set(step);
    this.typed.set('');
    this.error.set('');
    // The button that led here goes, and the focus with it; the digits come from the keyboard too.
    this.dialog().box()?.focus({ preventScroll: true });
  }

  private succeed(text: string): void {
    this.go('menu');
    this.success.show(text, 'ok', SUCCESS_MS);
  }

  private refuse(text: string): void {
    this.error.set(text);
    this.shaking.set(true);
    // A second refusal within 500 ms would otherwise have its shake ended by the timer of the
    // first.
    clearTimeout(this.shakeTimer);
    this.shakeTimer = setTimeout(() => this.shaking.set(false), SHAKE_MS);
  }

  private onKeydown(event: KeyboardEvent): void {
    if (event.ctrlKey || event.altKey || event.metaKey) return;
    // `\d` matches only 0 to 9 in JavaScript, so digits of other scripts are converted before the
    // test.
    const key = latinDigits(event.key);
    const isDigit = /^\d$/.test(key);
    if (!isDigit && key !== 'Backspace') return;
    // A held key is swallowed as well, but counts once: the check for repeats comes only after the
    // event has been stopped.
    event.preventDefault();
    event.stopImmediatePropagation();
    if (event.repeat) return;
    if (isDigit) this.onDigit(key);
    else this.onBackspace();
  }
}
