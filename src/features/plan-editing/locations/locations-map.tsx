import type { Plan } from '@features/plans/editor/plan-editor';
import type { Maybe } from '@lib/values/presence';
import { boundsOf, latLngOf } from '@platform/maps/geometry';
import { MapMarker } from '@ui/maps/map-marker';
import { MapPin } from '@ui/maps/map-pin';
import { MapView } from '@ui/maps/map-view';
import { observer } from 'mobx-react-lite';
import type { PlanLocation } from './location-dialog';

const MARGIN_DEGREES = 0.0005;

interface Props {
  plan: Plan;
  locations: readonly PlanLocation[];
  onSelect: (location: PlanLocation) => void;
}

function positionOf(place: Maybe<Pick<PlanLocation, 'addressLatitude' | 'addressLongitude'>>) {
  return latLngOf({ latitude: place?.addressLatitude, longitude: place?.addressLongitude });
}

/** Shows the job site, and the locations around it with their numbers in the list. */
export const LocationsMap = observer(function LocationsMap({ plan, locations, onSelect }: Props) {
  const jobSite = positionOf(plan.jobSite);
  const markers = locations.flatMap((location, index) => {
    const position = positionOf(location);
    return position ? { location, position, number: index + 1 } : [];
  });

  if (markers.length === 0) return null;

  const positions = [...(jobSite ? [jobSite] : []), ...markers.map(({ position }) => position)];

  return (
    <MapView label="Locations on the map" bounds={boundsOf(positions, MARGIN_DEGREES)} className="h-72">
      {jobSite && (
        <MapMarker title="Job Site" position={jobSite}>
          <MapPin className="text-ink-subtle">J</MapPin>
        </MapMarker>
      )}
      {markers.map(({ location, position, number }) => (
        <MapMarker
          key={location.id}
          title={location.name ?? ''}
          position={position}
          zIndex={1}
          onClick={() => onSelect(location)}
        >
          <MapPin>{number}</MapPin>
        </MapMarker>
      ))}
    </MapView>
  );
});
