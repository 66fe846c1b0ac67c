import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class EquipmentRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Equipment #${this.param('equipment_id')}`,
      () => this.modelTask.value?.nickname ?? 'Equipment',
    ),
  ];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('equipment', this.param('equipment_id'), {
      reload: true,
      include:
        'organization,equipment-classification,resource-unavailabilities,resource-unavailabilities.created-by',
    }),
  );
}
