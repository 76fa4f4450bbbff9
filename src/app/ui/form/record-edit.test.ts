/*
 * Plays edits of one record against a small server kept in memory, which others change between the
 * user's saves. A test begins with a record, types into the signals, saves, and compares the
 * outcome, the requests sent and the record stored. Together the tests settle when a conflict is
 * merged silently, when the user is asked, and what a lost answer means for the next save.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { defer, type Observable, of, Subject, throwError } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import type { Revised } from '../../core/records/server';
import { fieldsForm, RecordEdit } from './record-edit';

interface Client extends Revised {
  name: string;
  phone: string | null;
}

const omar: Client = { revision: 1, name: 'Omar', phone: '0933' };

/** The server has the record as others have saved it, and takes what began with its revision. */
function open(others: Partial<Client>[], hasSums = false) {
  // The expected messages are English, so the language must not depend on the surroundings.
  TestBed.inject(TranslationService).setLanguage('en');
  const [name, phone] = [signal(''), signal('')];
  const form = fieldsForm(
    (client: Client) => ({ name: client.name, phone: client.phone ?? '' }),
    { name: [name, 'name'], phone: [phone, 'phoneNumber'] },
    { hasSums },
  );
  const edit = TestBed.runInInjectionContext(() => new RecordEdit(form));
  let stored = omar;
  const sent: Client[] = [];
  let isLost = false;
  // Deferred, so that each attempt reads the form and the stored record when it is subscribed to,
  // after any merge before it.
  const send = (revision?: number): Observable<Client> =>
    defer(() => {
      sent.push({ revision, name: name(), phone: phone() });
      // One change by others lands just ahead of each request, until the list is used up.
      const change = others.shift();
      if (change) stored = { ...stored, ...change, revision: stored.revision! + 1 };
      // A request without a revision is not checked at all.
      if (revision !== undefined && revision !== stored.revision) {
        const refusal = { code: 'CHANGED_MEANWHILE', current: stored, changedBy: 'sami' };
        return throwError(() => ({ status: 409, error: refusal }));
      }
      stored = { revision: stored.revision! + 1, name: name(), phone: phone() };
      // The record is stored before the answer gets lost: the user sees a failure although the
      // save took place.
      if (!isLost) return of(stored);
      isLost = false;
      return throwError(() => new HttpErrorResponse({ status: 0 }));
    });
  const save = () => {
    let outcome = '';
    edit.save(send).subscribe({
      next: (client) => (outcome = `${client.name} ${client.phone}`),
      // Takes out the invisible direction marks around filled-in values, so that the messages
      // compare as plain text.
      error: ({ error }: { error: { message: string } | null }) =>
        (outcome = error?.message.replace(/[\u2068\u2069]/g, '') ?? ''),
    });
    // All of it runs synchronously, so the outcome is set by now.
    return outcome;
  };
  return { edit, name, phone, save, sent, stored: () => stored, lose: () => (isLost = true) };
}

it('keeps what others have saved meanwhile, however often they did', () => {
  const { edit, phone, save, sent } = open([{ name: 'Omar S' }, { name: 'Omar Shami' }]);
  edit.begin(omar);
  phone.set('0944');
  expect(save()).toBe('Omar Shami 0944');
  // Revision 1 meets a record at 2, and 2 meets one at 3. Each refusal changes only the name,
  // which the user left alone, so the save repeats by itself and the third request fits.
  expect(sent.map(({ revision }) => revision)).toEqual([1, 2, 3]);
});

it('asks where both have changed the same, and then takes what stands in the form', () => {
  const { edit, phone, save, stored } = open([{ name: 'Omar Shami', phone: '' }]);
  edit.begin(omar);
  phone.set('0944');
  // The phone began as 0933, is now empty and was typed as 0944: three different values, which no
  // merge can settle.
  expect(save()).toBe(
    'Changed meanwhile (sami).\nPhone Number: empty — yours: 0944\nSave again to keep yours.',
  );
  expect(stored()).toMatchObject({ name: 'Omar Shami', phone: '' });
  // The refusal made the others' record the new starting point, so this save carries revision 2
  // and is accepted.
  expect(save()).toBe('Omar Shami 0944');
});

it('shows new sums before it books them, unless only the answer was lost', () => {
  const { edit, name, phone, save, sent } = open([{ name: 'Omar Shami' }], true);
  edit.begin(omar);
  phone.set('0944');
  // Only the name differs and nothing clashes, yet with sums the save stops, so that the user sees
  // the merged form first.
  expect(save()).toBe('Changed meanwhile (sami).\nCheck the new sums, then save again.');
  expect(name()).toBe('Omar Shami');
  expect(save()).toBe('Omar Shami 0944');

  const lost = open([{ phone: '0944' }], true);
  lost.edit.begin(omar);
  // The blank at the end does not count as a difference. What the user changed already stands in
  // the record, so the refusal is turned into a success without a second request.
  lost.phone.set('0944 ');
  expect(lost.save()).toBe('Omar 0944');
  expect([sent.length, lost.sent.length]).toEqual([2, 1]);
});

it.each([true, false])('takes back what was saved without an answer (sums: %s)', (hasSums) => {
  const { edit, phone, save, stored, lose } = open([], hasSums);
  edit.begin(omar);
  phone.set('0944');
  lose();
  save();
  expect(stored().phone).toBe('0944');
  // This equals the value the form began with and would pass as untouched. It counts as a change
  // only because the unanswered 0944 is remembered.
  phone.set('0933');
  expect(save()).toContain('Phone Number: 0944 — yours: 0933');
  expect(save()).toBe('Omar 0933');
  expect(stored().phone).toBe('0933');
});

it('begins with the record as it is now, without taking away what is typed', () => {
  const { edit, name, phone, save } = open([{ phone: '0955', name: 'Omar Shami' }]);
  const present = new Subject<Client>();
  edit.begin(omar, present);
  phone.set('0944');
  // The untouched name is taken over and the typed phone stays. As the phone clashes, the edit
  // keeps revision 1, so the next save is refused and asks.
  present.next({ revision: 2, name: 'Omar Shami', phone: '0955' });
  expect([name(), phone()]).toEqual(['Omar Shami', '0944']);
  // Nobody has seen the phone that would go.
  expect(save()).toContain('Phone Number: 0955 — yours: 0944');
});

it('tells of several lines only those that differ', () => {
  TestBed.inject(TranslationService).setLanguage('en');
  const lines = signal<string[]>([]);
  const form = fieldsForm((order: { lines: string[] }) => ({ lines: order.lines }), {
    lines: [lines, 'items', (all) => all],
  });
  const edit = TestBed.runInInjectionContext(() => new RecordEdit(form));
  edit.begin({ revision: 1, lines: ['Tea × 1', 'Rice × 1', 'Salt × 1'] });
  lines.set(['Tea × 1', 'Rice × 2', 'Salt × 1']);
  const current = { revision: 2, lines: ['Tea × 1', 'Rice × 1'] };
  const refusal = { status: 409, error: { code: 'CHANGED_MEANWHILE', current } };
  let message = '';
  edit
    .save(() => throwError(() => refusal))
    .subscribe({
      error: ({ error }: { error: { message: string } }) =>
        (message = error.message.replace(/[\u2068\u2069]/g, '')),
    });
  // Tea stands on both sides and is left out; Salt is named because only the user's list has it.
  expect(message).toContain('Items: Rice × 1 — yours: Rice × 2, Salt × 1');
});

it('saves as before where the server knows no revisions', () => {
  const { edit, phone, save } = open([]);
  // Without a revision none is sent, and the server skips its comparison. The null phone reads as
  // an empty text in the form.
  edit.begin({ name: 'Omar', phone: null });
  phone.set('0944');
  expect(save()).toBe('Omar 0944');
});
