import { Directive, ElementRef, inject, type OnDestroy } from '@angular/core';

import { platformKind } from '../../core/run/run-settings';
import { ShellPanelsService } from '../shell-panels.service';

const LONG_PRESS_MS = 700;

/** The brand leads home; on an Android till, held for a while, it opens the manager's actions instead. */
@Directive({ selector: 'a[appBrandPress]' })
export class BrandPressDirective implements OnDestroy {
  private readonly panels = inject(ShellPanelsService);
  private mobilePressTimer: ReturnType<typeof setTimeout> | undefined;
  private brandPressWasLong = false;
  private pressedAt = 0;

  constructor() {
    if (platformKind() !== 'android') return;
    const brand: HTMLElement = inject(ElementRef).nativeElement;
    // The phone would select the name or offer its own menu for links, and end the press.
    brand.style.userSelect = 'none';
    brand.addEventListener('contextmenu', (event) => event.preventDefault());
    brand.addEventListener('pointerdown', (event) => this.onBrandPressStart(event));
    brand.addEventListener('pointerup', (event) => this.letGo(event));
    brand.addEventListener('pointercancel', () => this.onBrandPressEnd());
    // On the way down: before the link takes the click.
    brand.addEventListener('click', (event) => this.onBrandClick(event), { capture: true });
  }

  ngOnDestroy(): void {
    this.onBrandPressEnd();
  }

  private onBrandPressStart({ timeStamp }: Event): void {
    this.onBrandPressEnd();
    this.brandPressWasLong = false;
    this.pressedAt = timeStamp;
    this.mobilePressTimer = setTimeout(() => this.openActions(), LONG_PRESS_MS);
  }

  private openActions(): void {
    this.brandPressWasLong = true;
    this.panels.mobileSheetOpen.set(true);
  }

  /** A busy phone hears of the end before its timer: the finger's own time counts. */
  private letGo({ timeStamp }: Event): void {
    this.onBrandPressEnd();
    if (!this.brandPressWasLong && timeStamp - this.pressedAt >= LONG_PRESS_MS) this.openActions();
  }

  private onBrandPressEnd(): void {
    clearTimeout(this.mobilePressTimer);
  }

  private onBrandClick(event: Event): void {
    if (this.brandPressWasLong) {
      event.preventDefault();
      event.stopImmediatePropagation();
    }
    this.brandPressWasLong = false;
  }
}
