import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { FRESH_FOR_ONE_CHOICE_MS, recordLists } from '@data/loading/record-list';

/** Lists the truckers that work for a customer directly. New and deleted links change the lists at once. */
export class CustomerTruckers extends Service {
  readonly forCustomer = recordLists(this, 'customer-trucker', (customer) => ({
    query: { filter: { customer }, include: 'customer,trucker' },
    holds: (link) => link.customerId === customer,
    // These links decide whom a shift is charged to, and a colleague may have just added one.
    freshForMs: FRESH_FOR_ONE_CHOICE_MS,
  }));

  /** Returns whether a trucker works for a customer directly. Undefined if no trucker does. */
  readonly getIsCustomerTruckerTask = task(
    this,
    { policy: 'enqueue' },
    function* (customerId: string, truckerId: string) {
      const links = yield* this.forCustomer(customerId).load();

      return links.length === 0 ? undefined : links.some((link) => link.truckerId === truckerId);
    },
  );
}
