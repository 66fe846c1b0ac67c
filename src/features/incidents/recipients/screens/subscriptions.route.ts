import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import {
  organizationOf,
  type ResponsibleOrganization,
} from '@features/management/action-items/responsible-organization';
import { sortBy } from '@lib/lists/sort-by';

const ID_FIELDS = {
  broker: 'brokerId',
  customer: 'customerId',
  'material-supplier': 'materialSupplierId',
} as const;

type Subscription = RecordOf<'incident-subscription'>;

export class SubscriptionsRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow<readonly Subscription[]> {
    const { type, id } = this.organization;

    return yield* this.use(QueryAll).perform('incident-subscription', {
      filter: { [type]: id },
      include: 'customer,broker,user',
    });
  });

  get organization(): ResponsibleOrganization {
    return organizationOf(this);
  }

  /** The subscriptions from the store, so that a save or a delete shows at once. */
  get subscriptions(): Subscription[] {
    const { type, id } = this.organization;
    const ownSubscriptions = this.use(Store)
      .peekAll('incident-subscription')
      .filter((each) => !each.isNew && !each.isDeleted && each[ID_FIELDS[type]] === id);

    return sortBy(ownSubscriptions, ({ user }) => user?.name);
  }

  readonly build = (): Subscription => {
    const { type, id } = this.organization;

    return this.use(Store).create('incident-subscription', { [ID_FIELDS[type]]: id });
  };
}
