import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { tripLink } from '@features/equipment/dispatching/trip-link';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { isCalledOff } from '@records/plans/status/is-called-off';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextInput } from '@ui/inputs/text-input';
import { ListItem } from '@ui/lists/list-item';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

type Location = RecordOf<'equipment-movement-requirement-location'>;

interface Props {
  location: Location;
  isSelected: boolean;
  onSelect: (location: Location) => void;
  afterDestroy: () => void;
}

/** Shows a location, with the trips that have stopped there. */
export const LocationItem = observer(function LocationItem({
  location,
  isSelected,
  onSelect,
  afterDestroy,
}: Props) {
  const formatWhen = useFormatWhen();
  const { today } = useService(NavHierarchy);
  const [isEditing, setEditing] = useState(false);
  const [isExpanded, setExpanded] = useState(false);

  const stops = sortByDescending(
    location.stops.filter(({ trip }) => trip),
    (stop) => stop.trip?.jobProductionPlan?.startAt,
  );
  // These trips are to come, or not dispatched yet. Without the place, their drivers would not know where to go.
  const openTrips = uniq(stops.map(({ trip }) => trip)).filter((trip) => {
    const plan = trip?.jobProductionPlan;
    return !plan || (!!plan.startOn && plan.startOn >= today && !isCalledOff(plan));
  });

  return (
    <ListItem
      title={location.name}
      isSelected={isSelected}
      onClick={() => onSelect(location)}
      actions={
        <>
          {stops.length > 0 && (
            <Btn
              variant="ghost"
              aria-expanded={isExpanded}
              aria-label={joinPresent(['Trips to', location.name])}
              onClick={() => setExpanded(!isExpanded)}
            >
              {countOf(stops.length, 'stop')}
            </Btn>
          )}
          <Btn
            variant="ghost"
            icon="edit"
            aria-label={joinPresent(['Rename', location.name])}
            tooltip="Rename"
            onClick={() => setEditing(true)}
          />
          <DeleteBtn
            model={location}
            confirmationLabel={
              openTrips.length > 0 ? `Delete from ${countOf(openTrips.length, 'open trip')}` : undefined
            }
            afterDestroy={afterDestroy}
          />
        </>
      }
    >
      {isExpanded &&
        stops.map(({ id, trip }) => (
          <p key={id} className="relative text-xs">
            <TextLink {...tripLink({ id: trip?.id ?? '' })}>
              {trip?.jobProductionPlan?.formattedJobName ?? `Trip ${trip?.id ?? ''}`}
            </TextLink>{' '}
            <span className="text-ink-muted">{formatWhen(trip?.jobProductionPlan?.startOn)}</span>
          </p>
        ))}
      {isEditing && <RenameDialog location={location} onClose={() => setEditing(false)} />}
    </ListItem>
  );
});

const RenameDialog = observer(function RenameDialog({
  location,
  onClose,
}: {
  location: Location;
  onClose: () => void;
}) {
  const form = useForm({
    model: useFormValues({ name: location.name ?? '' }),
    rules: () => ({ name: validates.presence() }),
    submit: (values) => saveValues(location, editsOf(values, location)),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title="Rename Location" size="sm" onClose={onClose}>
      <TextInput {...form.field('name')} takesFocus />
    </FormDialog>
  );
});
