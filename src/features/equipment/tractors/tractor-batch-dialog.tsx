import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { BatchRows } from '@features/equipment/batches/batch-rows';
import { useBrokeredVehicles } from '@features/equipment/vehicles/brokered-vehicle-select';
import { ParkingAddressField } from '@features/equipment/vehicles/parking-address-field';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { observer } from 'mobx-react-lite';
import { TractorBatch } from './tractor-batch';
import { TractorFields } from './tractor-fields';

interface Props {
  truckerId: string;
  /** The tractor to edit. Without one, the dialog adds several. */
  tractor?: RecordOf<'tractor'>;
  onClose: () => void;
}

export const TractorBatchDialog = observer(function TractorBatchDialog({
  truckerId,
  tractor,
  onClose,
}: Props) {
  const batch = useViewState(TractorBatch, { truckerId, tractor });
  const brokered = useBrokeredVehicles('tractor', truckerId);
  const form = useForm({
    model: batch,
    isNew: !tractor,
    beforeValidate: () => batch.splitAll(),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title={tractor ? 'Edit Tractor' : 'Add Tractors'} size="lg" onClose={onClose}>
      <BatchRows
        batch={batch}
        kind="Tractor"
        isDisabled={form.isSubmitting}
        canDelete={({ record }) => record?.currentUserCanDestroy === true}
        onEmptied={onClose}
      >
        {(row) => (
          <>
            <TractorFields
              form={form}
              tractor={row}
              brokered={brokered}
              numberHint={
                row.record ? undefined : 'For several, put commas between the numbers and between the plates.'
              }
            />
            <ParkingAddressField vehicle={row} others={batch.rows} form={form} />
          </>
        )}
      </BatchRows>
    </FormDialog>
  );
});
