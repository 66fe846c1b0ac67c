import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { MapLink } from '@ui/navigation/map-link';
import { observer } from 'mobx-react-lite';
import type { NeedPair } from './need-pairs';

/** Shows the driving time from the machine's previous job site. A click opens the new job site in a map. */
export const DrivingTime = observer(function DrivingTime({ pair: { from, to } }: { pair: NeedPair }) {
  const maps = useService(GoogleMapsService);
  const hasMoved = from?.jobSite !== to.jobSite;
  const [start, end] = [hasMoved ? from?.jobSite?.addressCoordinates : null, to.jobSite?.addressCoordinates];

  const minutes = useComputedTask({ start, end }, function* (points) {
    return points.start && points.end ? yield* maps.getDrivingTime(points.start, points.end) : undefined;
  });
  if (!start || !minutes.value) return null;

  return (
    <MapLink latitude={end?.latitude} longitude={end?.longitude}>
      {formatHoursMinutes(minutes.value)}
    </MapLink>
  );
});
