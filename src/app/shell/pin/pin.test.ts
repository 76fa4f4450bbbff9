/*
 * Drives the PIN pad and the PIN settings through the DOM, as a user would, and checks the outcome
 * both on screen and in PinService. Each test begins with `open()`, which fakes the timers, stores
 * a PIN if one is given and creates the dialog. `type()` and `press()` then act on the document
 * and wait until the component is stable. The fixture and the service are shared variables that
 * `open()` replaces.
 */
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';

import { PinService } from '../../core/pin/pin.service';
import { AuthService } from '../../core/session/auth.service';
import { provideShop } from '../testing/shop';
import { PinModalComponent } from './pin-modal.component';
import { PinSettingsComponent } from './pin-settings.component';

let fixture: ComponentFixture<unknown>;
let pin: PinService;

async function open(dialog: typeof PinModalComponent | typeof PinSettingsComponent, set?: string) {
  // Only these two are faked, and they still advance with real time, so waiting for stability does
  // not hang on a timer. Tests jump ahead where they need a shake or a message to end.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'], shouldAdvanceTime: true });
  TestBed.configureTestingModule({
    providers: [provideRouter([{ path: '**', children: [] }]), ...provideShop({})],
  });
  pin = TestBed.inject(PinService);
  if (set) pin.setPin(set);
  fixture = TestBed.createComponent<unknown>(dialog);
  await fixture.whenStable();
}

afterEach(() => {
  // The component clears its shake timer on destruction and needs the faked `clearTimeout` for it,
  // so the real timers return afterwards.
  fixture.destroy();
  vi.useRealTimers();
});

// The dialogs are drawn over the page, outside their component.
const text = () => document.querySelector('.dialog')?.textContent ?? '';
const dots = () => document.querySelectorAll('.pin .on').length;

/** Keys are pressed wherever the focus is; "<" is the Backspace key. */
async function type(keys: string, target: Element = document.activeElement!): Promise<boolean> {
  // The listener sits on the document in the bubbling phase, so it hears only those keys that no
  // capturing listener on the window has stopped.
  let reachedPage = false;
  const page = () => (reachedPage = true);
  document.addEventListener('keydown', page);
  for (const char of keys) {
    const key = { '<': 'Backspace', '!': 'Escape', '↵': 'Enter' }[char] ?? char;
    // All keys of one call go to the element that had the focus when the call began, even if the
    // focus moves meanwhile.
    target.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
  }
  document.removeEventListener('keydown', page);
  await fixture.whenStable();
  return reachedPage;
}

async function press(label: string): Promise<void> {
  const buttons = [...document.querySelectorAll<HTMLElement>('.dialog button')];
  // Icon buttons are found by their title, others by their text. A label that matches none makes
  // the test fail here.
  buttons.find((button) => [button.title, button.textContent.trim()].includes(label))!.click();
  await fixture.whenStable();
}

describe('PIN pad', () => {
  /** What became of a request, once it is settled. */
  function ask(): { answer: string } {
    // An object, so that the caller sees the answer arrive later; an empty answer means that the
    // request is still open.
    const request = { answer: '' };
    pin.requirePin('cashOut').then(
      () => (request.answer = 'granted'),
      () => (request.answer = 'refused'),
    );
    return request;
  }

  // The keys come to 0, 4, Backspace, 4, 2, 0, which leaves 0420. Once the request is settled, the
  // pad must let keys through again.
  it('grants the right digits, wherever the focus is, and keeps them from the page', async () => {
    await open(PinModalComponent, '0420');
    const request = ask();
    await fixture.whenStable();
    expect(text()).toContain('نقد خارج');
    // The last digit from an Arabic keyboard.
    expect(await type('04<42٠', document.body)).toBe(false);
    expect(request.answer).toBe('granted');
    expect(text()).toBe('');
    expect(await type('7', document.body)).toBe(true);
  });

  it('shakes at a wrong PIN, takes nothing meanwhile, and lets the user try again', async () => {
    await open(PinModalComponent, '0420');
    const request = ask();
    // 1234 is refused, and the 0 and 4 that follow fall into the shake: four dots remain. After
    // 500 ms the same two digits count.
    await type('123404');
    expect(dots()).toBe(4);
    vi.advanceTimersByTime(500);
    await type('04');
    expect(dots()).toBe(2);
    expect(text()).toContain('الرمز غير صحيح');
    await type('20');
    expect(request.answer).toBe('granted');
  });

  it('does not clear what is typed right after a wrong PIN was taken back', async () => {
    await open(PinModalComponent, '0420');
    const request = ask();
    // Backspace has to drop the whole refused entry. Were 123 left, the next 0 would complete
    // another wrong PIN; and the end of the shake must not wipe the 04.
    await type('1234<04');
    vi.advanceTimersByTime(500);
    await type('20');
    expect(request.answer).toBe('granted');
  });

  it('refuses on Escape, at the next request, at sign-out, and when the page is left', async () => {
    await open(PinModalComponent, '0420');
    const first = ask();
    // A new request refuses the one before it, so no caller is left waiting.
    const second = ask();
    await fixture.whenStable();
    expect([first.answer, second.answer]).toEqual(['refused', '']);
    await type('04!');
    expect(second.answer).toBe('refused');

    const third = ask();
    TestBed.inject(AuthService).logout();
    await fixture.whenStable();
    expect(third.answer).toBe('refused');

    const fourth = ask();
    await TestBed.inject(Router).navigateByUrl('/clients');
    expect(fourth.answer).toBe('refused');
  });
});

describe('PIN settings', () => {
  it('sets a first PIN when it is typed twice alike', async () => {
    await open(PinSettingsComponent);
    expect(text()).toContain('لم يُحدَّد رمز');
    await press('تحديد الرمز');
    // 0420 is the first entry and 1111 the repetition, which differs, so nothing is stored and the
    // first entry starts anew.
    await type('04201111');
    expect(text()).toContain('الرمزان غير متطابقين');
    expect(pin.hasPinConfigured()).toBe(false);
    // Backspace in an empty repetition leads back to the first entry.
    await type('0421<0' + '0420');
    // 0421 led to the repetition, Backspace brought back 042, 0 made it 0420, and the last four
    // digits repeated that.
    expect(pin.verifyPin('0420')).toBe(true);
    expect(text()).toContain('الرمز مفعّل');
    vi.advanceTimersByTime(3000);
    await fixture.whenStable();
    expect(text()).not.toContain('تم تحديد الرمز');
  });

  it.each([
    ['changes', 'تغيير الرمز', '04205555' + '5555', '5555'],
    ['removes', 'إزالة الرمز', '0420', null],
  ])('%s a PIN only for whoever knows it', async (_, button, keys, after) => {
    await open(PinSettingsComponent, '0420');
    await press(button);
    // A wrong PIN stays on the check, so the keys of the table begin with the right one, 0420. For
    // a change, 5555 follows twice.
    await type('9999');
    expect(text()).toContain('الرمز غير صحيح');
    await type(keys);
    expect(pin.hasPinConfigured()).toBe(after !== null);
    // After a removal there is no PIN to compare with, and `verifyPin` then accepts 0000.
    expect(pin.verifyPin(after ?? '0000')).toBe(true);
  });

  it('says so when the device does not keep the new PIN', async () => {
    await open(PinSettingsComponent, '0420');
    // Put in place after `open()` has stored 0420, so only the write of the new PIN fails.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('Full');
    });
    await press('تغيير الرمز');
    await type('0420' + '5555' + '5555');
    vi.restoreAllMocks();
    expect(text()).toContain('لم يحفظ هذا الجهاز الرمز');
  });
});
