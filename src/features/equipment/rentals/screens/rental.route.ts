import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';

export class RentalRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.equipment?.displayName || 'Rental')];

  override modelTask = modelTask(this, () =>
    this.use(Store).find('equipment-rental', this.param('equipment_rental_id'), {
      reload: true,
      include: 'equipment-classification,equipment-supplier,equipment,equipment.organization,broker',
    }),
  );
}
