/*
 * Drives the appearance panel through its own buttons and sliders against a faked server, then
 * checks the panel's text, the look held by the theme service and the bodies sent. Each test gets
 * a fresh fake, and replies come only when the test hands them out, so it can look at the panel
 * while a request is still open.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { ThemeService } from '../../core/theme/theme.service';
import { FakeApi } from '../../core/testing/fake-api';
import { provideShop } from '../testing/shop';
import { AppearanceSettingsComponent } from './appearance-settings.component';

let fixture: ComponentFixture<AppearanceSettingsComponent>;
let api: FakeApi;
let theme: ThemeService;

beforeEach(async () => {
  api = new FakeApi();
  TestBed.configureTestingModule({ providers: [...provideShop({}), api.provider] });
  theme = TestBed.inject(ThemeService);
  fixture = TestBed.createComponent(AppearanceSettingsComponent);
  await fixture.whenStable();
});

const panel = () => fixture.nativeElement as HTMLElement;
const buttons = () => [...panel().querySelectorAll('button')];

/**
 * Finds a button by title or by text, since the colour presets have a title but no text. A label
 * that fits no button makes the click throw.
 */
async function press(label: string): Promise<void> {
  buttons()
    .find((button) => [button.title, button.textContent.trim()].includes(label))!
    .click();
  await fixture.whenStable();
}

async function slide(slider: number, value: string): Promise<void> {
  const input = panel().querySelectorAll<HTMLInputElement>('[type="range"]')[slider]!;
  input.value = value;
  // Setting `value` from code fires no event, so the panel would not notice the new value without
  // this one.
  input.dispatchEvent(new Event('input'));
  await fixture.whenStable();
}

it('brings the chosen look back after a try of the classic one', async () => {
  await press('#b91c1c');
  await slide(0, '0.74');
  await slide(2, '3');
  const chosen = theme.current;
  expect(chosen).toMatchObject({ primary: '#b91c1c', surfaceOpacity: 0.74, radiusPx: 3 });
  expect(panel().textContent).toContain('تباين ضعيف');

  await press('كلاسيكي');
  expect(panel().textContent).not.toContain('تباين ضعيف');
  expect(panel().querySelectorAll('fieldset:disabled, [type="range"]:disabled')).toHaveLength(5);
  await press('مخصص');
  expect(theme.current).toEqual(chosen);
});

it('keeps what another device has chosen meanwhile', async () => {
  const look = { ...theme.kept(), blurPx: 2 };
  api.answer('GET /appearance-settings', { ...look, revision: 4 });
  expect(theme.current.blurPx).toBe(2);
  await slide(2, '3');
  await press('حفظ');
  // The refusal carries revision 5 with a foreign accent. The PUT expected afterwards has both,
  // with only this device's radius of 3 laid over them.
  const current = { ...look, accent: '#112233', revision: 5 };
  const error = { code: 'CHANGED_MEANWHILE', changedBy: 'sami', current };
  api.refuse('PUT /appearance-settings', { status: 409, error });
  await vi.waitFor(() =>
    expect(api.bodies.get('PUT /appearance-settings')).toEqual({ ...current, radiusPx: 3 }),
  );
});

it('says whether the store has kept the look', async () => {
  await press('حفظ');
  // The save is still unanswered here, which is what holds the two buttons disabled.
  expect(buttons().filter((button) => button.disabled)).toHaveLength(2);
  api.refuse('PUT /appearance-settings');
  await vi.waitFor(() => expect(panel().textContent).toContain('تعذّر حفظ المظهر.'));

  await press('استعادة الافتراضي');
  expect(panel().textContent).not.toContain('تعذّر');
  api.answer('DELETE /appearance-settings', null);
  await vi.waitFor(() => expect(panel().textContent).toContain('تمت استعادة الافتراضي.'));
});
