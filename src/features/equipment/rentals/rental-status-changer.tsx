import { ServerError } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import { saveValues } from '@data/persistence/save-values';
import { formatKey } from '@lib/labels/key-labels';
import { EQUIPMENT_RENTAL_STATUSES } from '@records/equipment/equipment-rental';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

export const RentalStatusChanger = observer(function RentalStatusChanger({
  rental,
}: {
  rental: RecordOf<'equipment-rental'>;
}) {
  const field = useAutosave({
    label: 'Status',
    subject: rental,
    value: rental.status,
    *save(status) {
      const seen = rental.status;
      yield* rental.reload();

      // A colleague may have ended it. Another try replaces their choice knowingly.
      if (rental.status !== seen && rental.status !== status) {
        const detail = `Somebody else has changed it to “${formatKey(rental.status)}” meanwhile.`;
        throw new ServerError([{ status: '409', detail }]);
      }
      yield* saveValues(rental, { status });
    },
  });

  return <Select {...field} isLabelHidden className="w-44" options={keyOptions(EQUIPMENT_RENTAL_STATUSES)} />;
});
