import type { PaymentService } from '../../../core/data/payment.service';
import type { Client } from '../../../core/records/accounts';
import type { SaleCart } from './sale-cart';

/** Who buys. A client brings their price list and the credit that they can pay with. */
export class SaleClient {
  constructor(
    private readonly cart: SaleCart,
    private readonly payments: Pick<PaymentService, 'getAvailableCreditForClient'>,
    private readonly applyPriceList: (priceListId: number) => void,
  ) {}

  /** What the client picker answers: another client, the same one with changed details, or none. */
  onClientChange(client: Client | null): void {
    if (!client) this.clearClient();
    else if (client.id === this.cart.selectedClient()?.id)
      this.cart.set({ selectedClient: client });
    else this.selectClient(client);
  }

  selectClient(client: Client): void {
    this.cart.set({ selectedClient: client });
    if (client.preferredPriceListId) this.applyPriceList(client.preferredPriceListId);
    this.loadCredit();
  }

  /** The price list that came with the client stays. */
  clearClient(): void {
    this.cart.set({ selectedClient: null, availableClientCredit: 0 });
  }

  /** Until the credit is known, and when it can't be had, the client has none. */
  loadCredit(): void {
    const cartId = this.cart.id();
    const clientId = this.cart.selectedClient()?.id;
    this.cart.set({ availableClientCredit: 0 });
    if (clientId === undefined) return;
    this.payments.getAvailableCreditForClient(clientId).subscribe({
      next: (credit) => {
        // One client's credit never pays for another, nor for another cart.
        const isWanted = cartId === this.cart.id() && clientId === this.cart.selectedClient()?.id;
        if (isWanted) this.cart.set({ availableClientCredit: credit ?? 0 });
      },
      error: () => undefined,
    });
  }
}
