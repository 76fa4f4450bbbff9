/*
 * Drives the rate menu through its real elements against a fake server, to check that a refusal
 * arriving after the menu was closed still reaches the user as a toast.
 */
import { TestBed } from '@angular/core/testing';

import { NotificationService } from '../../../core/notifications/notification.service';
import { FakeApi } from '../../../core/testing/fake-api';
import { provideShop } from '../../testing/shop';
import { RateMenuComponent } from './rate-menu.component';

it('tells whoever has closed the menu that the new rate was refused', async () => {
  const api = new FakeApi();
  TestBed.configureTestingModule({ providers: [...provideShop({}), api.provider] });
  const menu = TestBed.createComponent(RateMenuComponent);
  const element: HTMLElement = menu.nativeElement;
  const badge = element.querySelector<HTMLElement>('.cap')!;
  badge.click();
  await menu.whenStable();
  const field = element.querySelector('input')!;
  field.value = '150';
  field.dispatchEvent(new Event('input'));
  element.querySelector('form')!.dispatchEvent(new Event('submit', { cancelable: true }));
  // The second press comes while the request is unanswered. Refusing before it would test the open
  // form instead of the closed one.
  badge.click();
  api.refuse('PUT /exchange-rate-settings');
  await menu.whenStable();
  expect(TestBed.inject(NotificationService).toast()?.variant).toBe('critical');
});
