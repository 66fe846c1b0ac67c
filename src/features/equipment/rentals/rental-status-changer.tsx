import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { EQUIPMENT_RENTAL_STATUSES } from '@records/equipment/equipment-rental';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { tellOfReturn } from './tell-of-return';

export const RentalStatusChanger = observer(function RentalStatusChanger({
  rental,
}: {
  rental: RecordOf<'equipment-rental'>;
}) {
  // Call `perform`, not `start`. The run then belongs to the save, which goes on after the user has left the page.
  const tellTask = useTask(() => tellOfReturn(rental));

  return (
    <Select
      {...useAutosaveField(rental, 'status', { afterSave: () => tellTask.perform() })}
      isLabelHidden
      className="w-44"
      options={keyOptions(EQUIPMENT_RENTAL_STATUSES)}
    />
  );
});
