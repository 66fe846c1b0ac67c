import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { countedLoads } from '@lib/hauling/tickets';
import { isCheckedIn } from '@lib/hauling/work-done';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';

export const HOURS_ARE_LOST =
  'No time card can be entered for a cancelled shift. To end the day early, keep the shift and have the driver check out.';

/** The includes that `driversAtWork` needs for a planned shift or a plan. */
export const WORK = {
  'tender-job-schedule-shifts': ['service-events', 'time-cards', 'seller-operations-contact'],
};

/** A longer list of names is not read, for example if all plans of a rainy day are cancelled. */
const MOST_NAMES = 10;

/**
 * Names the drivers who have checked in and have no time card yet: "Ann Lee, Bob Ray". If they are many, it returns "27 drivers". If the
 * tickets are loaded, a driver who has hauled counts, too, because some never check in.
 */
export function driversAtWork(
  holders: readonly Pick<RecordOf<'job-schedule-shift'>, 'tenderJobScheduleShifts'>[],
): string {
  const working = holders
    .flatMap(({ tenderJobScheduleShifts }) => tenderJobScheduleShifts)
    .filter((offer) => !offer.cancelledAt && offer.idsOf('timeCards').length === 0)
    .filter((offer) => isCheckedIn(offer) || countedLoads(offer.peek('materialTransactions')).length > 0);

  const names = uniq(working.map(({ driver }) => driver?.name ?? 'a driver'));

  return names.length > MOST_NAMES ? countOf(names.length, 'driver') : names.join(', ');
}

/**
 * Returns a warning if drivers are at work on shifts that the user wants to cancel. Returns undefined if the user may not read
 * the shifts.
 */
export function* warningOfUnpaidWork(
  owner: Pick<Owner, 'use'>,
  shiftIds: Iterable<string>,
): Flow<string | undefined> {
  const include = [WORK, 'tender-job-schedule-shifts.material-transactions'];
  const load = owner.use(QueryAll).byIds('job-schedule-shift', [...shiftIds], { include });
  const shifts = yield* orIfFailed(orIfRefused(load, []), undefined);
  if (!shifts) return `Whether a driver has checked in could not be read. ${HOURS_ARE_LOST}`;

  const names = driversAtWork(shifts);
  return names && `At work: ${names}. ${HOURS_ARE_LOST}`;
}
