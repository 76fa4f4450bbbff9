/*
 * Lets a waiter write, change or remove the note on a line, and choose how many pieces it is for.
 * The text, the quantity and the last known note are drawn from the line and can then be edited.
 * Saving hands them to GuestTable, and its outcome decides whether the dialog closes, stays open
 * for another try, or first takes in the note that somebody else wrote.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { Minus, Plus } from 'lucide';

import { fillText } from '../../../../core/i18n/fill-text';
import { TranslationService } from '../../../../core/i18n/translation.service';
import type { TableOrderItem } from '../../../../core/records/table-orders';
import { BusyComponent } from '../../../../ui/busy/busy.component';
import { DialogComponent } from '../../../../ui/dialog/dialog.component';
import { FocusSoonDirective } from '../../../../ui/dialog/focus-soon.directive';
import { TextDirective } from '../../../../ui/form/text.directive';
import { IconDirective } from '../../../../ui/icon/icon.directive';
import { GuestTable } from '../guest-table';
import { lineName } from '../order-figures';
import { canSplitNote, notePreview } from './note-split';

/** Tells the kitchen how to prepare a line, or some of it. */
@Component({
  selector: 'app-note-dialog',
  imports: [BusyComponent, DialogComponent, FocusSoonDirective, IconDirective, TextDirective],
  templateUrl: './note-dialog.component.html',
  styleUrls: ['../ticket.css', './note-dialog.component.css'],
  // Also after a button has had the focus.
  host: { '(document:keydown.control.enter)': 'saveNote()' },
})
export class NoteDialogComponent {
  protected readonly icons = { minus: Minus, plus: Plus };
  protected readonly noteMaxLength = 200;

  /** As it was when the dialog opened. */
  readonly line = input.required<TableOrderItem>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  private readonly table = inject(GuestTable);

  /**
   * A linked signal can be typed over, yet starts again from the line when that input changes.
   */
  protected readonly noteText = linkedSignal(() => this.line().notes ?? '');
  /** Other waiters write notes too. */
  private readonly knownNote = linkedSignal(() => this.line().notes);
  protected readonly noteQty = linkedSignal(() => this.line().quantity);
  protected readonly savingNote = signal(false);

  protected readonly name = computed(() => lineName(this.line()));
  protected readonly isBlank = computed(() => this.noteText().trim() === '');
  /**
   * Removing a note concerns the whole line, so a blank text brings no question about the
   * quantity.
   */
  protected readonly asksHowMany = computed(() => canSplitNote(this.line()) && !this.isBlank());
  protected readonly preview = computed(() =>
    notePreview(this.line(), this.noteText().trim(), this.noteQty()),
  );
  protected readonly ofText = computed(() =>
    fillText(this.texts.instant('itemNoteQtyOf'), { n: this.line().quantity }),
  );

  protected stepQty(by: number): void {
    // Keeps between one piece and the whole line: of 3 teas the steps stop at 1 and at 3.
    this.noteQty.update((quantity) => Math.min(Math.max(quantity + by, 1), this.line().quantity));
  }

  protected async saveNote({ remove = false } = {}): Promise<void> {
    // The shortcut listens on the whole document, so this also stops a second save while one is
    // running, and a blank note where there is none to remove.
    if (this.savingNote() || (this.isBlank() && !this.line().notes)) return;
    this.savingNote.set(true);
    const notes = remove ? '' : this.noteText().trim();
    // The note goes along as the waiter knows it, because GuestTable compares it with the one on
    // the server to notice that somebody else wrote.
    const line = { ...this.line(), notes: this.knownNote() };
    const outcome = await this.table.saveNote(line, notes, this.noteQty());
    this.savingNote.set(false);
    // On a failure the dialog stays open with its text.
    if (outcome === 'saved') this.closed.emit();
    else if (outcome !== 'failed') this.knownNote.set(outcome.other);
  }
}
