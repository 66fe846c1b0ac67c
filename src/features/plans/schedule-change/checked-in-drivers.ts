import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import type { Day } from '@lib/dates/day';
import { isCheckedIn } from '@lib/hauling/work-done';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const WORK = ['service-events', 'time-cards', 'seller-operations-contact']
  .map((path) => `tender-job-schedule-shifts.${path}`)
  .join(',');

/** For a plan that has gone to another day: its shifts have taken their check-ins along, and left the hours of this day behind. */
export function* tellOfCheckIns(plan: RecordOf<'job-production-plan'>, formerDay: Maybe<Day>): Flow {
  // Nobody has checked in for a day to come.
  if (!formerDay || formerDay === plan.startOn || formerDay > plan.use(NavHierarchy).today) return;

  const query = { include: `job,${WORK}` };
  const shifts = yield* orIfFailed(loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id, query), []);
  const there = shifts
    .flatMap(({ tenderJobScheduleShifts }) => tenderJobScheduleShifts)
    .filter((offer) => !offer.cancelledAt && isCheckedIn(offer) && offer.idsOf('timeCards').length === 0);
  if (there.length === 0) return;

  const names = uniq(there.map(({ driver }) => driver?.name ?? 'a driver')).join(', ');
  plan
    .use(FlashMessages)
    .warning(
      `Checked in for ${formatJobLabel(plan)} before it was moved: ${names}. Call them. On the new day they count as there already, and their hours of this day have no shift.`,
      { sticky: true },
    );
}
