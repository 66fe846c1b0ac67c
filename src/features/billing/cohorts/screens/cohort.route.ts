import { Route } from '@core/router/route';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';
import { COHORT_INCLUDES, type Cohort } from '../cohort';

export class CohortRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.name)];

  override modelTask: ModelTask<Cohort> = modelTask(this, function* () {
    const cohort = yield* this.use(Store).find(
      'service-type-unit-of-measure-cohort',
      this.param('cohort_id'),
      {
        include: COHORT_INCLUDES,
      },
    );

    // A unit may have been deleted since the last visit.
    cohort.serviceTypeUnitOfMeasures.retry();
    yield* cohort.serviceTypeUnitOfMeasures.wait();
    return cohort;
  });
}
