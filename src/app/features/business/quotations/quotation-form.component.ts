/*
 * Lets the user write a new price offer and hands it over as a request. QuotationForm holds what
 * is typed and the rules for lines, prices and faults; the component feeds it products, scans and
 * clicks, and adds what needs the page: focus, client search and translated messages. On submit
 * the request goes through the `create` function that the parent passes in, and the saved
 * quotation leaves through `created`. Field order matters, because later fields use the services
 * and subjects set above them.
 */
import {
  afterNextRender,
  Component,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  viewChild,
  viewChildren,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ArrowLeft, Plus, Trash2, X } from 'lucide';
import { catchError, EMPTY, map, type Observable, of, startWith, Subject, switchMap } from 'rxjs';

import { ClientService } from '../../../core/data/client.service';
import { TranslationService } from '../../../core/i18n/translation.service';
import { CurrencyService } from '../../../core/money/currency.service';
import { holdRateWhile } from '../../../core/money/hold-rate';
import type { Client } from '../../../core/records/accounts';
import type { ProductLookupItem } from '../../../core/records/catalogue';
import type { Quotation, QuotationRequest } from '../../../core/records/quotations';
import { BarcodeScannerService } from '../../../core/scanning/barcode-scanner.service';
import { SearchText, wordsOf } from '../../../core/text/search-text';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { BannerComponent } from '../../../ui/banner/banner.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogStack } from '../../../ui/dialog/dialog-stack';
import { FieldComponent } from '../../../ui/field/field.component';
import { FocusNextDirective } from '../../../ui/focus-next/focus-next.directive';
import { FormSaving } from '../../../ui/form/form-saving';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { TextDirective } from '../../../ui/form/text.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { FinderComponent } from '../../../ui/list/finder/finder.component';
import { NumberDirective } from '../../../ui/number/number.directive';
import { ProductRowComponent } from '../../../ui/product-row/product-row.component';
import { type OfferLine, QuotationForm } from './quotation-form';

/**
 * Caps the known clients and the server's finds separately, as the second list replaces the first.
 */
const CLIENTS_OFFERED = 8;
/** Shorter texts find too many for the server to be asked. */
const LEAST_CLIENT_SEARCH = 2;

/** A new price offer. */
@Component({
  selector: 'app-quotation-form',
  imports: [
    AmountComponent,
    BannerComponent,
    BusyComponent,
    FieldComponent,
    FinderComponent,
    FocusNextDirective,
    IconDirective,
    NumberDirective,
    ProductRowComponent,
    TextDirective,
  ],
  templateUrl: './quotation-form.component.html',
  styleUrl: './quotation-form.component.css',
})
export class QuotationFormComponent {
  protected readonly icons = { back: ArrowLeft, plus: Plus, trash: Trash2, x: X };

  /** To choose from before anything is asked of the server. */
  readonly clients = input<readonly Client[]>([]);
  /**
   * May arrive after the form is open; the effect in the constructor then builds a new index, and
   * lines keep the product they already have.
   */
  readonly products = input<readonly ProductLookupItem[]>([]);
  /**
   * A function instead of an output, so that the form itself gets the reply and can show a failure
   * beside what was typed.
   */
  readonly create = input.required<(request: QuotationRequest) => Observable<Quotation>>();
  readonly created = output<Quotation>();
  readonly closed = output();

  protected readonly texts = inject(TranslationService);
  protected readonly money = inject(CurrencyService);
  private readonly clientService = inject(ClientService);
  private readonly injector = inject(Injector);

  protected readonly form = new QuotationForm(this.money);
  protected readonly saving = new FormSaving();

  private readonly searches = new Subject<string>();
  /**
   * `switchMap` drops the running search when a new text comes, so a slow reply for "la" can't
   * replace the results for "layla".
   */
  protected readonly clientResults = toSignal(
    this.searches.pipe(switchMap((text) => this.search(text))),
    { initialValue: [] as readonly Client[] },
  );
  /** Priced in the other currency while no rate is known. */
  protected readonly hasNoPrice = (product: ProductLookupItem) =>
    this.form.priceOf(product) === null;

  private readonly fields = viewChild.required<ElementRef<HTMLFormElement>>('fields');
  /**
   * Reads the host elements instead of the finder components, because `addItem` looks for the
   * input inside them.
   */
  private readonly finders = viewChildren<unknown, ElementRef<HTMLElement>>('product', {
    read: ElementRef,
  });

  /**
   * All three calls belong here: `effect`, `inject` and `takeUntilDestroyed` without arguments
   * work only in an injection context.
   */
  constructor() {
    effect(() => this.form.setProducts(this.products()));
    // A chosen product or any text that isn't only spaces makes a line count; a client or a
    // quantity alone does not.
    holdRateWhile('quotation', () => this.form.lines().some((line) => !line.isBlank()));
    this.readScans();
  }

  /** Otherwise a scan would leave the half-written offer for the sale screen. */
  private readScans(): void {
    const dialogs = inject(DialogStack);
    dialogs.holdScannerWhile(() => true);
    inject(BarcodeScannerService)
      .scanned.pipe(takeUntilDestroyed())
      .subscribe(({ barcode }) => {
        // A code scanned while a dialog is open is dropped, not kept for later.
        if (dialogs.size() === 0) this.form.takeCode(barcode);
      });
  }

  /**
   * Typing does not undo a chosen client: the request still takes his id and name until
   * `clearClient` runs.
   */
  protected onClientSearch(text: string): void {
    this.form.clientName.set(text);
    this.searches.next(text);
  }

  /**
   * With a client chosen the field holds his full name, which would narrow the list to him; the
   * empty text asks for the known clients instead.
   */
  protected onClientFocus(): void {
    this.searches.next(this.form.client() ? '' : this.form.clientName());
  }

  /** Those at hand at once, then what the server finds. */
  private search(typed: string): Observable<readonly Client[]> {
    const wanted = new SearchText(typed);
    const known = this.clients()
      .filter(({ name, phoneNumber }) => wanted.isIn(wordsOf(name, phoneNumber)))
      .slice(0, CLIENTS_OFFERED);
    // Spaces don't count: " l " has one letter and is answered from the known clients alone.
    if (typed.trim().length < LEAST_CLIENT_SEARCH) return of(known);
    // `catchError` sits inside the inner stream, so a failed search ends without a value: the
    // known clients stay listed, and the next text is searched as usual.
    return this.clientService.searchClients(typed.trim().toLowerCase()).pipe(
      map((found) => found.slice(0, CLIENTS_OFFERED)),
      catchError(() => EMPTY),
      startWith(known),
    );
  }

  /**
   * The input of the new line exists only after the next render, so the focus has to wait for it.
   * A click handler has no injection context, hence the explicit injector. New lines are appended,
   * which makes the last finder the right one.
   */
  protected addItem(): void {
    this.form.addItem();
    afterNextRender(() => this.finders().at(-1)?.nativeElement.querySelector('input')?.focus(), {
      injector: this.injector,
    });
  }

  protected takeTypedCode(
    line: OfferLine,
    finder: FinderComponent<ProductLookupItem>,
    next: HTMLElement,
  ): void {
    // False means ordinary text, so the finder stays open for choosing.
    if (!this.form.takeTypedCode(line)) return;
    finder.close();
    // Where the scanner is heard again.
    next.focus();
  }

  /**
   * Empty both for a price of 0 and for one that can't be converted; `rateNote` explains the
   * second case.
   */
  protected priceText(product: ProductLookupItem): string {
    const price = this.form.priceOf(product);
    return price ? this.money.formatInMode(price) : '';
  }

  protected rateNote(product: ProductLookupItem): string {
    return this.hasNoPrice(product) ? this.texts.instant('exchangeRateUnknownNote') : '';
  }

  protected submitForm(): void {
    if (this.saving.busy()) return;
    const fault = this.form.fault();
    this.saving.refuse(fault ? this.texts.instant(fault) : '');
    // A browser's date field reports an empty value while a day is half typed, and `toRequest`
    // leaves out empty texts, so the day would get lost silently.
    if (fault || refusesHalfTypedDay(this.fields().nativeElement)) return;
    this.saving.send(
      this.create()(this.form.toRequest()),
      this.texts.instant('errorSaving'),
      (quotation) => this.created.emit(quotation),
    );
  }
}
