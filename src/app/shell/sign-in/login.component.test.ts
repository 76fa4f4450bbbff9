/*
 * Checks what the sign-in form holds when it first appears, depending on the configured account, a
 * remembered name and whether the shop is hosted.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { environment } from '../../../environments/environment';
import { AuthService } from '../../core/session/auth.service';
import { provideShop } from '../testing/shop';
import { LoginComponent } from './login.component';

const admin = { username: 'owner', password: 'first-day' };

// The environment object is shared by the tests, so a hosted row would change the rows after it.
afterEach(() => (environment.hosted = false));

// The account is offered only when it is whole, the shop is not hosted and no name is remembered;
// otherwise its password must not appear.
it.each([
  ['an account', admin, { filled: ['owner', 'first-day'], hint: true }],
  ['half an account', { username: 'owner' }, { filled: ['', ''], hint: false }],
  ['no account', undefined, { filled: ['', ''], hint: false }],
  ['an account, in a hosted shop', admin, { hosted: true, filled: ['', ''], hint: false }],
  ['an account, a name remembered', admin, { name: 'rana', filled: ['rana', ''], hint: false }],
])('first sign-in with %s configured', async (_, firstSignIn, { filled, hint, ...device }) => {
  TestBed.configureTestingModule({
    providers: [provideRouter([]), ...provideShop({ user: null, firstSignIn })],
  });
  // Stored before the component exists, because its fields read the name while it is being
  // created.
  if ('name' in device) localStorage.setItem('tavro_remembered_username', device.name);
  // Only now: at an unknown address a hosted shop would not get as far as this page.
  TestBed.inject(AuthService);
  environment.hosted = 'hosted' in device;
  const page = TestBed.createComponent(LoginComponent);
  await page.whenStable();
  const element: HTMLElement = page.nativeElement;
  const fields = element.querySelectorAll<HTMLInputElement>('.input input');
  expect([...fields].map((field) => field.value)).toEqual(filled);
  // Field values are not part of `textContent`, so the password can be found here only through the
  // hint.
  expect(element.textContent.includes('first-day')).toBe(hint);
});
