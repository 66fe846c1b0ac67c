import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { uniq } from '@lib/lists/uniq';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { COHORT_INCLUDES } from '../cohort';

export class CohortsRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const customer = yield* this.enclosing(CustomerRoute).modelTask.wait();
    const cohorts = yield* this.use(QueryAll).perform('service-type-unit-of-measure-cohort', {
      filter: { customer: customer.id },
      include: COHORT_INCLUDES,
    });

    // Loads the units of all cohorts with one request. Otherwise each cohort would send its own.
    const ids = uniq(cohorts.flatMap((cohort) => cohort.serviceTypeUnitOfMeasureIds));
    if (ids.length > 0) {
      yield* this.use(QueryAll).perform('service-type-unit-of-measure', {
        filter: { id: ids },
        include: 'service-type,unit-of-measure',
        page: { limit: ids.length },
        loadSinglePage: true,
      });
    }

    return cohorts;
  });
}
