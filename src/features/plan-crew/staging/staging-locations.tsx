import { useViewState } from '@core/views/use-view-state';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { joinPresent } from '@lib/text/join';
import { AlertBox } from '@ui/alerts/alert-box';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { ListItem } from '@ui/lists/list-item';
import { Spinner } from '@ui/loading/spinner';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import type { CrewLocation } from './crew-locations';
import { equipmentName, equipmentOf, isBroughtElsewhere } from './equipment-of-plan';
import { PlacesMap } from './places-map';
import { StagingState } from './staging-state';

export const StagingLocations = observer(function StagingLocations({ plan }: PlanEditorProps) {
  const state = useViewState(StagingState, { plan });
  const { locations, selectedLocation, isAddingNewLocationFor: waiting } = state;
  const equipment = equipmentOf(plan);

  const isSelected = ({ title }: CrewLocation) => !waiting && title === selectedLocation?.title;

  return (
    <Card
      title="Staging locations"
      subtitle="Select a place, then click the map or drag its marker."
      actions={state.isSaving && <Spinner label="Saving" />}
      shouldAnimate={false}
    >
      <Loaded from={state.loading}>
        {() => (
          <>
            <PlacesMap
              key={plan.jobSiteId}
              label="Staging locations on the map"
              isDisabled={state.isSaving}
              onPlace={state.onMarkerChange}
              places={locations.map((location) => ({
                title: location.title,
                letter: location.markerAlphabet,
                coordinates: location.coordinates,
                isSelected: isSelected(location),
                onSelect: () => state.onSelectLocation(location),
              }))}
            />

            <List size="sm">
              {locations.map((location) => (
                <LocationRow
                  key={location.title}
                  {...{ location, state }}
                  isSelected={isSelected(location)}
                />
              ))}
            </List>

            {equipment.length > 0 && (
              <CardBody>
                {waiting ? (
                  <AlertBox
                    tone="blue"
                    role="alert"
                    actions={<Btn onClick={() => state.onNewLocation(null)}>Cancel</Btn>}
                  >
                    Click the map where {equipmentName(waiting)} should go.
                  </AlertBox>
                ) : (
                  <Select
                    label="Send equipment elsewhere"
                    blankLabel="Send equipment elsewhere"
                    isLabelHidden
                    options={equipment.map((each) => ({ value: each, label: equipmentName(each) }))}
                    value={null}
                    onChange={state.onNewLocation}
                  />
                )}
              </CardBody>
            )}
          </>
        )}
      </Loaded>
    </Card>
  );
});

const LocationRow = observer(function LocationRow(props: {
  location: CrewLocation;
  state: StagingState;
  isSelected: boolean;
}) {
  const { location, state, isSelected } = props;
  const { title, coordinates, equipmentRequirements } = location;
  const isMovable = location.kind !== 'job-site';

  return (
    <ListItem
      leading={<Badge>{location.markerAlphabet}</Badge>}
      title={title}
      subtitle={equipmentRequirements
        .map((each) =>
          joinPresent([equipmentName(each), isBroughtElsewhere(each) && '(the lowboy goes elsewhere)']),
        )
        .join(', ')}
      aside={<span className="text-xs tabular-nums">{coordinates.replace(',', ', ') || 'Not set'}</span>}
      isSelected={isSelected}
      onClick={isMovable ? () => state.onSelectLocation(location) : undefined}
      actions={
        isMovable &&
        coordinates && (
          <Btn
            variant="ghost"
            icon="times"
            aria-label={`Unset ${title}`}
            isDisabled={state.isSaving}
            onClick={() => state.updateLocationTask.start(location, '')}
          />
        )
      }
    />
  );
});
