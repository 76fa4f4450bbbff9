/*
 * Loads the products of one category for the period, currency and rate of the report it was opened
 * from, and shows them sorted with their totals. The request runs once on init and fills one
 * signal; the order and the sums are computed from that signal, so choosing another sort needs no
 * new request. Shares are measured against the category's revenue in the report, margins against
 * each revenue passed in.
 */
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { ArrowDown, ChevronsUpDown, Package } from 'lucide';

import { ReportService } from '../../../core/data/report.service';
import { dateText } from '../../../core/days/days';
import type { TextKey } from '../../../core/i18n/dictionary';
import { TranslationService } from '../../../core/i18n/translation.service';
import type { CategoryProductStat, CategoryRevenue } from '../../../core/records/reports';
import { asFigure } from '../../../core/text/direction';
import { AmountComponent } from '../../../ui/amount/amount.component';
import { DialogComponent } from '../../../ui/dialog/dialog.component';
import { IconDirective } from '../../../ui/icon/icon.directive';
import { MoneyInPipe } from '../../../ui/pipes/money.pipes';
import { StateComponent } from '../../../ui/state/state.component';
import { type CategorySort, marginOf, shareOf, sortedProducts, totalOf } from './category-products';
import type { ShownReport } from './report-figures';

/**
 * Drops a trailing zero, so 25 reads `25`, where the formatter below writes `25.0`.
 */
const percent = new Intl.NumberFormat('en-US', { maximumFractionDigits: 1 });
const exactPercent = new Intl.NumberFormat('en-US', {
  minimumFractionDigits: 1,
  maximumFractionDigits: 1,
});

/** What each product of a category brought in, over the days of the report it was opened from. */
@Component({
  selector: 'app-category-drilldown',
  imports: [AmountComponent, DialogComponent, IconDirective, MoneyInPipe, StateComponent],
  templateUrl: './category-drilldown.component.html',
  styleUrl: './category-drilldown.component.css',
})
export class CategoryDrilldownComponent implements OnInit {
  protected readonly icons = {
    sorted: ArrowDown,
    sortable: ChevronsUpDown,
    product: Package,
  };
  /**
   * `sort` is the key that `sortedProducts` understands and `label` the key of its text; the two
   * differ for all but revenue.
   */
  protected readonly sorts: readonly { sort: CategorySort; label: TextKey }[] = [
    { sort: 'revenue', label: 'revenue' },
    { sort: 'qty', label: 'quantity' },
    { sort: 'profit', label: 'grossProfit' },
    { sort: 'margin', label: 'profitMargin' },
  ];

  readonly report = input.required<ShownReport>();
  readonly category = input.required<CategoryRevenue>();
  readonly closed = output();

  private readonly service = inject(ReportService);
  protected readonly texts = inject(TranslationService);

  /**
   * Stays empty while loading and after a failure, so the totals are 0 then; the two flags below
   * tell these cases from a category without products.
   */
  private readonly categoryProducts = signal<readonly CategoryProductStat[]>([]);
  protected readonly loadingCategoryProducts = signal(true);
  protected readonly failed = signal(false);
  protected readonly categorySort = signal<CategorySort>('revenue');

  /**
   * `sortedProducts` sorts a copy, so the loaded list keeps the order it arrived in and each
   * choice starts from that.
   */
  protected readonly sortedCategoryProducts = computed(() =>
    sortedProducts(this.categoryProducts(), this.categorySort()),
  );
  /**
   * The sum is rounded to six decimals, which removes floating-point residue: 0.1 and 0.2 give
   * 0.3. A missing figure counts as 0.
   */
  protected readonly revenue = computed(() => totalOf(this.categoryProducts(), 'revenue'));
  protected readonly profit = computed(() => totalOf(this.categoryProducts(), 'profit'));
  protected readonly units = computed(() => totalOf(this.categoryProducts(), 'quantitySold'));

  protected readonly marginOf = marginOf;

  ngOnInit(): void {
    // Currency and rate are those of the report, not the current settings, so that the products
    // are asked for on the same terms as the category's revenue.
    const { from, to, currency, rate } = this.report();
    this.service
      .getCategoryProducts(from, to, this.category().categoryId, currency, rate)
      .subscribe({
        next: (products) => {
          // An answer of null is kept as an empty list, since sorting and summing need an array.
          this.categoryProducts.set(products ?? []);
          this.loadingCategoryProducts.set(false);
        },
        error: () => {
          this.failed.set(true);
          this.loadingCategoryProducts.set(false);
        },
      });
  }

  protected heading(): string {
    return this.texts.categoryLabel(this.category().categoryName);
  }

  protected period(): string {
    const { from, to } = this.report();
    // Within one year, as from 2024-03-01 to 2024-03-31, both ends use `monthDay`; across a change
    // of year both use `medium`. The comparison relies on dates that start with a four-digit year.
    const form = from.slice(0, 4) === to.slice(0, 4) ? 'monthDay' : 'medium';
    return asFigure(`${dateText(from, form)} — ${dateText(to, form)}`);
  }

  /**
   * A revenue of 30 in a category with 120 gives 25. The result stays between 0 and 100: a
   * negative revenue gives 0, and so does a category without revenue.
   */
  protected productShare({ revenue }: CategoryProductStat): number {
    return shareOf(revenue, this.category().revenue);
  }

  protected shareText(product: CategoryProductStat): string {
    return `${percent.format(this.productShare(product))}%`;
  }

  protected marginText(revenue: number, profit: number): string {
    // Adding 0 turns a negative zero into a plain one, which would otherwise be formatted as
    // `-0.0%`. A profit of 40 on 100 gives `40.0%`.
    return `${exactPercent.format(marginOf(revenue, profit) + 0)}%`;
  }
}
