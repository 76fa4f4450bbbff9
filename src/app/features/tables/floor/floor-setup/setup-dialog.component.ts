/*
 * Edits the size of the floor and the chairs and shape of its tables in one form. The rows on
 * screen are derived: the count decides how many there are, `edits` overrides single ones, and the
 * floor's saved entries supply the rest. Changing the count, the chairs or the shape therefore
 * writes only to `countInput` or `edits`. Saving compares the rows with the saved ones and sends
 * the count together with those that differ.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Minus, Plus } from 'lucide';

import { TranslationService } from '../../../../core/i18n/translation.service';
import type { TableSetupRow } from '../../../../core/records/table-orders';
import { BannerComponent } from '../../../../ui/banner/banner.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FormFootComponent } from '../../../../ui/dialog/form-foot.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { FieldComponent } from '../../../../ui/field/field.component';
import { FormSaving } from '../../../../ui/form/form-saving';
import { SubmitDirective } from '../../../../ui/form/submit.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { NumberDirective } from '../../../../ui/number/number.directive';
import { MAX_TABLE_COUNT, parseTableCount } from '../../table-count';
import { chairCountLabel, clampSeatCount, DEFAULT_SEATS } from '../../table-plan/table-drawing';
import { TablePlanComponent } from '../../table-plan/table-plan.component';
import type { TableFloor } from '../table-floor';

/** How many tables the floor has, and the chairs and shape of each. */
@Component({
  selector: 'app-setup-dialog',
  imports: [
    BannerComponent,
    DialogComponent,
    FieldComponent,
    FocusSoonDirective,
    FormFootComponent,
    IconDirective,
    NumberDirective,
    SubmitDirective,
    TablePlanComponent,
  ],
  templateUrl: './setup-dialog.component.html',
  styleUrl: './setup-dialog.component.css',
})
export class SetupDialogComponent {
  protected readonly icons = { minus: Minus, plus: Plus };
  protected readonly maxTables = MAX_TABLE_COUNT;
  protected readonly minSeats = 1;
  protected readonly maxSeats = 12;

  readonly floor = input.required<TableFloor>();
  /** What the field begins with. */
  readonly count = input.required<number>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly saving = new FormSaving();

  /**
   * The field can write to it, but it is set back whenever the parent passes another `count`.
   */
  protected readonly countInput = linkedSignal<number | null>(() => this.count());
  protected readonly tableCount = computed(() => parseTableCount(this.countInput()));
  /** Tables that were changed here. Those that fall away with a lower count start anew when they return. */
  private readonly edits = signal<ReadonlyMap<string, TableSetupRow>>(new Map());
  /**
   * Labels are the numbers from 1 up, so a count of 3 gives rows "1", "2" and "3". A count that
   * parses to null gives no rows.
   */
  protected readonly editRows = computed<TableSetupRow[]>(() =>
    Array.from({ length: this.tableCount() ?? 0 }, (_, index) => {
      const label = String(index + 1);
      return this.edits().get(label) ?? this.savedRow(label);
    }),
  );

  /**
   * The count must be set before the rows are read, because `editRows` then already has the new
   * length and shows which edits survive. With an edit on table 5, going from 5 to 3 drops it, and
   * going back to 5 shows table 5 as saved. A count that parses to null leaves no rows and so
   * drops every edit.
   */
  protected syncEditRows(count: number | null): void {
    this.countInput.set(count);
    const rows = this.editRows();
    this.edits.update((edits) => {
      const kept = rows.filter(({ label }) => edits.has(label));
      return new Map(kept.map((row) => [row.label, row]));
    });
  }

  protected stepSeats(row: TableSetupRow, step: number): void {
    this.edit({ ...row, seats: clampSeatCount(row.seats + step) });
  }

  protected edit(row: TableSetupRow): void {
    // A new map is needed because a signal compares by identity and would not notice a change
    // inside the old one. The later entry wins, so a second edit of a label replaces the first.
    this.edits.update((edits) => new Map([...edits, [row.label, row]]));
  }

  protected chairs({ seats }: TableSetupRow): string {
    return chairCountLabel(seats, this.texts.getCurrentLanguageValue());
  }

  /**
   * The dialog closes only on success. The floor saves the count before the rows, so after a
   * failure the count may already be stored; the edits are still here, and the next save sends
   * both again.
   */
  protected saveCount(): void {
    const count = this.tableCount();
    if (!count) return;
    this.saving.send(
      this.floor().saveSetup(count, this.changedRows()),
      this.texts.instant('tableChangeFailed'),
      () => this.closed.emit(),
    );
  }

  /**
   * Goes by the difference from the saved row, not by presence in `edits`: a table stepped from 4
   * chairs to 5 and back to 4 is not sent.
   */
  private changedRows(): TableSetupRow[] {
    return this.editRows().filter((row) => {
      const saved = this.savedRow(row.label);
      return row.seats !== saved.seats || row.shape !== saved.shape;
    });
  }

  /**
   * The baseline for both display and comparison. A table without an entry gets the default chairs
   * and a square shape, and any shape other than ROUND reads as SQUARE. Saved chairs are clamped
   * here too, so a number out of range does not count as a change by itself.
   */
  private savedRow(label: string): TableSetupRow {
    const entry = this.floor().entryOf(label);
    return {
      label,
      seats: clampSeatCount(entry?.seats ?? DEFAULT_SEATS),
      shape: entry?.shape === 'ROUND' ? 'ROUND' : 'SQUARE',
    };
  }
}
