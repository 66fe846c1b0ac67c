import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import {
  ACCEPTED_SHIFT,
  ACCEPTED_SHIFT_QUERY,
  type AcceptedShift,
} from '@features/shifts/moved/records/accepted-shift';
import { addDays, type Day, dayOf } from '@lib/dates/day';
import { isCheckedIn } from '@lib/hauling/work-done';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import type { DayShift } from './records/active-driver-day';

/** How many days ahead to look for shifts that were moved away from a day. */
export const LONGEST_MOVE_DAYS = 30;

/** Tells a driver who has checked in what to do when the shift was moved or cancelled. */
export const CALL_ABOUT_WORK = 'Call dispatch about your load and your hours.';

/**
 * Loads the shifts that were accepted for that day and moved to a later one, because their driver may be on the way.
 * `shiftsOfDay` are the ones that still start on that day.
 */
export function* loadPutOffShifts(
  owner: Pick<Owner, 'use'>,
  { date, driverId }: { date: Day; driverId: string },
  shiftsOfDay: readonly DayShift[],
): Flow<AcceptedShift[]> {
  const upcoming = yield* owner.use(QueryAll).perform(ACCEPTED_SHIFT, {
    filter: {
      'seller-operations-contact': driverId,
      cancelled: false,
      'shift-starts-after': date,
      'shift-starts-before': addDays(date, LONGEST_MOVE_DAYS),
    },
    ...ACCEPTED_SHIFT_QUERY,
    include: `${ACCEPTED_SHIFT_QUERY.include},service-events`,
  });
  // Rain can move all days of a job. Then the shift of the day before now starts on this day, so the driver has work and needs
  // no notice.
  const notCancelled = shiftsOfDay.filter(({ cancelledAt }) => !cancelledAt);
  const jobs = compact(notCancelled.map(({ jobProductionPlan }) => jobProductionPlan?.jobName));

  return upcoming.filter(
    (shift) =>
      shift.startOn !== date &&
      formerStartOf(shift, date) &&
      !jobs.includes(shift.jobScheduleShift?.meta.job_production_plan_job_name ?? ''),
  );
}

/**
 * Returns the start that the shift had on this day. The trucker may never have accepted it, because rain can move a shift
 * twice.
 */
function formerStartOf(shift: AcceptedShift, date: Day): Date | undefined {
  return shift.formerStarts.findLast((at) => dayOf(at, zoneOf(shift)) === date);
}

/** Says when the shift was to start and when it starts now, for the driver's page of the former day. */
export function describeMove(shift: AcceptedShift, date: Day): string {
  const when = (at: Maybe<Date>) => shift.use(DateTimeFormatter).formatWhen(at, { timeZone: zoneOf(shift) });
  const job = shift.jobScheduleShift?.meta.job_production_plan_job_name ?? 'Your shift';

  return joinPresent(
    [
      `${job} was moved from ${when(formerStartOf(shift, date))} to ${when(shift.startAt)}.`,
      isCheckedIn(shift) && CALL_ABOUT_WORK,
    ],
    ' ',
  );
}
