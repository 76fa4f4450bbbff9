/*
 * Opens the product dialog and ties its parts together: the editor holds what is typed, the
 * barcode entry writes into it, and the record and the saving work on the same editor. On start it
 * loads what the host did not hand in, namely categories and price lists, and for a stored product
 * also its present state and prices. Failed requests are replaced by empty or known values, so the
 * dialog stays usable. Pressing save goes through a check of the form element to the saving, which
 * reports the finished product back to the host.
 */
import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  type ElementRef,
  inject,
  Injector,
  input,
  type OnInit,
  output,
  viewChild,
} from '@angular/core';
import { Check, Pencil, Plus } from 'lucide';
import { catchError, finalize, forkJoin, map, of, tap } from 'rxjs';

import { CategoryService } from '../../../core/data/category.service';
import { PriceListService } from '../../../core/data/price-list.service';
import { ProductService } from '../../../core/data/product.service';
import { catalogueTexts } from '../../../core/i18n/catalogue-texts';
import { addTexts, type TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { Category, Product } from '../../../core/records/catalogue';
import { mediaQuery } from '../../../core/run/media-query';
import { BarcodeCameraModalComponent } from '../../../ui/barcode-camera/barcode-camera-modal.component';
import { BusyComponent } from '../../../ui/busy/busy.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { ErrorModalComponent } from '../../../ui/error-modal/error-modal.component';
import { FocusNextDirective } from '../../../ui/focus-next/focus-next.directive';
import { refusesHalfTypedDay } from '../../../ui/form/half-typed-day';
import { RecordEdit } from '../../../ui/form/record-edit';
import { SubmitDirective } from '../../../ui/form/submit.directive';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { BarcodeEntry } from './barcode/barcode-entry';
import { BarcodeSectionComponent } from './barcode/barcode-section.component';
import { ProductBasicsComponent } from './basics/basics.component';
import { PackagingLevelsComponent } from './levels/levels.component';
import { type DialogMode, type DialogVariant, ProductEditor } from './product-editor';
import { RecipeComponent } from './recipe/recipe.component';
import { PriceQuestionComponent } from './saving/price-question.component';
import { ProductSaving } from './saving/product-saving';
import { StockSectionComponent } from './stock/stock-section.component';
import { type PricedProduct, productRecord } from './stored-product';

addTexts(catalogueTexts);

/** Titles while editing, for a product created on the way, and else. */
const TITLES: Record<DialogVariant, Record<DialogMode, TextKey>> = {
  full: { edit: 'editProduct', 'quick-add': 'addNewProduct', add: 'addProduct' },
  service: { edit: 'editService', 'quick-add': 'addService', add: 'addService' },
  goods: { edit: 'editSalonGood', 'quick-add': 'addSalonGood', add: 'addSalonGood' },
};

/**
 * Creates or edits a product, a service or a recipe. The host makes a new one for each opening and
 * removes it when it has an answer.
 */
@Component({
  selector: 'app-product-modal',
  imports: [
    BarcodeCameraModalComponent,
    BarcodeSectionComponent,
    BusyComponent,
    DialogComponent,
    ErrorModalComponent,
    FocusNextDirective,
    IconDirective,
    NgTemplateOutlet,
    PackagingLevelsComponent,
    PriceQuestionComponent,
    ProductBasicsComponent,
    RecipeComponent,
    StockSectionComponent,
    SubmitDirective,
  ],
  templateUrl: './product-modal.component.html',
  styleUrl: './product-modal.component.css',
})
export class ProductModalComponent implements OnInit {
  protected readonly icons = { check: Check };

  /** "quick-add" is for a product that is needed in the middle of something else: without opening stock. */
  readonly mode = input<DialogMode>('add');
  /** The product to edit. */
  readonly product = input<Product | null>(null);
  /** Without any the dialog asks for them itself. */
  readonly categories = input<readonly Category[]>([]);
  readonly barcodeEnabled = input(false);
  /**
   * The short variants leave out recipes and show a price only for the default list.
   */
  readonly variant = input<DialogVariant>('full');
  /**
   * Only a new product begins with this name and `initialBarcode`. The form is derived from them,
   * so changing either while a new product is being typed starts the form afresh and drops what
   * was typed.
   */
  readonly defaultName = input('');
  readonly initialBarcode = input('');

  /** The product as it is now, with its prices. */
  readonly saved = output<Product>();
  readonly cancelled = output();

  protected readonly texts = inject(TranslationService);
  private readonly categoryService = inject(CategoryService);
  private readonly priceListService = inject(PriceListService);
  private readonly productService = inject(ProductService);

  /**
   * The editor calls `inject()` while it is built, so it has to be created here in a field
   * initialiser and not later in a handler. It keeps the component itself as its inputs and reads
   * their signals when needed. The next three fields depend on it, which fixes their order.
   */
  protected readonly editor = new ProductEditor(this);
  protected readonly barcodes = new BarcodeEntry(this.editor);
  private readonly record = new RecordEdit(productRecord(this.editor));
  protected readonly saving = new ProductSaving(this.editor, this.record, (product) =>
    this.saved.emit(product),
  );

  private readonly fields = viewChild.required<ElementRef<HTMLFormElement>>('fields');
  /**
   * `closeError` runs after construction, outside an injection context, so `afterNextRender` has
   * to be given an injector.
   */
  private readonly injector = inject(Injector);

  /** The head has no room for more than the title. */
  protected readonly isNarrow = mediaQuery('(max-width: 700px)');
  protected readonly icon = computed(() => (this.editor.isEditMode() ? Pencil : Plus));
  protected readonly modalTitle = computed(() =>
    this.texts.instant(TITLES[this.variant()][this.mode()]),
  );

  /**
   * The inputs are not set yet in the constructor. Loading there would see the defaults, "add" and
   * no product, and treat every edit as a new product.
   */
  ngOnInit(): void {
    this.loadCategories();
    this.loadPrices();
  }

  protected submit(): void {
    if (!refusesHalfTypedDay(this.fields().nativeElement)) this.saving.submit();
  }

  /** The focus goes to what has to be put right. */
  protected closeError(): void {
    this.saving.closeError();
    // A function, so that the search runs after the rendering, when the marks on the fields are up
    // to date. The first marked field in document order gets the focus; if there is none, the
    // focus is left alone.
    const wrong = () =>
      this.fields().nativeElement.querySelector<HTMLElement>('[aria-invalid="true"]');
    afterNextRender(() => wrong()?.focus(), { injector: this.injector });
  }

  private loadCategories(): void {
    // An empty list from the host counts as none given. A failed request ends in an empty list and
    // not in null, because null means "still loading" to the editor.
    if (this.categories().length) return;
    this.categoryService
      .getAllCategories()
      .pipe(catchError(() => of([])))
      .subscribe((categories) => this.editor.ownCategories.set(categories));
  }

  /** Without price lists the dialog shows no prices and writes none. */
  private loadPrices(): void {
    const { editor, priceListService: service } = this;
    // Null unless the mode is "edit", even if the host has handed in a product.
    const row = editor.product();
    // The error is caught before `tap`, so a failure also sets an empty list. Were `priceLists`
    // left at null, the editor would go on showing the column of the default list that is still to
    // come.
    const lists = service.getAll().pipe(
      catchError(() => of([])),
      tap((priceLists) => editor.priceLists.set(priceLists)),
    );
    // A new product has no prices to fetch, but the lists still need a subscription, or `tap`
    // would never fill them.
    if (!row) {
      lists.subscribe();
      return;
    }
    // Set before the record gets `present`: if the answers were there at once, `finalize` would
    // run first and the flag would then stay on.
    editor.loadingTierPrices.set(true);
    // `forkJoin` gives one result when all three are done. Each request catches its own error, so
    // one failure does not lose the others: the product falls back to the row at hand, its prices
    // to none. The lists are part of it so that they are in the editor before the result arrives;
    // their value itself is not used.
    const present = forkJoin([
      this.productService.getProductById(row.id).pipe(catchError(() => of(row))),
      service.getPackagingPricesForProduct(row.id).pipe(catchError(() => of([]))),
      lists,
    ]).pipe(
      map(([product, prices]): PricedProduct => ({ ...product, prices })),
      finalize(() => editor.loadingTierPrices.set(false)),
    );
    this.record.begin(row, present);
  }
}
