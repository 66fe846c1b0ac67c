import type { Verdict } from '@core/validation/rule';
import { formatInZone } from '@lib/dates/format-in-zone';
import { hoursBetween } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { zoneOf, type Placed } from '@records/zones/zone-of';

/** If two shifts start further apart than this, they belong to different driver days. */
const MOST_HOURS_BETWEEN_SHIFTS = 8;

type Shift = Placed & {
  id: string;
  isBrokerShift: boolean;
  startAt?: Maybe<Date>;
  cancelledAt?: Maybe<Date>;
  sellerOperationsContact?: Maybe<{ id: string; name: Maybe<string> }>;
};

interface DriverDay {
  driverId: Maybe<string>;
  orderedShiftIds: readonly (number | string)[];
  earliestStartAt: Maybe<Date>;
  latestStartAt: Maybe<Date>;
}

/** Returns true if a shift may join a driver day, or else why not. Load the shift's driver first. */
export function checkAttachableShift(shift: Maybe<Shift>, day: DriverDay): Verdict {
  if (!shift?.isBrokerShift) return true;

  const { startAt, sellerOperationsContact: driver } = shift;
  if (shift.cancelledAt) return 'Shift is cancelled';
  if (day.orderedShiftIds.map(String).includes(shift.id)) return 'Shift already in set';
  if (driver && driver.id !== day.driverId) return `This shift has a different driver: ${driver.name ?? ''}`;

  const start = formatInZone(startAt, 'YYYY-MM-DD HH:mm', zoneOf(shift));
  if (isTooFarApart(startAt, day.earliestStartAt))
    return `The shift starts too early for this driver day: ${start}`;
  if (isTooFarApart(day.latestStartAt, startAt))
    return `The shift starts too late for this driver day: ${start}`;

  return true;
}

function isTooFarApart(earlier: Maybe<Date>, later: Maybe<Date>): boolean {
  return !!earlier && !!later && hoursBetween(earlier, later) > MOST_HOURS_BETWEEN_SHIFTS;
}
