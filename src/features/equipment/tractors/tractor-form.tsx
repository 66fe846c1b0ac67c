import { useNavigate, useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useBrokeredVehicles } from '@features/equipment/vehicles/brokered-vehicle-select';
import { ParkingAddressField } from '@features/equipment/vehicles/parking-address-field';
import { TractorColorNames } from '@records/vehicles/tractor-color-names';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { TractorFields } from './tractor-fields';

export const TractorForm = observer(function TractorForm({ tractor }: { tractor: RecordOf<'tractor'> }) {
  const navigate = useNavigate();
  const colors = useService(TractorColorNames);
  const brokered = useBrokeredVehicles('tractor', useParam('trucker_id'));
  const form = useForm({
    model: tractor,
    afterSubmit: () => navigate('~tractors.show', { params: { tractor_id: tractor.id } }),
  });

  return (
    <Form form={form} onCancel={() => navigate(tractor.id ? '~tractors.show' : '~tractors')}>
      <FormSection>
        <TractorFields form={form} tractor={tractor} brokered={brokered}>
          <Select
            {...form.field('colorName', { label: 'Color' })}
            {...loadingProps(colors.metadata)}
            options={keyOptions(colors.names)}
            isClearable
          />
        </TractorFields>
      </FormSection>

      <FormSection title="Parking">
        <ParkingAddressField vehicle={tractor} form={form} />
      </FormSection>
    </Form>
  );
});
