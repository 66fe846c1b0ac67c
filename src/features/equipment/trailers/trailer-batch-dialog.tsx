import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { BatchRows } from '@features/equipment/batches/batch-rows';
import { ParkingAddressField } from '@features/equipment/vehicles/parking-address-field';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { TrailerBatch } from './trailer-batch';
import { TrailerFields, useTractorsOf } from './trailer-fields';

interface Props {
  truckerId: string;
  /** The trailers to edit. Without them, the dialog adds new ones. */
  trailers?: readonly RecordOf<'trailer'>[];
  onClose: () => void;
}

export const TrailerBatchDialog = observer(function TrailerBatchDialog({
  truckerId,
  trailers,
  onClose,
}: Props) {
  const batch = useViewState(TrailerBatch, { truckerId, trailers });
  const tractors = useTractorsOf(truckerId);
  const form = useForm({
    model: batch,
    isNew: !trailers,
    beforeValidate: () => batch.splitAll(),
    afterSubmit: onClose,
    relationLabels: { rows: 'Trailers' },
  });

  return (
    <FormDialog form={form} title={trailers ? 'Edit Trailers' : 'Add Trailers'} size="lg" onClose={onClose}>
      <BatchRows
        batch={batch}
        kind="Trailer"
        isDisabled={form.isSubmitting}
        canDelete={({ record }) => record?.meta.is_shift_assigned === false}
        onEmptied={onClose}
      >
        {(row) => (
          <>
            <TrailerFields
              form={form}
              trailer={row}
              tractors={tractors}
              isDefault={row.isDefault}
              setIsDefault={(isDefault) => (row.chosenIsDefault = isDefault)}
              numberHint={row.record ? undefined : 'For several, put commas between the numbers.'}
            />
            <ParkingAddressField vehicle={row} others={batch.rows} form={form} />
          </>
        )}
      </BatchRows>
    </FormDialog>
  );
});
