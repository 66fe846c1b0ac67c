import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { TruckerRoute } from '@session/perspectives/trucker-route';

export class TractorRoute extends Route {
  /** The trucker's tractors. */
  override modelTask = modelTask(this, function* (): Flow<readonly RecordOf<'tractor'>[]> {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();
    yield* trucker.reloadHasManyTask.perform('tractors');

    return trucker.tractors;
  });
}
