import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Plan } from '@features/plans/editor/plan-editor';
import { addressField, addressValues } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

export type PlanLocation = RecordOf<'job-production-plan-location'>;

interface Props {
  plan: Plan;
  location?: PlanLocation;
  /** The proposed name of a new location. */
  name?: string;
  afterSave?: (location: PlanLocation) => void;
  onClose: () => void;
}

export const LocationDialog = observer(function LocationDialog({
  plan,
  location,
  name,
  afterSave,
  onClose,
}: Props) {
  const form = useForm({
    // A new location begins with the job site's address, because it is usually a part of the site.
    model: useFormValues({
      name: location?.name ?? name ?? '',
      ...addressValues(location ?? plan.jobSite, 'address'),
      // If the job site's address has its own wording, another address for the new location must still move the pin.
      isAddressFormattedAddress: location?.isAddressFormattedAddress ?? false,
    }),
    // A location that was marked on a truck's track has only a pin.
    rules: ({ addressLatitude }) => ({
      name: validates.presence(),
      address: !addressLatitude && validates.presence(),
    }),
    isNew: !location,
    submit(values) {
      const { name: newName, ...addressEdits } = editsOf(values, location);
      // If one part of the address has changed, all parts are saved.
      const hasMoved = Object.keys(addressEdits).length > 0;

      return saveValues(
        location ?? plan.use(Store).create('job-production-plan-location', { jobProductionPlan: plan }),
        { ...(newName && { name: newName }), ...(hasMoved && addressValues(values, 'address')) },
      );
    },
    afterSubmit(_, saved) {
      afterSave?.(saved);
      onClose();
    },
  });

  return (
    <FormDialog form={form} title={location ? 'Edit Location' : 'Add Location'} onClose={onClose}>
      <TextInput {...form.field('name')} takesFocus />
      <AddressPicker {...addressField(form, 'address')} />
    </FormDialog>
  );
});
