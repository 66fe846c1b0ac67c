import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { isCheckedIn } from '@lib/hauling/work-done';
import { uniq } from '@lib/lists/uniq';

export const HOURS_ARE_LOST =
  'No time card can be entered for a cancelled shift. To end the day early, keep the shift and have the driver check out.';

const WORK = ['service-events', 'time-cards', 'seller-operations-contact']
  .map((path) => `tender-job-schedule-shifts.${path}`)
  .join(',');

/**
 * What to say before planned shifts are cancelled whose drivers are at work, or plans with such shifts, as part of the one
 * question. Nothing for those who may not look.
 */
export function* warningOfUnpaidWork(
  owner: Pick<Owner, 'use'>,
  ids: Iterable<string>,
  type: 'job-schedule-shift' | 'job-production-plan' = 'job-schedule-shift',
): Flow<string | undefined> {
  const load = owner.use(QueryAll).byIds(type, [...ids], { include: WORK });
  const holders = yield* orIfFailed(orIfRefused(load, []), undefined);
  if (!holders) return `Whether a driver has checked in could not be read. ${HOURS_ARE_LOST}`;

  const working = holders
    .flatMap(({ tenderJobScheduleShifts }) => tenderJobScheduleShifts)
    .filter((offer) => !offer.cancelledAt && isCheckedIn(offer) && offer.idsOf('timeCards').length === 0);
  if (working.length === 0) return undefined;

  const names = uniq(working.map(({ driver }) => driver?.name ?? 'a driver')).join(', ');
  return `Checked in: ${names}. ${HOURS_ARE_LOST}`;
}
