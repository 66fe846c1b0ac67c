import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { CustomerRoute } from '@session/perspectives/customer-route';

type CustomerTrucker = RecordOf<'customer-trucker'>;

export class CustomerTruckersRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();
    const queryAll = this.use(QueryAll);

    const links = yield* queryAll.perform('customer-trucker', {
      filter: { customer: customer.id },
      include: 'customer,trucker',
    });

    if (links.length > 0) {
      const partner = links.map(({ truckerId }) => `Trucker|${truckerId ?? ''}`).join(',');

      yield* queryAll.perform('customer-vendor', {
        filter: { organization: `Customer|${customer.id}`, partner },
        include: 'organization,partner',
        page: { limit: links.length },
      });
    }

    return links;
  });

  get sortedCustomerTruckers(): CustomerTrucker[] {
    const links = this.use(Store)
      .peekAll('customer-trucker')
      .filter((link) => !link.isNew && link.customerId === this.param('customer_id'));

    return sortBy(links, (link) => link.trucker?.companyName);
  }

  /** Returns the trucker's vendor id for the customer. All of them are loaded already, so that no row sends a request. */
  vendorIdOf({ customerId, truckerId }: CustomerTrucker): Maybe<string> {
    return this.use(Store)
      .peekAll('customer-vendor')
      .find(
        (vendor) =>
          vendor.organizationId === customerId &&
          vendor.partnerModelName === 'trucker' &&
          vendor.partnerId === truckerId,
      )?.externalAccountingCustomerVendorId;
  }
}
