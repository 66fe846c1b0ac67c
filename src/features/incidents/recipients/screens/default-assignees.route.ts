import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { CustomerRoute } from '@session/perspectives/customer-route';

export class DefaultAssigneesRoute extends Route {
  override modelTask = modelTask(this, function* (): Flow<RecordOf<'customer'>> {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();

    yield* this.use(QueryAll).perform('customer-incident-default-assignee', {
      filter: { customer: customer.id },
      include: 'customer,default-assignee',
    });
    yield* this.use(IncidentMetadata).load();

    return customer;
  });
}
