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

import { typedNumberText } from '../../core/numbers/typed-number';
import { typeInstead } from '../form/type-instead';

/**
 * Number or money field, bound as `[(appNumber)]`; null is an empty field, 0 is a value. The host may
 * change or refuse what is typed. It is always a number field: there the scanner knows a burst of keys.
 */
@Directive({
  selector: 'input[appNumber]',
  exportAs: 'appNumber',
  host: {
    type: 'number',
    step: 'any',
    inputmode: 'decimal',
    autocomplete: 'off',
    '(beforeinput)': 'translate($event)',
    '(input)': 'type()',
    '(focus)': 'field.select()',
    '(blur)': 'leave()',
    '(keydown.enter)': 'commit($event)',
    '(keydown.arrowup)': 'ignoreStep($event)',
    '(keydown.arrowdown)': 'ignoreStep($event)',
  },
})
export class NumberDirective {
  readonly appNumber = input.required<number | null>();
  readonly appNumberChange = output<number | null>();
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
  private isEmptied = false;
  /** The key that was last taken for the decimal point. */
  private separator = '';

  constructor() {
    effect(() => this.show());
  }

  /** Left alone, browsers read "12,5" as 125 and drop ٣. */
  protected translate(event: InputEvent): void {
    const typed = event.data ?? '';
    if (typedNumberText(typed) === '.') {
      if (typed !== this.separator) this.ungroup();
      this.separator = typed;
    }
    typeInstead(event, typedNumberText);
  }

  /** Typed as on paper, "1,234.5": another separator says that the one before has grouped thousands. */
  private ungroup(): void {
    const { value } = this.field;
    if (/^-?[1-9]\d{0,2}\.\d{3}$/.test(value)) this.field.value = value.replace('.', '');
  }

  /**
   * Left alone, browsers count up and down with these keys, and an amount would change unread. Whoever has
   * a use for the key, as the lines of a cart, comes first.
   */
  protected ignoreStep(event: Event): void {
    const prevent = (key: Event) => key === event && key.preventDefault();
    addEventListener('keydown', prevent, { once: true });
  }

  protected type(): void {
    // "-" is no number yet and changes nothing.
    if (this.field.validity.badInput) return;
    this.shown = this.field.value === '' ? null : Number(this.field.value);
    this.isEmptied = this.shown === null;
    this.appNumberChange.emit(this.shown);
    // A host that keeps its value has nothing to redraw, so the field looks for itself.
    if (!this.commitOnly()) afterNextRender(() => this.show(), { injector: this.injector });
  }

  protected commit(enter: Event): void {
    if (this.field.validity.badInput) {
      // Nobody agrees to an amount that a lone "-" hides: it shows, and the next Enter is for it.
      enter.preventDefault();
      enter.stopPropagation();
      this.write(this.value());
      this.field.select();
    } else {
      this.committed.emit(this.shown);
    }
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

  private value(): number | null {
    const otherwise = this.otherwise();
    return this.appNumber() ?? (this.isEmptied ? null : otherwise);
  }

  /** Rewrites the text only for another number: "2." written anew as "2" would turn the next 5 into 25. */
  private show(): void {
    const value = this.value();
    if (value !== this.shown) this.write(value);
  }

  private write(value: number | null): void {
    this.shown = value;
    this.field.value = value === null ? '' : String(value);
  }
}
