import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { LatLng } from '@platform/maps/geometry';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

interface PlanLocationFormProps {
  jobProductionPlanId: string;
  position: LatLng;
  onClose: () => void;
}

/** Saves a point of the track as a location of the plan. The user enters its name. */
export const PlanLocationForm = observer(function PlanLocationForm(props: PlanLocationFormProps) {
  const { jobProductionPlanId, position, onClose } = props;
  const [store, flash] = [useService(Store), useService(FlashMessages)];

  const form = useForm({
    model: useFormValues({ name: '' }),
    rules: () => ({ name: validates.presence() }),
    isNew: true,
    submit: ({ name }) =>
      saveValues(store.create('job-production-plan-location'), {
        name,
        jobProductionPlanId,
        addressLatitude: String(position.lat),
        addressLongitude: String(position.lng),
      }),
    afterSubmit({ name }) {
      flash.success(`${name} was added to the plan's locations.`);
      onClose();
    },
  });

  return (
    <FormDialog form={form} title="New Location" onClose={onClose}>
      <TextInput {...form.field('name', { label: 'Location Name' })} placeholder="Location Name" takesFocus />
    </FormDialog>
  );
});
