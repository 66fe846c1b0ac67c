import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';

export class CertificationsRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(QueryAll).perform('certification', {
      filter: { 'by-certifies': `${this.param('trucker_id')}|Trucker` },
      include: 'certification-type,certifies',
    }),
  );
}
