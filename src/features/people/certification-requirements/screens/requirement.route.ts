import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class RequirementRoute extends Route {
  override behaviours: Behaviour[] = [
    pageTitle(() => this.modelTask.value?.certificationType?.name ?? 'Requirement'),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('certification-requirement', this.param('certification_requirement_id'), {
      reload: true,
      include: 'certification-type,required-by',
    }),
  );
}
