import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { failuresOf } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { addDays, type Day, dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { formatJobLabel } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { expectedStartAt, type PlanStart } from '@records/plans/plan-start';
import { earliestCheckInAt } from '@records/shifts/check-in-window';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

type Plan = BaseModel & { readonly jobName: Maybe<string>; readonly jobNumber: Maybe<string> };
type Services = Pick<Owner, 'use'>;

export interface FormerStart {
  startOn: Maybe<Day>;
  startAt: Maybe<Date>;
}

interface Move {
  job: string;
  former: FormerStart;
}

const WORK = [
  'service-events',
  'time-cards',
  'time-card-pre-approval',
  'material-transactions',
  'seller-operations-contact',
]
  .map((path) => `tender-job-schedule-shifts.${path}`)
  .join(',');

const CHECKED_IN = 'Call these drivers, who had checked in already:';
const STILL_COUNT = 'Call these drivers, whose check-ins and hours so far still count on the new day:';

/** Returns the plan's present start. Call this before you move a plan, and pass the result to `followMove` after it. */
export function startBeforeMove(plan: PlanStart): FormerStart {
  return { startOn: plan.startOn, startAt: expectedStartAt(plan) };
}

/**
 * Call after a plan has moved to another day. Its shifts keep their check-ins, so dispatch would not notice a driver who is
 * missing on the new day. This deletes the check-ins of drivers who have not worked yet, and tells the user whom to call.
 */
export function* reopenCheckIns(plan: Plan, former: FormerStart, to: Maybe<Day>): Flow {
  if (!mayHaveCheckedIn(plan, former, to)) return;

  const query = { include: `job,${WORK}` };
  const load = loadShiftsOfPlan(plan.app, 'job-schedule-shift', plan.id, query);
  const shifts = yield* orIfFailed(load, undefined);
  yield* reopen(plan, shifts, { job: formatJobLabel(plan), former });
}

/** Does for one shift what `reopenCheckIns` does for a plan. */
export function* reopenCheckInOfShift(
  owner: Services,
  shiftId: Maybe<string>,
  { from, to, zone }: { from: Maybe<Date>; to: Maybe<Date>; zone: Zone },
): Flow {
  const former = { startOn: from && dayOf(from, zone), startAt: from };
  const day = to && dayOf(to, zone);
  if (!shiftId || !day || !mayHaveCheckedIn(owner, former, day)) return;

  const query = { include: `job.job-production-plan,${WORK}`, reload: true };
  const shift = yield* orIfFailed(owner.use(Store).find('job-schedule-shift', shiftId, query), undefined);

  const job = formatJobLabel(shift?.jobProductionPlan) || 'A shift';
  yield* reopen(owner, shift && [shift], { job, former });
}

/**
 * Returns false if nobody can have checked in, which saves the request. Drivers check in on the day, or the evening before a
 * night job. It also returns false for a move to a past day, on which nobody is expected.
 */
function mayHaveCheckedIn(owner: Services, { startOn }: FormerStart, to: Maybe<Day>): boolean {
  const { today } = owner.use(NavHierarchy);
  return !!startOn && startOn !== to && startOn <= addDays(today, 1) && !(to && to < today);
}

function* reopen(
  owner: Services,
  shifts: Maybe<readonly RecordOf<'job-schedule-shift'>[]>,
  { job, former }: Move,
): Flow {
  if (!shifts) {
    const heading = 'Who had checked in could not be read. They still count as arrived on the new day:';
    owner.use(FlashMessages).warnOfEach(heading, job);
    return;
  }

  const hasBegun = !!former.startAt && former.startAt <= owner.use(Clock).now();
  const arrived = shifts
    .flatMap(({ tenderJobScheduleShifts }) => tenderJobScheduleShifts)
    .filter(({ cancelledAt }) => !cancelledAt)
    .flatMap((offer) => {
      const { startAt, driver, readyToWorkServiceEvent: checkIn } = offer;
      // The check-in is early enough for the new start, too. For example, a night job was put off from 11 PM to 1 AM.
      const isInTime = startAt && checkIn?.occurredAt && checkIn.occurredAt >= earliestCheckInAt(startAt);
      // Drivers who are paid by the hour have no tickets. If the work had begun, their check-in is the only proof of it.
      const mayHaveWorked =
        hasBegun ||
        !!offer.workStartAtServiceEvent ||
        !!offer.timeCardPreApprovalId ||
        offer.idsOf('timeCards').length + offer.idsOf('materialTransactions').length > 0;

      return checkIn && !isInTime ? { checkIn, name: driver?.name ?? 'A driver', mayHaveWorked } : [];
    });
  const lineOf = (drivers: typeof arrived) => `${job}: ${uniq(drivers.map(({ name }) => name)).join(', ')}`;

  const working = arrived.filter(({ mayHaveWorked }) => mayHaveWorked);
  if (working.length > 0) owner.use(FlashMessages).warnOfEach(STILL_COUNT, lineOf(working));

  const waiting = arrived.filter(({ mayHaveWorked }) => !mayHaveWorked);
  if (waiting.length === 0) return;

  const failures = yield* failuresOf(waiting.map(({ checkIn }) => checkIn.destroyRecord()));
  owner.use(FlashMessages).warnOfEach(failures.length > 0 ? STILL_COUNT : CHECKED_IN, lineOf(waiting));
}
