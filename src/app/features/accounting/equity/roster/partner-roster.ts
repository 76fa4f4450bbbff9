import { computed, effect, inject, type Signal, signal, untracked } from '@angular/core';

import { ShareholderService } from '../../../../core/data/shareholder.service';
import { TranslationService } from '../../../../core/i18n/translation.service';
import { roundTo } from '../../../../core/numbers/numbers';
import type { Shareholder, ShareholderRosterRow } from '../../../../core/records/equity';
import { takePresent } from '../../../../core/server/error-text';
import { withPatience } from '../../../../core/server/patience';
import { RecordEdit, type RecordForm } from '../../../../ui/form/record-edit';
import { FormSaving } from '../../../../ui/form/form-saving';
import { isShare } from '../wizards/shares';

/** A row of the roster as it is being edited; an emptied share is null. */
export type RosterEdit = Omit<ShareholderRosterRow, 'ownershipPercentage'> & {
  ownershipPercentage: number | null;
};

const rowsOf = (partners: readonly Shareholder[]): RosterEdit[] =>
  partners.map(({ id, name, ownershipPercentage, active }) => ({
    id,
    name,
    ownershipPercentage,
    active,
  }));

/** The shares hang together and are one field; each partner's name is one of its own, by his id. */
interface RosterFields {
  [id: number]: string;
  shares: RosterEdit[];
}

const fieldsOf = (rows: readonly RosterEdit[]): RosterFields => ({
  ...Object.fromEntries(rows.flatMap(({ id, name }) => (id ? [[id, name]] : []))),
  shares: rows.map((row) => (row.id ? { ...row, name: '' } : row)),
});

const hasName = ({ name }: RosterEdit): boolean => name.trim() !== '';

/** The partners' names and shares while they are edited; what is typed stays when the list is loaded anew. */
export class PartnerRoster {
  private readonly service = inject(ShareholderService);
  private readonly texts = inject(TranslationService);
  private readonly saving = new FormSaving();

  readonly rows = signal<RosterEdit[]>([]);
  private readonly fieldNames: RecordForm<unknown, RosterFields>['names'] = {
    shares: [
      'shareholderRoster',
      (shares) =>
        shares.map(({ id, name, ownershipPercentage: share }) => {
          const named = [...this.rows(), ...this.begun].find((each) => id && each.id === id);
          return `${named?.name ?? name} ${share ?? 0}%`;
        }),
    ],
  };
  private readonly edit = new RecordEdit<readonly Shareholder[], RosterFields>({
    read: (partners) => fieldsOf(rowsOf(partners)),
    typed: () => fieldsOf(this.rows()),
    show: (partners, { shares, ...names }) => {
      const present = rowsOf(partners);
      // Nobody takes a partner out whom he has not seen.
      const seen = new Set(this.begun.map(({ id }) => id));
      const added = present.filter(({ id }) => !seen.has(id!));
      const known = new Map([...this.rows(), ...present].map(({ id, name }) => [id, name]));
      this.begun = partners;
      for (const { id } of partners) this.fieldNames[id] = 'name';
      this.rows.set(
        (shares ? [...shares, ...added] : present).map((row) =>
          row.id ? { ...row, name: names[row.id] ?? known.get(row.id)! } : row,
        ),
      );
    },
    names: this.fieldNames,
  });
  /** The partners as the rows began with them. */
  private begun: readonly Shareholder[] = [];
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
    partners: Signal<readonly Shareholder[]>,
    private readonly reload: () => void,
  ) {
    this.edit.begin([]);
    effect(() => {
      const present = partners();
      untracked(() => this.edit.takeOver(present));
    });
  }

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
    const request = this.edit.save((revision) =>
      this.service.updateRoster(this.rows() as ShareholderRosterRow[], revision),
    );
    const read = () => this.reload();
    this.saving.send(
      withPatience(request).pipe(takePresent(read)),
      this.texts.instant('errorSavingRoster'),
      read,
    );
  }
}
