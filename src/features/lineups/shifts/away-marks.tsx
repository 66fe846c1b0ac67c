import { Service } from '@core/services/service';
import { useService } from '@core/services/use-service';
import { all } from '@core/tasks/waits';
import { recordLists } from '@data/loading/record-list';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { missingFrom } from '@features/shifts/assigning/engagements';
import { addDays, dayOf, endOfDay, startOfDay } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import type { ViewShift } from '@records/lineup-view/shift';
import { DriverOptions } from '@records/option-lists/driver-options';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Badge } from '@ui/badges/badge';
import { observer } from 'mobx-react-lite';

/** A little longer than the lists count as fresh. Otherwise, each second refresh would load nothing. */
const REFRESH_MS = 6 * 60_000;

/** Finds the lists from which a shift's marks are made. All rows of a lineup share the lists of a trucker. */
class AwayLists extends Service {
  /** The absences of a trucker's drivers and vehicles, for a day and the night after it. */
  private readonly absencesOn = recordLists(this, 'resource-unavailability', (scope) => {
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

  /** Returns undefined for a shift that has no trucker or is over. It gets no marks. */
  forShift(shift: ViewShift, timeZoneId: Zone) {
    const { startAt, driverId, trucker, lineupJobScheduleShift: linedUp } = shift;
    const endAt = shift.endAt ?? (startAt && addHours(startAt, USUAL_SHIFT_HOURS));
    if (!startAt || !endAt || !trucker || endAt < this.use(Clock).now()) return undefined;

    const isAssigned = !!driverId || !!shift.acceptedBrokerTenderJobScheduleShift;
    const driverNamedAhead = shift.isAccepted ? null : linedUp?.driver;

    return {
      startAt,
      endAt,
      trucker,
      driverNamedAhead,
      absences: this.absencesOn(isAssigned ? `${trucker.id}/${dayOf(startAt, timeZoneId)}` : null),
      drivers: this.use(DriverOptions).forTrucker(driverNamedAhead ? linedUp?.truckerId : null),
    };
  }
}

/** Refreshes the marks of a plan's shifts. A lineup stays open for hours, and drivers call in sick meanwhile. */
export function useFreshAwayMarks(shifts: readonly ViewShift[], timeZoneId: Zone): void {
  const awayLists = useService(AwayLists);
  const lists = () => {
    const found = compact(shifts.map((shift) => awayLists.forShift(shift, timeZoneId)));
    return [...new Set(found.flatMap(({ absences, drivers }) => [absences, drivers]))];
  };

  useRefreshWhileShown(
    {
      retry: () => lists().forEach((list) => list.retry()),
      wait: () => all(lists().map((list) => list.load())),
      hasStandingFailure: false,
    },
    { every: REFRESH_MS },
  );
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
  const lists = useService(AwayLists).forShift(shift, timeZoneId);
  if (!lists) return null;

  const { startAt, endAt, trucker, driverNamedAhead, absences, drivers } = lists;
  const { acceptedBrokerTenderJobScheduleShift: working } = shift;
  // The dispatch would also send out a driver who has left the trucker since. The server sends some users no drivers, so an empty
  // list means nothing.
  const hasLeft = !!drivers.value?.length && drivers.value.every(({ id }) => id !== driverNamedAhead?.id);
  const resources = {
    Trucker: trucker,
    Driver: driverNamedAhead ?? working?.sellerOperationsContact,
    Trailer: working?.trailer,
    Tractor: working?.tractor,
  };
  // Users who may not read absences see the shift without them.
  const texts = missingFrom({ startAt, endAt }, timeZoneId, resources, absences.value);
  if (hasLeft) texts.unshift('Driver no longer active');

  return texts.map((text) => (
    <Badge key={text} tone="red">
      {text}
    </Badge>
  ));
});
