import { computed, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { EMPTY, of, switchMap } from 'rxjs';

import { ShareholderService } from '../../../core/data/shareholder.service';
import { errorText } from '../../../core/server/error-text';
import type { Shareholder } from '../../../core/records/equity';

/**
 * Whose cash or goods a dialog moves. A sole owner is taken without a question; a shop that never
 * entered its owner gets one from the server. Belongs to the dialog that creates it.
 */
export class OwnerChoice {
  private readonly shareholders = inject(ShareholderService);
  private readonly destroyRef = inject(DestroyRef);

  readonly loading = signal(true);
  readonly pickerMode = signal(false);
  /** Whom the picker offers; empty when nobody had to be asked. */
  readonly activePartners = signal<readonly Shareholder[]>([]);
  readonly hasMultiplePartners = computed(() => this.activePartners().length > 1);
  readonly owner = signal<Shareholder | null>(null);
  /** All partners take their share, instead of one owner. */
  readonly splitMode = signal(false);
  readonly error = signal('');

  /** The question is settled, or cannot be: the form has its turn. */
  readonly isOver = computed(() => !this.loading() && !this.pickerMode());
  readonly isSettled = computed(() => this.owner() !== null || this.splitMode());

  /** `failedText` shows when the server does not say why the owners could not be had. */
  constructor(private readonly failedText: string) {
    this.resolveOwnerOrShowPicker();
  }

  selectPartner(owner: Shareholder): void {
    this.pickerMode.set(false);
    this.setOwner(owner);
  }

  selectSplitMode(): void {
    this.pickerMode.set(false);
    this.splitMode.set(true);
  }

  private resolveOwnerOrShowPicker(): void {
    this.shareholders
      .getAll()
      .pipe(
        switchMap((all) => {
          const active = (all ?? []).filter((shareholder) => shareholder.active);
          const [first] = active;
          if (!first) return this.shareholders.getOrCreateDefaultOwner();
          if (active.length === 1 && first.ownershipPercentage === 100) return of(first);
          this.showPicker(active);
          return EMPTY;
        }),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe({
        next: (owner) => this.setOwner(owner),
        error: (error: unknown) => {
          this.loading.set(false);
          this.error.set(errorText(error, this.failedText));
        },
      });
  }

  private showPicker(partners: readonly Shareholder[]): void {
    this.activePartners.set(partners);
    this.pickerMode.set(true);
    this.loading.set(false);
  }

  private setOwner(owner: Shareholder): void {
    this.owner.set(owner);
    this.loading.set(false);
  }
}
