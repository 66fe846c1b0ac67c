import { Route } from '@core/router/route';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';

export class CustomerEquipmentRoute extends Route {
  override behaviours = [fullWidth(), hideSidebar()];
}

class EquipmentsScreen extends filteredScreen({
  q: filters.search({ label: 'Name, ID or Classification', sentAs: false }),
  view: filters.choice({
    label: 'Show',
    options: [
      { value: 'rented', label: 'Rented' },
      { value: 'inactive', label: 'Inactive' },
    ],
    sentAs: false,
  }),
}) {}

export class EquipmentsRoute extends Route {
  override screen = this.screenState(EquipmentsScreen);
}
