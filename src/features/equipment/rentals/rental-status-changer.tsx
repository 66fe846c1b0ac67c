import type { RecordOf } from '@core/store/record-types';
import { EQUIPMENT_RENTAL_STATUSES } from '@records/equipment/equipment-rental';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

export const RentalStatusChanger = observer(function RentalStatusChanger({
  rental,
}: {
  rental: RecordOf<'equipment-rental'>;
}) {
  return (
    <Select
      {...useAutosaveField(rental, 'status')}
      isLabelHidden
      className="w-44"
      options={keyOptions(EQUIPMENT_RENTAL_STATUSES)}
    />
  );
});
