import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class RequirementRoute extends Route {
  override behaviours: Behaviour[] = [
    pageTitle(() => this.modelTask.value?.certificationType?.name ?? 'Requirement'),
  ];

  override modelTask = recordTask(this, 'certification-requirement', 'certification_requirement_id', {
    include: 'certification-type,required-by',
  });
}
