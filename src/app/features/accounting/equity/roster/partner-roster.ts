import { computed, inject, linkedSignal, type Signal, signal } from '@angular/core';

import { ShareholderService } from '../../../../core/data/shareholder.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { roundTo } from '../../../../core/numbers/numbers';
import type { Shareholder, ShareholderRosterRow } from '../../../../core/records/equity';
import { withPatience } from '../../../../core/server/patience';
import { FormSaving } from '../../../../ui/form/form-saving';
import { isShare } from '../wizards/shares';

/** A row of the roster as it is being edited; an emptied share is null. */
export type RosterEdit = Omit<ShareholderRosterRow, 'ownershipPercentage'> & {
  ownershipPercentage: number | null;
};

const hasName = ({ name }: RosterEdit): boolean => name.trim() !== '';

/** The partners' names and shares while they are edited. A newly loaded list takes their place. */
export class PartnerRoster {
  private readonly service = inject(ShareholderService);
  private readonly texts = inject(TranslationService);
  private readonly saving = new FormSaving();

  readonly rows = linkedSignal<RosterEdit[]>(() =>
    this.partners().map(({ id, name, ownershipPercentage, active }) => ({
      id,
      name,
      ownershipPercentage,
      active,
    })),
  );
  readonly busy = this.saving.busy;
  readonly error = this.saving.error;
  /** Marks the fields that keep the rows from being saved, also those that nobody has been in. */
  readonly showsFaults = signal(false);

  readonly totalActivePercentage = computed(() =>
    // Rounded where only the arithmetic has left something.
    roundTo(
      this.rows().reduce(
        (sum, { active, ownershipPercentage: share }) => sum + (active ? (share ?? 0) : 0),
        0,
      ),
      6,
    ),
  );
  readonly canSave = computed(
    () => this.rows().length === 0 || Math.abs(this.totalActivePercentage() - 100) < 0.001,
  );

  constructor(
    private readonly partners: Signal<readonly Shareholder[]>,
    private readonly saved: () => void,
  ) {}

  isNameless(row: RosterEdit): boolean {
    return this.showsFaults() && !hasName(row);
  }

  isWrongShare(row: RosterEdit): boolean {
    return !isShare(row.ownershipPercentage);
  }

  change(index: number, change: Partial<RosterEdit>): void {
    this.rows.update((rows) => rows.map((row, at) => (at === index ? { ...row, ...change } : row)));
  }

  remove(index: number): void {
    this.rows.update((rows) => rows.filter((_, at) => at !== index));
  }

  save(): void {
    const rows = this.rows().filter(
      (row): row is ShareholderRosterRow => hasName(row) && isShare(row.ownershipPercentage),
    );
    const isComplete = this.canSave() && rows.length === this.rows().length;
    this.showsFaults.set(!isComplete);
    if (!isComplete) return;
    this.saving.send(
      withPatience(this.service.updateRoster(rows)),
      this.texts.instant('errorSavingRoster'),
      this.saved,
    );
  }
}
