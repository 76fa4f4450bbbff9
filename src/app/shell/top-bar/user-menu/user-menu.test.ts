/*
 * Signs out through the menu's visible buttons and checks who is signed in afterwards, with and
 * without sales waiting for the server.
 */
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';

import { ConnectionStatusService } from '../../../core/server/connection-status.service';
import { AuthService } from '../../../core/session/auth.service';
import { provideShop } from '../../testing/shop';
import { UserMenuComponent } from './user-menu.component';

// Each row holds the end of the test's name, the number of waiting sales, the answers pressed in
// the question, and the user name expected at the end, null for nobody.
it.each([
  ['at once', 0, [], null],
  ['not, when sales wait and the cashier stays', 2, ['إلغاء'], 'rana'],
  ['with sales waiting, once that is known', 2, ['تسجيل الخروج'], null],
])('signs out %s', async (_, waiting, answers, user) => {
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: '**', children: [] }]), ...provideShop({})],
  });
  TestBed.inject(ConnectionStatusService).updatePendingSyncCount(waiting);
  const menu = TestBed.createComponent(UserMenuComponent);
  await menu.whenStable();
  // Finds a button by its exact trimmed text. When none matches, the click throws and the test
  // fails there.
  const press = async (label: string, within: ParentNode) => {
    const buttons = [...within.querySelectorAll<HTMLElement>('button')];
    buttons.find((button) => button.textContent.trim() === label)!.click();
    await menu.whenStable();
  };
  // The account button is found by the user's initial, "R" for rana.
  await press('R', menu.nativeElement);
  await press('تسجيل الخروج', menu.nativeElement);
  for (const answer of answers) {
    // Searched in the whole document, so it does not matter where the dialog is attached. With no
    // answers listed, the loop is skipped.
    const question = document.querySelector('.dialog')!;
    expect(question.textContent).toContain('2');
    await press(answer, question);
  }
  expect(TestBed.inject(AuthService).currentUser()?.username ?? null).toBe(user);
});
