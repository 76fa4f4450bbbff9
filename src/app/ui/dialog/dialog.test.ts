/*
 * Checks dialogs, the focus they take and give back, their hold on the scanner, and the keys and
 * clicks that come too early or twice. Three small host components supply the pages. The `dialog`
 * suite opens the first dialog of `Page` before each test, so a test that needs a closed page
 * starts with `escape()`. Events are dispatched on real elements in the document, and the outcome
 * is read from `page.left`, the focused element or the codes that the scanner reports. Signals set
 * by a test reach the dialogs after a render, hence the waits between steps.
 */
import { afterNextRender, Component, signal } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';

import { BarcodeScannerService } from '../../core/scanning/barcode-scanner.service';
import { DialogComponent, type DialogExit } from './dialog.component';
import { DialogStack } from './dialog-stack';
import { FocusSoonDirective } from './focus-soon.directive';

/**
 * The two dialogs are siblings, each behind its own signal, so the first can go while the second,
 * opened from inside it, stays. Both hold the scanner. The second has no field in its body and no
 * way out by the backdrop.
 */
@Component({
  imports: [DialogComponent, FocusSoonDirective],
  template: `
    <button id="opener" aria-haspopup="dialog" (click)="first.set(true)">Open</button>
    @if (first()) {
      <app-dialog
        heading="First"
        [closeOnEscape]="escape()"
        [closesFromAbove]="fromAbove()"
        [locked]="locked()"
        holdsScanner
        (closed)="leave('first', $event)"
      >
        <input id="inner" appFocusSoon value="typed" />
        <button id="ask" (click)="second.set(true)">Ask</button>
        <button dialogFoot>Save</button>
      </app-dialog>
    }
    @if (second()) {
      <app-dialog
        heading="Second"
        [closeOnBackdrop]="false"
        [closeOnEscape]="secondEscape()"
        holdsScanner
        (closed)="leave('second', $event)"
      />
    }
  `,
})
class Page {
  readonly first = signal(false);
  readonly second = signal(false);
  readonly locked = signal(false);
  readonly escape = signal(true);
  readonly fromAbove = signal(false);
  readonly secondEscape = signal(true);
  /**
   * Entries such as `second by escape`, in the order the dialogs reported them; a dialog that
   * refuses to leave adds nothing.
   */
  readonly left: string[] = [];

  /**
   * A dialog just emits `closed`, so the host has to take it away. The name doubles as the key of
   * the signal: `leave('first', 'escape')` notes `first by escape` and sets `first` to false.
   */
  leave(name: 'first' | 'second', way: DialogExit): void {
    this.left.push(`${name} by ${way}`);
    this[name].set(false);
  }
}

/**
 * The component is constructed before the directive in its template, so its callback is registered
 * and run first. By the time the directive looks, `#quantity` has the focus inside the form, and
 * the directive must not move it to the first input.
 */
@Component({
  imports: [FocusSoonDirective],
  template: `<form appFocusSoon><input /><input id="quantity" /></form>`,
})
class Form {
  constructor() {
    afterNextRender(() => document.getElementById('quantity')?.focus());
  }
}

it('leaves the focus with a field inside that has it already', async () => {
  const form = TestBed.createComponent(Form);
  document.body.append(form.nativeElement);
  await form.whenStable();
  expect(document.activeElement?.id).toBe('quantity');
});

/**
 * Leaves `closeOnEscape` unset, so the dialog has to decide for itself whether Escape may close
 * it. `closed` is noted without removing the dialog, which makes the length of `left` the number
 * of times it wanted to leave.
 */
@Component({
  imports: [DialogComponent],
  template: `
    <app-dialog heading="Entry" (closed)="left.push($event)">
      <input id="amount" />
      <button id="choice">USD</button>
      <button dialogFoot id="save" [attr.aria-busy]="isSending() || null">Save</button>
    </app-dialog>
  `,
})
class Entry {
  readonly isSending = signal(false);
  readonly left: DialogExit[] = [];
}

describe('Escape in a form that says nothing about it', () => {
  const pressed = () =>
    window.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', cancelable: true }));

  // Each row gives a name, what happens before the key, and how often the dialog may then report
  // `closed`. The made-up `input` event has to bubble, or nothing above the field would hear of
  // it.
  it.each<[string, (form: Entry) => void, number]>([
    ['closes it as it was opened', () => undefined, 1],
    [
      'keeps what was typed',
      () => document.querySelector('#amount')!.dispatchEvent(new Event('input', { bubbles: true })),
      0,
    ],
    ['keeps what was chosen', () => document.querySelector<HTMLElement>('#choice')!.click(), 0],
    ['waits for what is being sent', (form) => form.isSending.set(true), 0],
  ])('%s', async (_, touch, closed) => {
    const fixture = TestBed.createComponent(Entry);
    await fixture.whenStable();
    touch(fixture.componentInstance);
    // `isSending` reaches the button as `aria-busy` with the next render, so the key must not come
    // before that.
    await fixture.whenStable();
    pressed();
    expect(fixture.componentInstance.left).toHaveLength(closed);
  });
});

describe('dialog', () => {
  let fixture: ComponentFixture<Page>;
  let page: Page;

  const find = (selector: string) => document.querySelector<HTMLElement>(selector)!;
  // In document order: `[0]` is the first dialog and `[1]` the second while both are open. The
  // parent of a box is its scrim.
  const boxes = () => [...document.querySelectorAll<HTMLElement>('.dialog')];

  // `click()` from a script does not move the focus, so the button is focused first; otherwise the
  // dialog would have no opener to give the focus back to. Some tests below have a `press` of
  // their own, which sends keys.
  async function press(button: HTMLElement): Promise<void> {
    button.focus();
    button.click();
    await fixture.whenStable();
  }

  // Waits first, so that the key goes to whatever has the focus once all is drawn, and bubbles up
  // from there. `options` come last and can override the defaults, as `repeat: true` does.
  async function escape(options?: KeyboardEventInit): Promise<void> {
    await fixture.whenStable();
    const target = document.activeElement ?? document.body;
    target.dispatchEvent(
      new KeyboardEvent('keydown', {
        key: 'Escape',
        bubbles: true,
        cancelable: true,
        ...options,
      }),
    );
    await fixture.whenStable();
  }

  beforeEach(async () => {
    fixture = TestBed.createComponent(Page);
    document.body.append(fixture.nativeElement);
    page = fixture.componentInstance;
    await fixture.whenStable();
    await press(find('#opener'));
  });

  it('takes the focus, lends it to a dialog over it and gives it back', async () => {
    expect(document.activeElement).toBe(find('#inner'));

    await press(find('#ask'));
    // The second dialog has no field that asks for the focus, so its box takes it.
    expect(document.activeElement).toBe(boxes()[1]);
    expect(boxes()[1]!.parentElement!.classList).toContain('scrim--over');

    await escape();
    expect(document.activeElement).toBe(find('#ask'));
    await escape();
    expect(document.activeElement).toBe(find('#opener'));
    expect(page.left).toEqual(['second by escape', 'first by escape']);
  });

  it('claims the scanner until the last dialog that needs it has gone', async () => {
    const scanner = TestBed.inject(BarcodeScannerService);
    await press(find('#ask'));
    await escape();
    // The second dialog has gone, but the first still holds the scanner; one dialog leaving must
    // not end the claim of another.
    expect(scanner.claimed).toBe(true);
    await escape();
    expect(scanner.claimed).toBe(false);
  });

  it('leaves the scanner to the page that needs it', async () => {
    const stack = TestBed.inject(DialogStack);
    const isCounting = signal(true);
    // Needs an injection context, as it is called outside any constructor. Once the dialog is
    // closed, `isCounting` is all that keeps the claim up.
    TestBed.runInInjectionContext(() => stack.holdScannerWhile(isCounting));
    await escape();
    expect(page.left).toEqual(['first by escape']);
    const scanner = TestBed.inject(BarcodeScannerService);
    expect(scanner.claimed).toBe(true);
    isCounting.set(false);
    await fixture.whenStable();
    expect(scanner.claimed).toBe(false);
  });

  // Nothing is awaited between the click and the keys. `LateKeys` draws the page before the `5`,
  // which moves the focus to `#inner`, then stops the original and repeats it there; so no `5 in
  // opener` may turn up. The `6` already starts in `#inner`.
  it('gives a key to what the last click has opened, however soon it comes', async () => {
    const heard: string[] = [];
    const note = ({ target, key }: KeyboardEvent) =>
      heard.push(`${key} in ${(target as Element).id}`);
    await escape();
    document.addEventListener('keydown', note);
    find('#opener').focus();
    find('#opener').click();
    const press = (key: string) =>
      document.activeElement!.dispatchEvent(
        new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }),
      );
    press('5');
    press('6');
    document.removeEventListener('keydown', note);
    expect(heard).toEqual(['5 in inner', '6 in inner']);
  });

  it('gives a figure to the goods that were scanned before it, by a scanner without Enter', async () => {
    await escape();
    const heard: string[] = [];
    const codes: string[] = [];
    const note = ({ target, key }: KeyboardEvent) =>
      heard.push(`${key} in ${(target as Element).id}`);
    const scanner = TestBed.inject(BarcodeScannerService);
    scanner.enable();
    const scans = scanner.scanned.subscribe(({ barcode }) => {
      codes.push(barcode);
      page.first.set(true);
    });
    document.addEventListener('keydown', note);
    find('#opener').focus();
    const press = (key: string, timeStamp: number) => {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      // `timeStamp` is a read-only getter of the event; an own property hides it, so the test
      // decides how fast the keys seem to come.
      Object.defineProperty(event, 'timeStamp', { value: timeStamp });
      document.activeElement!.dispatchEvent(event);
    };
    // Thirteen digits 10 ms apart, from 1000 to 1120, read as a scan. The `1` at 1300 comes 180 ms
    // after the last of them and ends the code, whose subscriber opens the dialog, so `1` and `4`
    // belong to `#inner`.
    [...'6210010000011'].forEach((key, at) => press(key, 1000 + at * 10));
    press('1', 1300);
    press('4', 1400);
    document.removeEventListener('keydown', note);
    scans.unsubscribe();
    scanner.disable();
    // The first entry in `heard` is left out of the comparison. Two must remain, so the other
    // twelve digits may not be heard at the document at all.
    expect([codes, heard.slice(1)]).toEqual([['6210010000011'], ['1 in inner', '4 in inner']]);
  });

  it('keeps the keys for a dialog that still loads', async () => {
    await escape();
    const typed: string[] = [];
    document.execCommand = (_, __, text) => !!typed.push(text!);
    const button = find('#opener');
    button.focus();
    const stack = TestBed.inject(DialogStack);
    const press = (key: string) =>
      button.dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true }));
    // Nothing has come.
    let release = stack.holdKeys();
    // `dispatchEvent` returns false because the held key was cancelled. On release the focus is
    // still on the button, so a lone `1`, too short for a scan, is dropped; the short wait lets
    // that finish before the next hold.
    expect(press('1')).toBe(false);
    release();
    await new Promise((resolve) => setTimeout(resolve, 10));

    release = stack.holdKeys();
    ['2', '.', '5'].map(press);
    page.first.set(true);
    // Draws the dialog and moves the focus to `#inner` before the release. With the focus still on
    // the button, the three keys would count as typed for nothing and be dropped.
    TestBed.tick();
    release();
    await vi.waitFor(() => expect(typed).toEqual(['2', '.', '5']));
  });

  it('lets a question have its keys, and keeps the others for the form behind it', async () => {
    await escape();
    const typed: string[] = [];
    document.execCommand = (_, __, text) => !!typed.push(text!);
    find('#opener').focus();
    const release = TestBed.inject(DialogStack).holdKeys(({ key }) => key !== 'Enter');
    const press = (key: string, timeStamp: number) => {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      Object.defineProperty(event, 'timeStamp', { value: timeStamp });
      return find('#opener').dispatchEvent(event);
    };
    // The Enter of a scanner belongs to its code.
    const passed = [press('7', 1000), press('Enter', 1200), press('5', 1400), press('Enter', 1410)];
    // `7` waits. `Enter` comes 200 ms later, is no part of a scan, and passes to the question. `5`
    // waits, and the `Enter` 10 ms behind it is taken for the end of a scan and waits too. That
    // one is pressed again later but types no text.
    expect(passed).toEqual([false, true, false, false]);
    page.first.set(true);
    TestBed.tick();
    release();
    await vi.waitFor(() => expect(typed).toEqual(['7', '5']));
  });

  it('answers a question with the key that was pressed for it while the dialog still loaded', async () => {
    await escape();
    const heard: string[] = [];
    const note = ({ key }: KeyboardEvent) => heard.push(key);
    document.addEventListener('keydown', note);
    const stack = TestBed.inject(DialogStack);
    find('#opener').focus();
    const load = stack.holdKeys();
    for (const [at, key] of ['7', 'Enter'].entries()) {
      const event = new KeyboardEvent('keydown', { key, bubbles: true, cancelable: true });
      Object.defineProperty(event, 'timeStamp', { value: at * 1000 });
      find('#opener').dispatchEvent(event);
    }
    // Has to begin before `load()` ends the first hold, so that the waiting keys are sorted by it:
    // `7` stays, while `Enter`, a full second later and thus not scanned, goes out ahead of it.
    // That `Enter` also clicks `#opener`, and `7` follows once `answer()` is called.
    const answer = stack.holdKeys(({ key }) => key !== 'Enter');
    load();
    await vi.waitFor(() => expect(heard).toEqual(['Enter']));
    answer();
    await vi.waitFor(() => expect(heard).toEqual(['Enter', '7']));
    document.removeEventListener('keydown', note);
  });

  it('takes goods to the till that were scanned for a dialog that was left, but no amount', async () => {
    await escape();
    const codes: string[] = [];
    const scanner = TestBed.inject(BarcodeScannerService);
    scanner.enable();
    scanner.scanned.subscribe(({ barcode }) => codes.push(barcode));
    find('#opener').focus();
    const release = TestBed.inject(DialogStack).holdKeys();
    for (const [at, key] of ['2', '5', '0', 'Enter', ...'6210010000011', 'Enter'].entries()) {
      const event = new KeyboardEvent('keydown', { key, bubbles: true });
      // The amount comes at 0, 100, 200 and 300, each key a burst of its own; the code and its
      // `Enter` run from 1040 to 1170 in steps of 10, one burst of 14. No dialog has come by the
      // release, so bursts of three keys or fewer are dropped.
      Object.defineProperty(event, 'timeStamp', { value: at < 4 ? at * 100 : 1000 + at * 10 });
      find('#opener').dispatchEvent(event);
    }
    release();
    await vi.waitFor(() => expect(codes).toEqual(['6210010000011']));
    scanner.disable();
  });

  it('sells what was scanned before F9, and not what comes after it, when F9 has to wait', async () => {
    const cart: string[] = [];
    const scanner = TestBed.inject(BarcodeScannerService);
    const stack = TestBed.inject(DialogStack);
    scanner.enable();
    // Goods are looked up before they are in the cart.
    scanner.scanned.subscribe(async ({ barcode }) => cart.push(await Promise.resolve(barcode)));
    // Plays the page that sells on F9. While `locked` says that something is being sent, the key
    // is handed to the stack to be pressed later, and `222` has to stay behind it or it would land
    // in the sale before.
    const sell = (event: KeyboardEvent) => {
      if (event.key !== 'F9') return;
      if (page.locked()) stack.pressOnceSent(event);
      else cart.push('sold');
    };
    document.addEventListener('keydown', sell);
    const release = stack.holdKeys();
    page.locked.set(true);
    for (const key of [...'111', 'F9', ...'222', 'Enter']) {
      find('#ask').dispatchEvent(new KeyboardEvent('keydown', { key, bubbles: true }));
    }
    // `#inner` had the focus when the hold began. With the focus elsewhere at the release, the
    // keys do not count as left over from a dialog that never came.
    find('#ask').focus();
    release();
    await vi.waitFor(() => expect(cart).toEqual(['111']));
    page.locked.set(false);
    await vi.waitFor(() => expect(cart).toEqual(['111', 'sold', '222']));
    document.removeEventListener('keydown', sell);
    scanner.disable();
  });

  it('leaves the focus alone when something else has taken it', async () => {
    const scanField = document.body.appendChild(document.createElement('input'));
    scanField.focus();
    page.first.set(false);
    await fixture.whenStable();
    expect(document.activeElement).toBe(scanField);
    scanField.remove();
  });

  it.each([
    ['turns grey', (button: HTMLButtonElement) => (button.disabled = true)],
    ['goes', (button: HTMLButtonElement) => button.remove()],
  ])('takes the focus of a pressed button that %s', async (_, lose) => {
    const button = find('#ask') as HTMLButtonElement;
    button.focus();
    lose(button);
    // No Escape is pressed here. Losing the button changes no signal, so this one is changed to
    // bring about another render.
    page.escape.set(false);
    await fixture.whenStable();
    expect(document.activeElement).toBe(boxes()[0]);
  });

  it('returns the focus past a dialog that gave way to the next one', async () => {
    await press(find('#ask'));
    page.first.set(false);
    await fixture.whenStable();
    await escape();
    // `#ask` went with the first dialog, so the focus falls back to what that one was opened from.
    expect(document.activeElement).toBe(find('#opener'));
  });

  it('gives Escape to the topmost dialog alone, also when that has no use for it', async () => {
    page.locked.set(true);
    await escape();
    expect(page.left).toEqual([]);
    page.locked.set(false);
    await press(find('#ask'));
    page.secondEscape.set(false);
    await escape();
    expect(page.left).toEqual([]);
    // The second dialog still refuses the key, so now the first alone reports that it leaves.
    page.fromAbove.set(true);
    await escape();
    expect(page.left).toEqual(['first by escape']);
  });

  // A mouse tells its second click by `detail` 2, wherever it falls. A tap has `detail` 1 each
  // time and is known by time and place: 6 px is within the 24 px allowed.
  it.each([
    ['a mouse', 'mouse', 2, 0],
    ['a finger', 'touch', 1, 6],
  ])('leaves the second half of a double click by %s to nothing new', async (_, by, detail, x) => {
    const heard = vi.fn();
    const click = (target: Element, init: MouseEventInit) =>
      target.dispatchEvent(
        new PointerEvent('click', { bubbles: true, cancelable: true, pointerType: by, ...init }),
      );
    click(find('#ask'), { detail: 1 });
    await fixture.whenStable();
    const scrim = boxes()[1]!.parentElement!;
    scrim.addEventListener('click', heard);
    click(boxes()[1]!.querySelector('button')!, { detail, clientX: x });
    click(scrim, { detail, clientX: x });
    expect(heard).not.toHaveBeenCalled();
    expect(page.left).toEqual([]);
    // A menu that is not drawn yet would be closed again.
    find('#opener').addEventListener('click', heard);
    // 50 px from the click before, so a tap counts as new here, and a mouse does by its `detail`.
    // The repeat on the same button is dropped because `aria-haspopup` marks it as an opener;
    // `heard` is called once.
    click(find('#opener'), { detail: 1, clientX: 50 });
    click(find('#opener'), { detail, clientX: 50 + x });
    expect(heard).toHaveBeenCalledOnce();
    // The first click has led to another page.
    click(find('#ask'), { detail: 1, clientX: 150 });
    // The address is compared as a whole, so a new hash is another page. Using `by` gives each of
    // the two runs a hash that differs from the one before.
    location.hash = by;
    click(find('#opener'), { detail, clientX: 150 + x });
    expect(heard).toHaveBeenCalledOnce();
    // Another place is another click.
    click(boxes()[1]!.querySelector('button')!, { detail: 1, clientX: 90 });
    expect(page.left).toEqual(['second by cross']);
  });

  it('ignores an Escape that a field has used, and a held key', async () => {
    // `once` frees the field after the first Escape, so the second is ignored for being a held key
    // and for nothing else.
    find('#inner').addEventListener('keydown', (event) => event.preventDefault(), { once: true });
    find('#inner').focus();
    await escape();
    await escape({ repeat: true });
    expect(page.left).toEqual([]);
  });

  it('closes by a click on the backdrop only when it began there', async () => {
    const scrim = boxes()[0]!.parentElement!;
    // The press begins at `down` and the click ends on the scrim, as when text is selected by
    // dragging out of the box. From `#inner` the press bubbles up with another target than the
    // scrim, so the click does not count.
    const click = (down: Element) => {
      down.dispatchEvent(new Event('pointerdown', { bubbles: true }));
      scrim.click();
    };
    click(find('#inner'));
    expect(page.left).toEqual([]);
    page.locked.set(true);
    await fixture.whenStable();
    click(scrim);
    expect(page.left).toEqual([]);
    page.locked.set(false);
    await fixture.whenStable();
    click(scrim);
    expect(page.left).toEqual(['first by backdrop']);
  });

  it('leaves nothing behind when its page goes', async () => {
    // The page behind cannot scroll while a dialog is open; the lock sits on the root element,
    // outside the fixture, and has to be lifted when the dialog is destroyed without having been
    // closed.
    expect(document.documentElement.style.overflow).toBe('hidden');
    fixture.destroy();
    TestBed.tick();
    expect(boxes()).toEqual([]);
    expect(document.documentElement.style.overflow).toBe('');
  });
});
