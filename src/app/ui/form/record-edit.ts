import { computed, inject, signal, type WritableSignal } from '@angular/core';
import { catchError, defer, type Observable, of, tap, throwError } from 'rxjs';

import { dateText } from '../../core/days/days';
import { addTexts, type TextKey } from '../../core/i18n/dictionary';
import { fillText } from '../../core/i18n/fill-text';
import { revisionTexts } from '../../core/i18n/revision-texts';
import { TranslationService } from '../../core/i18n/translation.service';
import type { ApiError, Revised } from '../../core/records/server';
import { hasChangedMeanwhile } from '../../core/server/error-text';
import { NewestReply } from '../../core/server/newest-reply';
import { whenLost } from '../../core/server/patience';

addTexts(revisionTexts);

/** How a value reads that is neither text nor number. Of several lines only those that differ are told. */
type ValueText<Value> = (value: Value, texts: TranslationService) => string | string[];

/** What people call a field. */
type FieldName<Value> = TextKey | [label: TextKey, text: ValueText<Value>];

/** A form that shows a record. What belongs together, such as the lines of a document, is one field. */
export interface RecordForm<Stored, Fields extends object> {
  /** What the fields hold of the record while nobody has touched them. */
  read: (record: Stored) => Fields;
  /** What they hold now. */
  typed: () => Fields;
  /** Shows the record, with what the user has changed on top. */
  show: (record: Stored, typed: Partial<Fields>) => void;
  names: { [Field in keyof Fields]: FieldName<Fields[Field]> };
  /** Sums hang on it: nobody books one that he has not seen. */
  hasSums?: boolean;
}

/** A form that keeps all its fields in one signal. */
export function formIn<Stored, Fields extends object>(
  state: WritableSignal<Fields>,
  read: (record: Stored) => Fields,
  names: RecordForm<Stored, Fields>['names'],
): RecordForm<Stored, Fields> {
  return {
    read,
    // Fields may write straight into it.
    typed: () => ({ ...state() }),
    show: (record, typed) => state.set({ ...read(record), ...typed }),
    names,
  };
}

type SignalField<Value> = [value: WritableSignal<Value>, label: TextKey, text?: ValueText<Value>];

/** The usual form: one signal for each field. */
export function fieldsForm<Stored, Fields extends object>(
  read: (record: Stored) => NoInfer<Fields>,
  fields: { [Field in keyof Fields]: SignalField<Fields[Field]> },
  { hasSums = false } = {},
): RecordForm<Stored, Fields> {
  const all = Object.keys(fields) as (keyof Fields)[];
  const ofEach = <Result>(value: (field: SignalField<Fields[keyof Fields]>) => unknown) =>
    Object.fromEntries(all.map((name) => [name, value(fields[name])])) as Result;
  return {
    read,
    typed: () => ofEach<Fields>(([value]) => value()),
    show: (record, typed) => {
      const shown = { ...read(record), ...typed };
      for (const name of all) fields[name][0].set(shown[name]);
    },
    names: ofEach(([, label, text]) => (text ? [label, text] : label)),
    hasSums,
  };
}

/** Others may save so often while one request is on its way; after that somebody has to look. */
const MOST_ATTEMPTS = 5;

/**
 * Changes a record that others may change as well. The form begins with the record as it is now; a save
 * changes what the user has changed and leaves the rest as others have saved it. Belongs to the
 * component that creates it.
 */
export class RecordEdit<Stored extends object, Fields extends object> {
  private readonly texts = inject(TranslationService);
  private readonly reading = new NewestReply();

  private revision: number | undefined;
  /** What was sent and got no answer: the record may hold it by now. */
  private unanswered: Fields | null = null;
  /** What the fields held before anybody typed; none for a new record. */
  private readonly before = signal<Fields | null>(null);
  /** The user has changed something that is not saved. */
  readonly isTouched = computed(() => {
    const before = this.before();
    return before !== null && !isSame(this.form.typed(), before);
  });

  constructor(private readonly form: RecordForm<Stored, Fields>) {}

  /** The row of a list fills the form until the record itself has come, and stays where none does. */
  begin(row: Stored & Revised, present?: Observable<Stored | null | undefined> | null): void {
    this.form.show(row, {});
    this.follow(row, present);
  }

  /** The same for a form that shows the record already, and perhaps more. */
  follow(row: Stored & Revised, present?: Observable<Stored | null | undefined> | null): void {
    this.revision = revisionOf(row);
    this.unanswered = null;
    this.before.set(this.form.read(row));
    const isAwaited = this.reading.next();
    present?.subscribe({
      next: (record) => record && isAwaited() && this.takeOver(record),
      error: () => undefined,
    });
  }

  /** Shows the record as it is by now; what was typed stays. */
  takeOver(record: Stored & Revised): void {
    const { now, clashes } = this.merge(record);
    const before = this.before()!;
    // With the old revision the save will ask about what was typed over something that nobody has seen.
    if (clashes.length === 0) this.revision = revisionOf(record);
    this.before.set({ ...now, ...pick(before, clashes) });
  }

  /** `send` makes the request from what stands in the form at that moment. */
  save<Reply>(send: (revision: number | undefined) => Observable<Reply>): Observable<Reply> {
    const attempt = (left: number): Observable<Reply> =>
      defer(() => {
        this.reading.end();
        const sent = this.form.typed();
        return whenLost(send(this.revision), () => (this.unanswered = sent)).pipe(
          tap((reply) => {
            this.unanswered = null;
            // What is typed meanwhile comes on top, in a form that stays open.
            this.before.set(sent);
            this.revision = revisionOf(reply);
          }),
        );
      }).pipe(
        catchError((failure: unknown) => {
          if (!hasChangedMeanwhile(failure) || !this.before()) return throwError(() => failure);
          const refusal = failure.error;
          const current = refusal.current as Stored;
          const { typed, now, mine, clashes } = this.merge(current);
          this.before.set(now);
          this.unanswered = null;
          this.revision = revisionOf(current);
          const { hasSums } = this.form;
          // Only the answer was lost.
          if (hasSums && mine.every((field) => isSame(typed[field], now[field]))) {
            return of(current as unknown as Reply);
          }
          if (!hasSums && clashes.length === 0 && left > 1) return attempt(left - 1);
          const message = this.explain(refusal, clashes, typed, now);
          return throwError(() => ({ status: 409, error: { ...refusal, message } }));
        }),
      );
    return attempt(MOST_ATTEMPTS);
  }

  /** Puts the record into the form, under what the user has changed. */
  private merge(record: Stored) {
    const typed = this.form.typed();
    const now = this.form.read(record);
    const before = this.before()!;
    // Whoever takes a change back that got no answer means that as well.
    const mine = (Object.keys(now) as (keyof Fields)[]).filter((field) =>
      [before, this.unanswered ?? before].some((known) => !isSame(typed[field], known[field])),
    );
    const clashes = mine.filter(
      (field) => !isSame(now[field], before[field]) && !isSame(now[field], typed[field]),
    );
    // Drawn anew for nothing, a form would lose the cursor.
    if (!isSame(now, before)) this.form.show(record, pick(typed, mine));
    return { typed, now, mine, clashes };
  }

  private explain(
    { changedBy, changedAt }: ApiError,
    clashes: (keyof Fields)[],
    typed: Fields,
    now: Fields,
  ): string {
    const { texts } = this;
    const say = (key: TextKey, values = {}) => fillText(texts.instant(key), values);
    const by = [changedBy ?? say('changedElsewhere'), changedAt && dateText(changedAt, 'short')];
    // On a phone a line would end in the middle of the date.
    const told = by.filter(Boolean).join(' · ').replaceAll(' ', '\u00a0');
    const clash = (name: keyof Fields) => {
      const known = this.form.names[name];
      const [label, text = plainText] = typeof known === 'string' ? [known] : known;
      const [theirs, yours] = apart(
        [text(now[name], texts)].flat(),
        [text(typed[name], texts)].flat(),
      );
      const comma = texts.language() === 'ar' ? '، ' : ', ';
      const read = (lines: string[]) => lines.join(comma) || say('emptyValue');
      return say('theirsAndYours', {
        field: say(label),
        theirs: read(theirs),
        yours: read(yours),
      });
    };
    return [
      say('changedMeanwhile', { by: told }),
      ...clashes.map(clash),
      say(this.form.hasSums ? 'checkNewSums' : 'saveToKeepYours'),
    ].join('\n');
  }
}

/** Records that are saved together share one revision; 0 says that there was none yet. */
export function revisionOf(record: unknown): number | undefined {
  if (Array.isArray(record) && record.length === 0) return 0;
  return ((Array.isArray(record) ? record[0] : record) as Revised | null | undefined)?.revision;
}

/** What only one of them says, or all where the difference is none in words. */
function apart(theirs: string[], yours: string[]): [string[], string[]] {
  const beside = (lines: string[], others: string[]) =>
    lines.filter((line) => !others.includes(line));
  const [left, right] = [beside(theirs, yours), beside(yours, theirs)];
  return left.length || right.length ? [left, right] : [theirs, yours];
}

const plainText = (value: unknown): string => String(value ?? '');

function pick<Fields extends object>(fields: Fields, names: (keyof Fields)[]): Partial<Fields> {
  return Object.fromEntries(names.map((name) => [name, fields[name]])) as Partial<Fields>;
}

/** Blanks around a text are not kept by the server. */
function isSame(a: unknown, b: unknown): boolean {
  const text = (value: unknown) =>
    JSON.stringify(value, (_, each: unknown) => (typeof each === 'string' ? each.trim() : each));
  return text(a) === text(b);
}
