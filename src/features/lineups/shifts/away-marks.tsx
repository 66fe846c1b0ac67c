import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { recordLists } from '@data/loading/record-list';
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
    };
  });

  on(day: Day, truckerId: string) {
    return this.lists(`${truckerId}/${day}`);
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

  // Users who may not read absences see the shift without them.
  const entries =
    driverId || working ? (absences.on(dayOf(startAt, timeZoneId), trucker.id).value ?? []) : [];
  const during = entries.filter(
    (entry) => (!entry.startAt || entry.startAt < endAt) && (!entry.endAt || entry.endAt > startAt),
  );
  const { driver: namedDriver, truckerId } = shift.lineupJobScheduleShift ?? {};
  // The dispatch would also send out a driver who has left the trucker since.
  const isNamedAhead = !shift.isAccepted && !!namedDriver;
  const drivers = isNamedAhead ? driverOptions.forTrucker(truckerId).value : undefined;
  // The server sends some users no drivers, so an empty list means nothing.
  const hasLeft = !!drivers?.length && drivers.every(({ id }) => id !== namedDriver?.id);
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

  return texts.map((text) => (
    <Badge key={text} tone="red">
      {text}
    </Badge>
  ));
});
