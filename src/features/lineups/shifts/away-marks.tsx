import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import type { RecordName } from '@core/store/record-types';
import { FRESH_FOR_ONE_CHOICE_MS, type RecordList, recordLists } from '@data/loading/record-list';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { absencesOf } from '@features/shifts/assigning/engagements';
import { addDays, type Day, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { unableOf } from '@lib/hauling/who-can-work';
import { joinPresent } from '@lib/text/join';
import { Clock } from '@platform/clock/clock';
import type { ViewShift } from '@records/lineup-view/shift';
import { DriverOptions } from '@records/option-lists/driver-options';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

/** A little longer than the drivers are kept. Otherwise, each second refresh would find them fresh. */
const REFRESH_MS = 6 * 60_000;

/** Loads the absences of a trucker's drivers and vehicles, for a day and the night after it. All rows of a lineup share one request. */
class TruckerAbsences extends Service {
  private readonly lists = recordLists(this, 'resource-unavailability', (scope) => {
    const [truckerId = '', day = ''] = scope.split('/');
    const zone = this.use(NavHierarchy).timeZoneId;

    return {
      query: {
        filter: {
          organization: `Trucker|${truckerId}`,
          'start-at-max': endOfDay(addDays(day, 1), zone).toISOString(),
          'end-at-min': startOfDay(day, zone).toISOString(),
        },
        include: 'resource',
      },
      refreshes: 'all',
      freshForMs: FRESH_FOR_ONE_CHOICE_MS,
    };
  });

  on(day: Day, truckerId: string | null) {
    return this.lists(truckerId && `${truckerId}/${day}`);
  }
}

/**
 * Marks a shift whose driver or truck is away or can no longer work. Often this is known only after the assignment: a driver
 * calls in sick, or a truck breaks down.
 */
export const AwayMarks = observer(function AwayMarks({
  shift,
  timeZoneId,
}: {
  shift: ViewShift;
  timeZoneId: Zone;
}) {
  const absences = useService(TruckerAbsences);
  const driverOptions = useService(DriverOptions);
  const clock = useService(Clock);

  const { startAt, driverId, trucker, acceptedBrokerTenderJobScheduleShift: working } = shift;
  const endAt = shift.endAt ?? (startAt && addHours(startAt, USUAL_SHIFT_HOURS));
  if (!startAt || !endAt || !trucker || endAt < clock.now()) return null;

  const absent = absences.on(dayOf(startAt, timeZoneId), driverId || working ? trucker.id : null);
  // Users who may not read absences see the shift without them.
  const during = (absent.value ?? []).filter(
    (entry) => (!entry.startAt || entry.startAt < endAt) && (!entry.endAt || entry.endAt > startAt),
  );
  const { driver: namedDriver, truckerId } = shift.lineupJobScheduleShift ?? {};
  // The dispatch would also send out a driver who has left the trucker since.
  const isNamedAhead = !shift.isAccepted && !!namedDriver;
  const drivers = driverOptions.forTrucker(isNamedAhead ? truckerId : null);
  // The server sends some users no drivers, so an empty list means nothing.
  const hasLeft = !!drivers.value?.length && drivers.value.every(({ id }) => id !== namedDriver?.id);
  const driver = isNamedAhead ? namedDriver : working?.sellerOperationsContact;

  const texts = [
    ...unableOf({
      Trucker: trucker,
      Driver: hasLeft ? { isActive: false } : driver,
      Trailer: working?.trailer,
      Tractor: working?.tractor,
    }),
    ...[
      { name: 'Driver', away: absencesOf('user', driverId, during) },
      { name: 'Trailer', away: absencesOf('trailer', working?.trailerId, during) },
      { name: 'Tractor', away: absencesOf('tractor', working?.tractorId, during) },
    ].flatMap(({ name, away: [absence] }) =>
      absence ? [joinPresent([`${name} away`, absence.description], ': ')] : [],
    ),
  ];

  return (
    <>
      {texts.map((text) => (
        <Badge key={text} tone="red">
          {text}
        </Badge>
      ))}
      <ListRefresher list={absent} />
      {isNamedAhead && <ListRefresher list={drivers} />}
    </>
  );
});

/** A lineup stays open for hours, and drivers call in sick meanwhile. */
function ListRefresher<Name extends RecordName>({ list }: { list: RecordList<Name> }) {
  useRefreshWhileShown(list, { every: REFRESH_MS });
  return null;
}
