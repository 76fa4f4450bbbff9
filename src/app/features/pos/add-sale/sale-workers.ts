import { computed, effect, type Signal, signal, untracked } from '@angular/core';

import type { ClientConfigService } from '../../../core/config/client-config.service';
import type { WorkerService } from '../../../core/data/worker.service';
import type { Worker } from '../../../core/records/workers';
import type { CartLine, SaleCart } from './sale-cart';

/** The cart whose worker is chosen. */
interface ServedCart {
  /** Who sells, unless another worker is picked. */
  defaultWorkerId: number | null;
  readonly saleWorkerId: Signal<number | null>;
  set(changes: { saleWorkerId: number | null }): void;
}

/** Who earns the commission of a sale. */
export class WorkerChoice {
  private readonly isEnabled = computed(() => this.config.isFeatureEnabled('commissions'));
  private readonly loaded = signal<readonly Worker[] | null>(null);
  /** Nobody while the shop pays no commissions. */
  readonly workers = computed(() => (this.isEnabled() && this.loaded()) || []);
  /** There are some, or they are still to come: the cart must not move when they do. */
  readonly areExpected = computed(() => this.isEnabled() && this.loaded()?.length !== 0);
  readonly saleWorkerId = computed(() => this.servedCart.saleWorkerId());

  constructor(
    private readonly servedCart: ServedCart,
    private readonly service: Pick<WorkerService, 'picker' | 'refreshPicker'>,
    private readonly config: Pick<ClientConfigService, 'isFeatureEnabled'>,
  ) {
    effect(() => {
      if (this.isEnabled()) untracked(() => this.loadWorkers());
    });
  }

  private loadWorkers(): void {
    this.service.refreshPicker();
    this.service.picker().subscribe((workers) => {
      this.loaded.set(workers);
      this.servedCart.defaultWorkerId = workers.find(({ mine }) => mine)?.id ?? null;
      const isKnown = workers.some(({ id }) => id === this.servedCart.saleWorkerId());
      if (!isKnown) this.pickSaleWorker(this.servedCart.defaultWorkerId);
    });
  }

  /** Lines without a worker of their own follow. */
  pickSaleWorker(id: number | null): void {
    this.servedCart.set({ saleWorkerId: id });
  }
}

/** One worker for the sale, and others for single lines. */
export class SaleWorkers extends WorkerChoice {
  constructor(
    private readonly cart: SaleCart,
    service: Pick<WorkerService, 'picker' | 'refreshPicker'>,
    config: Pick<ClientConfigService, 'isFeatureEnabled'>,
  ) {
    super(cart, service, config);
  }

  lineWorkerId({ workerId }: CartLine): number | null {
    return workerId ?? this.cart.saleWorkerId();
  }

  /** The sale's worker, or none, lets the line follow the sale again. */
  setLineWorker(lineId: number, id: number | null): void {
    this.cart.changeLine(lineId, { workerId: id === this.cart.saleWorkerId() ? null : id });
  }
}
