import { Route } from '@core/router/route';
import { EquipmentPicker } from '@features/record-controls/pickers/crew-pickers';
import { EQUIPMENT_RENTAL_STATUSES } from '@records/equipment/equipment-rental';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { SupplierPicker } from '../supplier-picker';

class RentalsScreen extends filteredScreen(
  namedAsWritten({
    status: filters.choice({ options: EQUIPMENT_RENTAL_STATUSES }),
    equipmentStatus: filters.choice({ options: ['active', 'inactive'], default: 'active', sentAs: false }),
    equipmentSupplier: {
      label: 'Supplier',
      sentAs: 'equipment-supplier',
      input: (props) => <SupplierPicker {...props} />,
    },
    equipment: { input: (props) => <EquipmentPicker {...props} /> },
    endOnMin: filters.day({ label: 'Ending From', sentAs: false }),
    endOnMax: filters.day({ label: 'Ending Until', sentAs: 'end-on-planned-max' }),
  }),
) {}

export class RentalsRoute extends Route {
  override screen = this.screenState(RentalsScreen);
}
