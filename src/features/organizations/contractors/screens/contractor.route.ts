import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class ContractorRoute extends Route {
  override modelTask = modelTask(this, function* () {
    return yield* this.use(Store).find('contractor', this.param('contractor_id'), {
      reload: true,
      include: 'broker',
    });
  });

  override behaviours = [pageTitle(() => this.modelTask.value?.name)];
}
