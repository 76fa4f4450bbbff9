/*
 * Feeds the list samples from arrays in memory: a paged list of sales and a finder over a few
 * products. Pages go through PagedList, which calls load for each one and gets its answer after a
 * short delay, or an error while fails is set, so the loading and failed states can be seen. The
 * finder needs no request and filters the products in a computed signal.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { ArrowDown, Ban, ChevronsUpDown, Eye, HandCoins } from 'lucide';
import { delay, type Observable, of, switchMap, throwError, timer } from 'rxjs';

import { IconDirective } from '../../ui/icon/icon.directive';
import { PagedList } from '../../ui/list/paged-list';
import { CurrencyService } from '../../core/money/currency.service';
import type { PagedResult } from '../../core/records/server';
import type { Day } from '../../core/records/values';
import { AmountComponent } from '../../ui/amount/amount.component';
import { DayRangeComponent, type PeriodChoice } from '../../ui/list/day-range/day-range.component';
import { FinderComponent } from '../../ui/list/finder/finder.component';
import { ListFrameComponent } from '../../ui/list/list-frame/list-frame.component';
import { PagerComponent } from '../../ui/list/pager/pager.component';
import { MoneyInPipe } from '../../ui/pipes/money.pipes';
import { RowMenuComponent } from '../../ui/list/row-menu/row-menu.component';
import { injectSay } from '../say';

interface Sale {
  id: number;
  client: [arabic: string, english: string];
  total: number;
  paid: number;
}

const clients: Sale['client'][] = [
  ['مطعم الديوان', 'Diwan Restaurant'],
  ['رنا الحلبي', 'Rana Halabi'],
  ['أبو محمود', 'Abu Mahmoud'],
];

/**
 * 46 sales, ids 4808 down to 4763. The client repeats every three rows and the payment every four,
 * as nothing, 5000, the full total, nothing; index 1 is sale 4807 of 14140 with 5000 paid. Paid,
 * partly paid and unpaid rows thus all appear on the first page.
 */
const sales: Sale[] = Array.from({ length: 46 }, (_, index) => ({
  id: 4808 - index,
  client: clients[index % 3]!,
  total: 14350 - index * 210,
  paid: [0, 5000, 14350 - index * 210, 0][index % 4]!,
}));

@Component({
  selector: 'app-gallery-lists',
  imports: [
    AmountComponent,
    DayRangeComponent,
    FinderComponent,
    IconDirective,
    ListFrameComponent,
    MoneyInPipe,
    PagerComponent,
    RowMenuComponent,
  ],
  templateUrl: './lists.component.html',
  styleUrl: '../gallery-section.css',
})
export class GalleryListsComponent {
  protected readonly icons = {
    arrowDown: ArrowDown,
    ban: Ban,
    chevronsUpDown: ChevronsUpDown,
    eye: Eye,
    handCoins: HandCoins,
  };

  protected readonly say = injectSay();
  protected readonly money = inject(CurrencyService);

  protected readonly fails = signal(false);
  /**
   * The arrow function keeps this bound and reads fails anew at each request, so switching it
   * affects the next load and not the page already shown.
   */
  protected readonly list = new PagedList<Sale>((page) => this.load(page));
  /**
   * The second sale, so a selected row is visible on the first page from the start.
   */
  protected readonly selected = signal(4807);
  protected readonly lastAction = signal('');

  protected readonly from = signal<Day | ''>('');
  protected readonly to = signal<Day | ''>('');
  protected readonly period = signal<PeriodChoice | null>('thisMonth');

  protected readonly query = signal('');
  /**
   * Joining both names lets a query in either language match whatever language is on: cheese finds
   * two products, and an empty query finds all. The products constant stands below the class,
   * which works because a computed signal runs only when it is first read.
   */
  protected readonly found = computed(() => {
    const query = this.query().toLowerCase();
    return products.filter((product) => product.name.join().toLowerCase().includes(query));
  });
  protected readonly isOut = (product: Product): boolean => product.stock === 0;

  constructor() {
    this.list.load();
  }

  private load(page: number): Observable<PagedResult<Sale>> {
    // The wait comes before the error, since an error thrown at once would skip the loading state.
    if (this.fails()) return timer(400).pipe(switchMap(() => throwError(() => 0)));
    // Pages count from 0 and hold four rows. 46 sales make 12 pages: page 0 takes rows 0 to 3, and
    // page 11, the last, takes the remaining two.
    const content = sales.slice(page * 4, page * 4 + 4);
    const totalPages = Math.ceil(sales.length / 4);
    const last = page === totalPages - 1;
    return of({ content, totalElements: sales.length, totalPages, page, last }).pipe(delay(400));
  }
}

/**
 * Stock may be a fraction, as for goods sold by weight; exactly 0 means sold out.
 */
interface Product {
  name: [arabic: string, english: string];
  price: number;
  stock: number;
}

/**
 * The mozzarella has a stock of 0, so the finder shows the sold-out look without further setup.
 */
const products: Product[] = [
  { name: ['جبنة قشقوان', 'Kashkaval cheese'], price: 980, stock: 12.4 },
  { name: ['جبنة عكاوي بلدية', 'Akkawi cheese, local'], price: 840, stock: 6.25 },
  { name: ['جبنة موزاريلا مبشورة 2 كغ', 'Grated mozzarella 2 kg'], price: 1680, stock: 0 },
  { name: ['لبنة بلدية', 'Labneh'], price: 532, stock: 3 },
  { name: ['سكر 1 كغ', 'Sugar 1 kg'], price: 140, stock: 61 },
];
