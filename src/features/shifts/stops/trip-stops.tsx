import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavigationApps } from '@platform/maps/navigation-apps';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { Loaded } from '@ui/states/loaded';
import { compareStructural, reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { TRIP_INCLUDES } from './trip-includes';
import { type StopOptions, TripStop } from './trip-stop';

/** The stops of an equipment move in their order, with a route through those that are left. */
export const TripStops = observer(function TripStops({
  trip,
  ...options
}: StopOptions & { trip: RecordOf<'equipment-movement-trip'> }) {
  const navigationApps = useService(NavigationApps);

  const stops = sortBy(trip.stops, 'sequenceIndex');
  const remaining = stops.filter(({ stopCompletion }) => !stopCompletion || stopCompletion.isNew);
  const points = remaining.flatMap(({ location }) =>
    location?.latitude && location.longitude ? `${location.latitude},${location.longitude}` : [],
  );

  return (
    <>
      <List aria-label="Stops">
        {stops.map((stop, index) => (
          <TripStop
            key={stop.id}
            {...options}
            stop={stop}
            number={index + 1}
            isNext={stop === remaining[0]}
          />
        ))}
      </List>

      {points.length > 0 && (
        <div className="px-gutter py-3">
          <Btn
            icon="route"
            className="max-sm:w-full"
            onClick={() => navigationApps.openMultipleInMap(points)}
          >
            Open Remaining Stops in Map
          </Btn>
        </div>
      )}
    </>
  );
});

type WatchProps = Pick<StopOptions, 'driverId'> & { trip: RecordOf<'equipment-movement-trip'> | undefined };

/** Warns the driver, who may be on the way already, if the office gives the trip other stops or machines. */
class StopsWatch extends ViewState<WatchProps> {
  override setUp(): void {
    const stops = () =>
      this.props.trip &&
      sortBy(this.props.trip.stops, 'sequenceIndex').map(({ id, location, stopRequirements }) => [
        id,
        location?.latitude,
        location?.longitude,
        ...stopRequirements
          .map(({ kind, requirement }) => joinPresent([kind, requirement?.equipmentId], ' '))
          .toSorted(),
      ]);
    const warn = (_stops: unknown, former: unknown) => {
      if (former && this.props.driverId === this.use(SessionUser).userId)
        this.use(FlashMessages).warning(
          'The stops of your trip have changed. Look at them before you go on.',
          {
            sound: true,
            sticky: true,
          },
        );
    };

    this.onDestroy(reaction(stops, warn, { equals: compareStructural }));
  }
}

interface CardProps extends StopOptions {
  tripId: string;
  includes?: readonly string[];
}

/** Loads a trip and shows its stops. Polls, because the driver and the office both complete stops. */
export const TripStopsCard = observer(function TripStopsCard({
  tripId,
  includes = TRIP_INCLUDES,
  ...options
}: CardProps) {
  const store = useService(Store);

  const trip = useComputedTask(tripId, (id) =>
    store.find('equipment-movement-trip', id, { include: includes.join(','), reload: true }),
  );
  useRefreshWhileShown(trip);
  useViewState(StopsWatch, { trip: trip.value, driverId: options.driverId });

  return (
    <Card title="Stops">
      <Loaded from={trip}>{(loaded) => <TripStops trip={loaded} {...options} />}</Loaded>
    </Card>
  );
});
