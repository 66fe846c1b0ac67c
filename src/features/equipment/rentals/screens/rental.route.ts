import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

export class RentalRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.equipment?.displayName || 'Rental')];

  override modelTask = recordTask(this, 'equipment-rental', 'equipment_rental_id', {
    include: 'equipment-classification,equipment-supplier,equipment,equipment.organization,broker',
  });
}
