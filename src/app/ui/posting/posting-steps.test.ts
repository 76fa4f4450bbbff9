/*
 * Runs the steps of a posting against a reply that the tests send themselves, with fake timers in
 * place of the real delay. Each test gets a new injector, steps and reply, while the two mocks are
 * shared and cleared in between.
 */
import { createEnvironmentInjector, EnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Observable, Subject } from 'rxjs';

import { PostingSteps } from './posting-steps';

describe('posting steps', () => {
  let dialog: EnvironmentInjector;
  let steps: PostingSteps<string>;
  let reply: Subject<string>;
  const saved = vi.fn();
  const closed = vi.fn();

  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    // Stands in for the dialog: `PostingSteps` injects its `DestroyRef` from here, so destroying
    // this injector ends the steps as well.
    dialog = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    steps = dialog.runInContext(() => new PostingSteps({ saved, closed, closeAfterMs: 1800 }));
    reply = new Subject();
  });
  afterEach(() => vi.useRealTimers());

  it('saves at once and closes when the success has been read', () => {
    steps.ask();
    steps.send(reply, 'Not saved');
    expect(steps.step()).toBe('sending');
    reply.next('booked');
    expect(saved).toHaveBeenCalledWith('booked');
    vi.advanceTimersByTime(1799);
    expect(closed).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(closed).toHaveBeenCalledOnce();
  });

  it('sends once, however often it is pressed', () => {
    let sent = 0;
    // Counts subscriptions, since each one would be a request sent. The second call below meets
    // the step 'sending', the third 'done'.
    const request = new Observable<string>((reader) => (sent++, reply.subscribe(reader)));
    steps.send(request, '');
    steps.send(request, '');
    reply.next('booked');
    steps.send(request, '');
    expect(sent).toBe(1);
  });

  it('returns to the form after a refusal and can be sent again', () => {
    steps.ask();
    steps.send(reply, 'Not saved');
    reply.error({ error: { message: 'The drawer is short' } });
    expect([steps.step(), steps.error()]).toEqual(['form', 'The drawer is short']);
    steps.ask();
    expect(steps.error()).toBe('');
    // Needs a new subject: `reply` has ended with its error and would pass that on to a new
    // subscriber at once.
    steps.send(new Subject(), '');
    expect(steps.step()).toBe('sending');
  });

  // The cases are functions because `beforeEach` fills `dialog` and `steps` only after this table
  // is built.
  it.each([
    ['after the dialog has gone', () => dialog.destroy()],
    ['for an earlier opening', () => steps.restart()],
  ])('lets the request run on but ignores a reply %s', (_, leave) => {
    steps.send(reply, '');
    leave();
    expect(reply.observed).toBe(true);
    reply.next('booked');
    vi.advanceTimersByTime(10_000);
    expect(saved).not.toHaveBeenCalled();
    expect(closed).not.toHaveBeenCalled();
  });

  it('does not close a newer opening', () => {
    steps.send(reply, '');
    reply.next('booked');
    // Has to clear the 1800 ms timer that the reply has just started.
    steps.restart();
    vi.advanceTimersByTime(10_000);
    expect(closed).not.toHaveBeenCalled();
  });
});
