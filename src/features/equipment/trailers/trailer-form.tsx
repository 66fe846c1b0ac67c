import { useNavigate, useParam } from '@core/router/use-route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import {
  BrokeredVehicleSelect,
  useBrokeredVehicles,
} from '@features/equipment/vehicles/brokered-vehicle-select';
import { ParkingAddressField } from '@features/equipment/vehicles/parking-address-field';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { isDefaultTrailer, saveIsDefault } from './default-trailer';
import { TrailerFields, useTractorsOf } from './trailer-fields';

export const TrailerForm = observer(function TrailerForm({ trailer }: { trailer: RecordOf<'trailer'> }) {
  const navigate = useNavigate();
  const truckerId = useParam('trucker_id');
  const tractors = useTractorsOf(truckerId);
  const brokered = useBrokeredVehicles('trailer', truckerId, {
    'trailer-classification': trailer.trailerClassificationId,
  });
  const own = useFormValues({ isDefault: isDefaultTrailer(trailer) });

  const form = useForm({
    model: trailer,
    rules: () => ({ capacityLbs: validates.number({ gt: 0, allowBlank: true }) }),
    *submit(): Flow {
      yield* trailer.save();
      const edits = editsOf(own, trailer);
      if (edits.isDefault !== undefined) yield* saveIsDefault(trailer, edits.isDefault);
    },
    afterSubmit: () => navigate('~trailers.show'),
  });

  const isDefault = form.fieldOf(own, 'isDefault');

  return (
    <Form form={form} onCancel={() => navigate('~trailers.show')}>
      <FormSection>
        <TrailerFields
          {...{ form, trailer, tractors }}
          isDefault={isDefault.value}
          setIsDefault={isDefault.onChange}
        >
          <BrokeredVehicleSelect {...form.field('brokeredTrailerId')} type="trailer" from={brokered} />
        </TrailerFields>
      </FormSection>

      <FormSection title="Parking">
        <ParkingAddressField vehicle={trailer} form={form} />
      </FormSection>
    </Form>
  );
});
