import type { ApiError } from '../src/app/core/records/server';

/** What goes wrong with a request. */
export interface Fault {
  /** The connection breaks before the request has done anything. */
  gone?: true;
  /** Refused, with nothing booked. */
  refuse?: ApiError & { status: number };
  /** Fails with a 500, with nothing booked. */
  fail?: true;
  /** Booked, but the reply comes this much later. */
  lateMs?: number;
  /** Booked, but the connection breaks before the reply. */
  loseReply?: true;
}

interface Order {
  matches: RegExp;
  fault: Fault;
  once: boolean;
}

/**
 * Makes the store misbehave on order. Requests are named as "POST /sales"; a "*" stands for anything:
 * "PUT /products/*".
 */
export class Faults {
  private orders: Order[] = [];

  /** For the next matching request. */
  once(request: string, fault: Fault): void {
    this.add(request, fault, true);
  }

  /** For every matching request until lifted. */
  always(request: string, fault: Fault): { lift(): void } {
    const order = this.add(request, fault, false);
    return { lift: () => (this.orders = this.orders.filter((each) => each !== order)) };
  }

  /** The fault that meets this request, if any. The newest order wins. */
  take(request: string): Fault | undefined {
    const order = this.orders.find(({ matches }) => matches.test(request));
    if (order?.once) this.orders = this.orders.filter((each) => each !== order);
    return order?.fault;
  }

  private add(request: string, fault: Fault, once: boolean): Order {
    const pattern = request.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', '.*');
    const order = { matches: new RegExp(`^${pattern}$`), fault, once };
    this.orders = [order, ...this.orders];
    return order;
  }
}
