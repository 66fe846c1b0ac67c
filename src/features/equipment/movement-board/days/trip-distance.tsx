import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { DistanceCalculator } from '@data/directions/distance-calculator';
import type { Trip } from '@features/equipment/dispatching/trip-plan';
import { formatHoursMinutes } from '@lib/dates/format-duration';
import { sortBy } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { formatMetersAsMiles, truckDrivingMinutes } from '@lib/units/distance';
import { compact } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';

/** Shows the distance through all stops of a trip. If two stops have no route between them, this shows nothing. */
export const TripDistance = observer(function TripDistance({ trip }: { trip: Trip }) {
  const calculator = useService(DistanceCalculator);
  const sites = sortBy(trip.stops, 'sequenceIndex').map(({ location }) => ({
    addressLatitude: location?.latitude,
    addressLongitude: location?.longitude,
  }));

  const legs = useComputedTask(sites, function* (points) {
    const found = [];
    for (const [index, from] of points.slice(0, -1).entries())
      found.push(yield* calculator.getDirections(from, points[index + 1]));

    return compact(found);
  });
  if (!legs.value?.length || legs.value.length < sites.length - 1) return null;

  return (
    <span className="tabular-nums">
      {formatMetersAsMiles(sumBy(legs.value, 'distance'))},{' '}
      {formatHoursMinutes(truckDrivingMinutes(sumBy(legs.value, 'drivingTime')))}
    </span>
  );
});
