import { assign } from '@core/reactive/assign';
import { validates } from '@core/validation/validates';
import type { MovementLocations } from '@features/plans/machine-moves/movement-locations';
import { latLngOf, type Point } from '@platform/maps/geometry';
import { CoordinatesMap } from '@ui/addresses/coordinates-map';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import type { MovementLocation } from './equipment-movement-requirement-form';

interface Props {
  initial: Point & { name?: string };
  /** The middle of the map, until the user has chosen a position. */
  center?: Point;
  locations: MovementLocations;
  afterSave: (location: MovementLocation) => void;
  onClose: () => void;
}

export const NewLocationDialog = observer(function NewLocationDialog({
  initial,
  center,
  locations,
  afterSave,
  onClose,
}: Props) {
  const start = latLngOf(initial);
  const model = useFormValues({
    name: initial.name ?? '',
    latitude: start?.lat ?? null,
    longitude: start?.lng ?? null,
  });

  const form = useForm({
    model,
    isNew: true,
    rules: () => ({
      name: validates.presence(),
      latitude: [validates.presence(), validates.number({ gte: -90, lte: 90 })],
      longitude: [validates.presence(), validates.number({ gte: -180, lte: 180 })],
    }),
    submit: () => locations.create(model.name, model),
    afterSubmit(_values, location) {
      afterSave(location);
      onClose();
    },
  });

  return (
    <FormDialog form={form} title="New Location" size="lg" onClose={onClose}>
      <TextInput {...form.field('name')} takesFocus />
      <CoordinatesMap
        label="Position"
        center={center}
        value={{ latitude: model.latitude, longitude: model.longitude }}
        onChange={(position) => assign(model, position)}
      />
      <FormGrid>
        <NumberInput {...form.field('latitude')} />
        <NumberInput {...form.field('longitude')} allowsNegative />
      </FormGrid>
    </FormDialog>
  );
});
