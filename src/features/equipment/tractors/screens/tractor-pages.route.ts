import { Route } from '@core/router/route';
import { editRouteOf } from '@data/loading/edit-route-of';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { ReadingsScreen } from '@features/equipment/readings/readings-screen';
import { leadOn } from '@session/navigation/lead-on';
import { TruckerRoute } from '@session/perspectives/trucker-route';
import { TractorRoute } from './tractor.route';

export class TractorPageRoute extends Route {
  override screen = this.screenState(ReadingsScreen);
}

export class NewTractorRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* () {
    const trucker = yield* this.enclosing(TruckerRoute).modelTask.wait();

    return this.use(Store).create('tractor', { trucker });
  });
}

export const EditTractorRoute = editRouteOf(TractorRoute);

export class DeleteTractorRoute extends Route {
  override modelTask = modelTask(this, function* () {
    const tractor = yield* this.enclosing(TractorRoute).modelTask.wait();
    if (tractor.currentUserCanDestroy === true) return tractor;

    const notice = { type: 'warning', message: 'That tractor cannot be deleted.' } as const;
    return yield* leadOn(this, '~tractors.show', { notice });
  });
}
