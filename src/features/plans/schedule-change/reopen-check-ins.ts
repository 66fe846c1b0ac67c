import type { Flow } from '@core/tasks/run';
import { orIfFailed } from '@data/loading/or-if-refused';
import { tryDelete } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { addDays, type Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

type Plan = BaseModel & { readonly jobName: Maybe<string>; readonly jobNumber: Maybe<string> };

const WORK = ['service-events', 'time-cards', 'material-transactions', 'seller-operations-contact']
  .map((path) => `tender-job-schedule-shifts.${path}`)
  .join(',');

/**
 * For a plan that has gone to another day. Its shifts take their check-ins along, and nobody would miss those drivers there. So
 * whoever has not worked yet checks in again.
 */
export function* reopenCheckIns(plan: Plan, from: Maybe<Day>, to: Maybe<Day>): Flow {
  // Nobody has checked in for a day after tomorrow, whose work may begin before this night is over.
  if (!from || from === to || from > addDays(plan.use(NavHierarchy).today, 1)) return;

  const query = { include: `job,${WORK}` };
  const shifts = yield* orIfFailed(loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id, query), []);
  const waiting = shifts
    .flatMap(({ tenderJobScheduleShifts }) => tenderJobScheduleShifts)
    .filter(
      (offer) =>
        !offer.cancelledAt &&
        !offer.workStartAtServiceEvent &&
        offer.idsOf('timeCards').length + offer.idsOf('materialTransactions').length === 0,
    );
  const checkIns = waiting.flatMap(({ readyToWorkServiceEvent }) => readyToWorkServiceEvent ?? []);
  if (checkIns.length === 0) return;

  const names = uniq(
    waiting.flatMap(({ driver, readyToWorkServiceEvent }) =>
      readyToWorkServiceEvent ? (driver?.name ?? 'A driver') : [],
    ),
  ).join(', ');
  const job = formatJobLabel(plan);
  const isReopened = yield* tryDelete(checkIns, {
    failureMessage: `The check-ins for ${job} still count on the new day: ${names}. Call them.`,
  });
  if (isReopened)
    plan
      .use(FlashMessages)
      .warning(
        `Had checked in for ${job} already: ${names}. They check in again on ${formatDay(to, 'dddd, MMM D')}.`,
        { sticky: true },
      );
}
