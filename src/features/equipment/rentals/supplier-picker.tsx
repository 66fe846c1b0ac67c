import { useParam } from '@core/router/use-route';
import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { recordLists } from '@data/loading/record-list';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import type { PickerProps } from '@features/record-controls/pickers/record-picker';
import { observer } from 'mobx-react-lite';

class EquipmentSupplierLoader extends Service {
  readonly forBranch = recordLists(this, 'equipment-supplier', (broker) => ({
    query: { filter: { broker } },
    orderBy: (supplier) => supplier.name,
  }));
}

export const SupplierPicker = observer(function SupplierPicker(props: PickerProps<'equipment-supplier'>) {
  const suppliers = useService(EquipmentSupplierLoader).forBranch(useParam('branch_id'));

  return (
    <RecordPicker
      {...props}
      model="equipment-supplier"
      from={suppliers}
      labelOf="name"
      whenNone="No suppliers yet. They are added under Equipment Suppliers."
    />
  );
});
