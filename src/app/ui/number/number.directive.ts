import {
  afterNextRender,
  booleanAttribute,
  Directive,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
} from '@angular/core';

import { isMeasure } from '../../core/i18n/units';
import { isOfNumber, readNumber } from '../../core/numbers/typed-number';
import { typeInstead } from '../form/type-instead';
import { fitFigure } from './fit-figure';

/**
 * Number or money field, bound as `[(appNumber)]`; null is an empty field, 0 is a value. The host may
 * change or refuse what is typed. It is a text for the browser, which would not take "1,400" for a number;
 * by its `inputmode` the scanner knows a burst of keys in it.
 */
@Directive({
  selector: 'input[appNumber]',
  exportAs: 'appNumber',
  host: {
    role: 'spinbutton',
    inputmode: 'decimal',
    autocomplete: 'off',
    '(beforeinput)': 'filter($event)',
    '(input)': 'type()',
    '(focus)': 'enter()',
    '(mouseup)': 'keepSelected($event)',
    '(blur)': 'leave()',
    '(keydown.enter)': 'commit($event)',
    '(keydown.code.numpaddecimal)': 'typePoint($event)',
  },
})
export class NumberDirective {
  readonly appNumber = input.required<number | null>();
  readonly appNumberChange = output<number | null>();
  /** Of a quantity: "1,250" are a thousand pieces, but one kilogram. */
  readonly unit = input<string | null>();
  /** What the field shows for null, such as the price that applies; the user can still empty it. */
  readonly otherwise = input<number | null>(null);
  /** The host takes the number only once it is committed, and does not follow every key. */
  readonly commitOnly = input(false, { transform: booleanAttribute });
  /** The value when the user leaves the field or presses Enter. */
  readonly committed = output<number | null>();
  /** The user has been in the field and has left it. */
  readonly touched = signal(false);

  protected readonly field: HTMLInputElement = inject(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  /** The number that the text in the field stands for. */
  protected shown: number | null = null;
  /** The number that stood here before somebody typed. */
  private before: number | null = null;
  private typed: 'nothing' | 'number' | 'no number' = 'nothing';
  private isEmptied = false;
  /** It has the focus, and nobody has clicked into it since. */
  private isEntered = false;

  constructor() {
    effect(() => this.show());
  }

  protected enter(): void {
    this.field.select();
    this.isEntered = true;
  }

  /**
   * Also where a dialog has given it the focus, the first click leaves the number selected: 664 typed before
   * a 0 would be 6640. The next one goes between the digits.
   */
  protected keepSelected(click: Event): void {
    if (this.isEntered && this.isSelected()) click.preventDefault();
    this.isEntered = false;
  }

  /** Letters stay out, and of a pasted text all but its number. */
  protected filter(event: InputEvent): void {
    typeInstead(event, (text) => {
      if (text.length > 1) return String(this.read(text) ?? '');
      return isOfNumber(text) ? text : '';
    });
  }

  /** The number pad has a comma where people write one, and only for the decimals. */
  protected typePoint(event: Event): void {
    event.preventDefault();
    document.execCommand('insertText', false, '.');
  }

  protected type(): void {
    const { value } = this.field;
    fitFigure(this.field);
    const number = this.read(value);
    this.typed = value === '' || number !== null ? 'number' : 'no number';
    // "-" is no number yet, and until there is one the old amount stands.
    const next = this.typed === 'number' ? number : this.before;
    if (this.typed === 'no number' && next === this.shown) return;
    this.shown = next;
    this.isEmptied = value === '';
    this.appNumberChange.emit(next);
    // A host that keeps its value has nothing to redraw, so the field looks for itself.
    if (!this.commitOnly()) afterNextRender(() => this.show(), { injector: this.injector });
  }

  protected commit(enter: Event): void {
    if (this.typed === 'no number') {
      // Nobody agrees to an amount that a lone "-" hides: it shows, and the next Enter is for it.
      enter.preventDefault();
      enter.stopPropagation();
      this.write(this.value());
    } else {
      this.committed.emit(this.shown);
    }
    // Where it is refused, the next digit begins another one.
    this.field.select();
  }

  protected leave(): void {
    // Browsers also report this while the field is being removed, and then nobody has left it.
    queueMicrotask(() => {
      if (!this.field.isConnected) return;
      this.touched.set(true);
      this.committed.emit(this.shown);
      this.isEmptied = false;
      afterNextRender(() => this.write(this.value()), { injector: this.injector });
    });
  }

  private read(text: string): number | null {
    return readNumber(text, { measured: isMeasure(this.unit()) });
  }

  private value(): number | null {
    const otherwise = this.otherwise();
    return this.appNumber() ?? (this.isEmptied ? null : otherwise);
  }

  /**
   * Rewrites the text only for another number: "2." written anew as "2" would turn the next 5 into 25. Nor
   * for one that the host has rounded: "1,4" may become 1,400.
   */
  private show(): void {
    const value = this.value();
    if (value === this.shown) return;
    if (this.typed === 'nothing' || !isRounded(value, this.shown)) this.write(value);
  }

  private write(value: number | null): void {
    const { field } = this;
    const isSelected = document.activeElement === field && this.isSelected();
    this.shown = this.before = value;
    this.typed = 'nothing';
    field.value = value === null ? '' : String(value);
    fitFigure(field);
    // The next digit replaces an amount that was selected, also one that has come late.
    if (isSelected) field.select();
  }

  private isSelected(): boolean {
    const { selectionStart, selectionEnd, value } = this.field;
    return selectionStart === 0 && selectionEnd === value.length;
  }
}

/** Whether a number is another one with fewer decimals. */
function isRounded(rounded: number | null, exact: number | null): boolean {
  if (rounded === null || exact === null) return false;
  const [few, many] = [rounded, exact].map((each) => String(each).split('.')[1]?.length ?? 0);
  return few! < many! && Math.abs(rounded - exact) < 10 ** -few!;
}
