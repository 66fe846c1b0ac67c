import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { isCheckedIn } from '@lib/hauling/work-done';
import { uniq } from '@lib/lists/uniq';
import { Confirm } from '@ui/overlays/confirm';

export const HOURS_ARE_LOST =
  'No time card can be entered for a cancelled shift. To end the day early, keep the shift and have the driver check out.';

const WORK = ['service-events', 'time-cards', 'seller-operations-contact']
  .map((path) => `tender-job-schedule-shifts.${path}`)
  .join(',');

/**
 * Asks once more before planned shifts are cancelled whose drivers are at work. Returns whether to go on. Who may not
 * look can still cancel.
 */
export function* confirmUnpaidWork(owner: Pick<Owner, 'use'>, shiftIds: Iterable<string>): Flow<boolean> {
  const load = owner.use(QueryAll).byIds('job-schedule-shift', [...shiftIds], { include: WORK });
  const shifts = yield* orIfRefused(load, []);
  const working = shifts
    .flatMap(({ tenderJobScheduleShifts }) => tenderJobScheduleShifts)
    .filter((offer) => !offer.cancelledAt && isCheckedIn(offer) && offer.idsOf('timeCards').length === 0);
  if (working.length === 0) return true;

  return yield* owner.use(Confirm).ask({
    title: 'Cancel while drivers are at work?',
    message: `Checked in: ${uniq(working.map(({ driver }) => driver?.name ?? 'a driver')).join(', ')}. ${HOURS_ARE_LOST}`,
    confirmLabel: 'Cancel Anyway',
    cancelLabel: 'Keep',
    isDestructive: true,
  });
}
