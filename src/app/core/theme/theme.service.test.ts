/*
 * Drives ThemeService through sign-ins, saves and resets, with a fake user stream and a fake
 * server. Results are read where the service leaves them: in the page's CSS variables, in local
 * storage and in the requests it sent. Replies come only when a test flushes them, so a test can
 * choose what happens before an answer arrives.
 */
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject } from 'rxjs';

import { CLASSIC_PRESET } from './theme';
import { AuthService } from '../session/auth.service';
import { ThemeService } from './theme.service';

const STORED = 'tavro_theme';
const blue = { mode: 'custom', primary: '#2563eb' } as const;

let user: BehaviorSubject<{ id: number } | null>;
let theme: ThemeService;
let server: HttpTestingController;

/**
 * match also takes what it finds off the list of open requests, so each call sees only those sent
 * since the last one.
 */
const sent = (method: string) =>
  server.match(
    (request) => request.method === method && request.url.endsWith('/appearance-settings'),
  );
const primary = () => document.documentElement.style.getPropertyValue('--color-primary');
const stored = () => JSON.parse(localStorage.getItem(STORED) ?? 'null');

beforeEach(() => {
  localStorage.clear();
  vi.stubGlobal('fetch', vi.fn().mockResolvedValue(new Response()));
  // Nobody is signed in yet: a user without an id is filtered out, so creating the service asks
  // the server nothing.
  user = new BehaviorSubject<{ id: number } | null>(null);
  TestBed.configureTestingModule({
    providers: [
      provideHttpClientTesting(),
      { provide: AuthService, useValue: { currentUser$: user } },
    ],
  });
  server = TestBed.inject(HttpTestingController);
  theme = TestBed.inject(ThemeService);
});

afterEach(() => vi.unstubAllGlobals());

it('shows the look of the last run, then the one that the store saved', () => {
  localStorage.setItem(STORED, JSON.stringify(blue));
  theme.applyCached();
  theme.setBaseline({ primary: '#0f766e', secondary: '#475569', danger: '#aa0000' });
  expect(primary()).toBe('#2563eb');
  expect(theme.current.accent).toBe('#475569');

  user.next({ id: 1 });
  sent('GET')[0].flush({ mode: 'classic' });
  expect(primary()).toBe('#334155');
  // The classic look replaces the primary colour, while the installation's danger colour stays:
  // apply lays the look's variables over the baseline's.
  expect(document.documentElement.style.getPropertyValue('--color-danger')).toBe('#aa0000');
  expect(document.body.classList).toContain('theme-classic');
  expect(stored()).toEqual(CLASSIC_PRESET);
});

it('asks for the saved look at each sign-in, not at each renewal', () => {
  user.next({ id: 1 });
  user.next({ id: 1 });
  expect(sent('GET')).toHaveLength(1);
  // Signing out passes an undefined id through distinctUntilChanged, so the same id counts as new
  // afterwards. Filtering before that step would lose the second request.
  user.next(null);
  user.next({ id: 1 });
  expect(sent('GET')).toHaveLength(1);
});

it('keeps the look when the store has none or does not answer', () => {
  theme.preview(blue);
  user.next({ id: 1 });
  sent('GET')[0].flush(null);
  user.next({ id: 2 });
  sent('GET')[0].error(new ProgressEvent('error'));
  expect(primary()).toBe('#2563eb');
  // The failed request ended only its own inner stream. Were the error not caught there, the
  // subscription to the user would be over and this sign-in would ask nothing.
  user.next({ id: 3 });
  expect(sent('GET')).toHaveLength(1);
});

it('keeps a new look although the server refuses it, and says so', async () => {
  const saved = theme.save(blue);
  // save runs up to its request without waiting, so the PUT is already there before the promise is
  // awaited.
  const [put] = sent('PUT');
  expect(put.request.body).toEqual(stored());
  expect(stored()).toMatchObject({ ...blue, radiusPx: 10 });
  put.flush(null, { status: 500, statusText: 'Error' });
  await expect(saved).rejects.toMatchObject({ status: 500 });
  expect(primary()).toBe('#2563eb');
});

it('does not fall back to the old look when that arrives late', async () => {
  user.next({ id: 1 });
  const [late] = sent('GET');
  const saved = theme.save(blue);
  sent('PUT')[0].flush({});
  await saved;
  // save signals its decision before anything else, which ends the open GET; its reply could
  // otherwise overwrite the new look in page and storage.
  expect(late.cancelled).toBe(true);
  expect(primary()).toBe('#2563eb');
});

it('returns to the colours of the installation', async () => {
  theme.setBaseline({ primary: '#0f766e' });
  // The order in the array matters: save sends the PUT while the first entry is evaluated, and the
  // second entry can then answer it.
  await Promise.all([theme.save(blue), sent('PUT')[0].flush({})]);
  const reset = theme.reset();
  sent('DELETE')[0].flush(null);
  await reset;
  expect([primary(), stored()]).toEqual(['#0f766e', null]);
});
