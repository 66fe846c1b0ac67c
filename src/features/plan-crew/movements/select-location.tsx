import { useViewState } from '@core/views/use-view-state';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import type { MovementLocation } from './equipment-movement-requirement-form';
import { KnownPositions } from './known-positions';
import { NewLocationDialog } from './new-location-dialog';
import { SelectLocationState, type SelectLocationProps } from './select-location-state';

type Props = InputProps<MovementLocation | null> & SelectLocationProps;

/** Chooses one end of a move. While the pick-up is blank, it suggests places where the machine is known to be. */
export const SelectLocation = observer(function SelectLocation(props: Props) {
  const picker = useViewState(SelectLocationState, props);
  const { value, locationType, equipmentId, dateTime, timeZoneId, onChange } = props;

  return (
    <div className="grid min-w-0 grid-cols-1 content-start gap-2">
      <Select<string>
        {...props}
        {...loadingProps(picker.loadedPlaces)}
        isClearable
        blankLabel="Choose a place"
        isLoading={
          picker.jobSites.isLoading || picker.searchTask.isRunning || picker.setLocationTask.isRunning
        }
        options={picker.choices}
        // The ways to add a place are always listed, so their number would not say how many places match.
        showResultCount={false}
        onSearch={picker.searchTask.start}
        value={value?.id}
        selectedLabel={value?.name}
        onChange={picker.choose}
      />

      {!value && locationType === 'origin' && equipmentId && dateTime && (
        <KnownPositions
          key={equipmentId}
          {...{ equipmentId, dateTime, timeZoneId, onChange }}
          locations={picker.locations}
        />
      )}

      {picker.newLocation && (
        <NewLocationDialog
          initial={picker.newLocation}
          center={props.origin ?? picker.locations.held[0]}
          locations={picker.locations}
          afterSave={onChange}
          onClose={() => (picker.newLocation = null)}
        />
      )}
    </div>
  );
});
