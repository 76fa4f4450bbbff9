/*
 * Drives the saving of a form with subjects in place of requests, so that each test decides when
 * an answer or a failure comes. Whether a subject is observed tells whether its request was sent
 * and still runs. Failures are looked for in two places: the form's own error, and the toast for a
 * form that is no longer there.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';

import { TranslationService } from '../../core/i18n/translation.service';
import { NotificationService } from '../../core/notifications/notification.service';
import { ConnectionStatusService } from '../../core/server/connection-status.service';
import { LostEntries } from '../../core/server/lost-entries';
import { FormSaving } from './form-saving';

describe('saving a form', () => {
  let form: EnvironmentInjector;
  let saving: FormSaving;
  let reply: Subject<string>;
  const saved = vi.fn();
  const toast = () => TestBed.inject(NotificationService).toast()?.message;

  beforeEach(() => {
    saved.mockClear();
    // An injector of its own stands for the component: destroying it runs the DestroyRef callbacks
    // that FormSaving registers in its constructor.
    form = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    saving = form.runInContext(() => new FormSaving());
    reply = new Subject();
  });

  it('sends one request at a time and can be tried again after a refusal', () => {
    const second = new Subject<string>();
    saving.send(reply, 'Not saved', saved);
    saving.send(second, 'Not saved', saved);
    // The second call returns while the first is busy, before it subscribes, so its request never
    // starts.
    expect([reply.observed, second.observed, saving.busy()]).toEqual([true, false, true]);
    reply.error({ error: { message: 'The name is taken' } });
    expect([saving.error(), saving.busy(), toast()]).toEqual([
      'The name is taken',
      false,
      undefined,
    ]);

    // The refusal has ended the busy state, so the same form may send again, and the old error
    // goes as soon as it does.
    saving.send(second, 'Not saved', saved);
    expect(saving.error()).toBe('');
    second.next('tea');
    expect(saved).toHaveBeenCalledExactlyOnceWith('tea');
  });

  it('does not say that it failed where no answer came', () => {
    saving.send(reply, 'Not saved', saved);
    // Status 0 means that no response arrived, so a plain "Not saved" would claim more than is
    // known.
    reply.error({ status: 0 });
    expect(saving.error()).toBe(TestBed.inject(TranslationService).instant('sendAgain'));
  });

  it('leaves it to the list that is read again to say what became of a row', () => {
    const deleting = form.runInContext(() => new FormSaving({ inList: true }));
    deleting.send(reply, 'Not deleted');
    reply.error({ status: 0 });
    expect(deleting.error()).not.toBe('');
    TestBed.inject(LostEntries).lookAgain();
    TestBed.inject(ConnectionStatusService).updateStatus(true);
    // The error is unanswered, so a change told by LostEntries restarts the saving. A refusal that
    // was answered would stay.
    expect(deleting.error()).toBe('');
  });

  it.each([
    ['has gone', () => form.destroy()],
    ['was opened anew', () => saving.restart()],
  ])('lets the request run on when the form %s, and tells only a failure', (_, leave) => {
    saving.send(reply, 'Not saved', saved);
    leave();
    // Unsubscribing would abort the request, so it has to stay observed after the form is left.
    expect(reply.observed).toBe(true);
    reply.error({ status: 409 });
    // The failure goes to the toast, as the error signal belongs to a form that is gone or to its
    // next opening.
    expect([toast(), saving.error()]).toEqual(['Not saved', '']);
  });
});
