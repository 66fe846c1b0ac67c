import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class EquipmentRoute extends Route {
  override behaviours = [
    pageTitle(
      () => `Equipment #${this.param('equipment_id')}`,
      () => this.modelTask.value?.nickname ?? 'Equipment',
    ),
  ];

  override modelTask = recordTask(this, 'equipment', 'equipment_id', {
    include:
      'organization,equipment-classification,resource-unavailabilities,resource-unavailabilities.created-by',
  });
}
