import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen, type Shown } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import type { Query } from '@data/server/query';
import { reopenCheckInOfShift } from '@features/plans/schedule-change/reopen-check-ins';
import { movedTimes } from '@features/plans/schedule-change/shift-move';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { sortByDate } from '@lib/dates/compare-dates';
import { zoneOf } from '@records/zones/zone-of';
import { cancelShift } from '../cancelling/shift-canceller';

type Plan = RecordOf<'job-production-plan'>;
type Shift = RecordOf<'job-schedule-shift'>;

const ROW_QUERY: Query = {
  include: [
    'material-purchase-order-releases',
    { 'lineup-job-schedule-shift': ['lineup-dispatch-shift', 'trucker', 'driver', 'trailer-classification'] },
    'job.job-production-plan',
    'offered-broker-tender-job-schedule-shifts',
    'customer',
    'accepted-driver',
    'accepted-trucker',
    { 'accepted-broker-tender-job-schedule-shift': ['trailer', 'tractor'] },
    'tender-job-schedule-shifts.broker-tender.seller',
    'start-site',
    'trailer-classification',
    'time-card',
    'file-attachments',
  ],
  meta: { job_schedule_shift: 'lineup_statuses,accepted_shift_assignment,time_card_status' },
};

/** The saved shifts that are not cancelled, earliest first. */
export function liveShiftsOf(plan: Plan): Shift[] {
  return sortByDate(
    plan.jobScheduleShifts.filter((shift) => !shift.isNew && !shift.cancelledAt),
    'startAt',
  );
}

type Holder = Pick<Shift, 'acceptedTruckerId' | 'timeCardId'>;

/** Notes the trucker and the time card of each shift, to be compared later. */
export function withHolders(shifts: readonly Seen<Shift>[]): Shown<Holder> {
  return asShown(shifts, ({ acceptedTruckerId, timeCardId }) => ({ acceptedTruckerId, timeCardId }));
}

/** Returns "accepted" or "worked" if that has happened since the user saw the shift. */
export function whatHappenedTo({ timeCardId, acceptedTruckerId }: Shift, shown: Holder): string | false {
  if (timeCardId && timeCardId !== shown.timeCardId) return 'worked';
  return !!acceptedTruckerId && acceptedTruckerId !== shown.acceptedTruckerId && 'accepted';
}

/** Loads and changes the planned shifts of a plan. A change goes on if the user leaves the page. */
export class PlanShifts extends Service {
  fetchJobScheduleShiftsTask = task(this, function* (plan: Plan): Flow<readonly Shift[]> {
    yield* plan.reload({ include: 'job-schedule-shifts' });

    return yield* this.use(QueryAll).byIds('job-schedule-shift', plan.idsOf('jobScheduleShifts'), ROW_QUERY);
  });

  /** Reloads the plan, its shifts and their light copies. Call this after any change. */
  refreshTask = task(this, function* (plan: Plan): Flow {
    const summary = this.use(JobProductionPlanSummaryService);

    yield* all([
      this.fetchJobScheduleShiftsTask.perform(plan),
      summary.fetchJobScheduleShiftsTask.perform(plan.id),
      summary.fetchJobProductionPlanSummaryTask.perform(plan.id),
    ]);
  });

  /**
   * Cancels the shifts one after another, except for those with a time card. The first refusal ends the run, and the later shifts stay.
   * Runs wait for each other: if two of them cancelled the same shift, the second would be refused. Returns how many shifts are cancelled.
   */
  cancelTask = task(this, { policy: 'enqueue' }, function* (plan: Plan, shown: Shown<Holder>): Flow<number> {
    const open = yield* this.recheck(plan, shown, (shift, before) =>
      shift.timeCardId ? 'on a time card' : whatHappenedTo(shift, before),
    );

    for (const shift of open) yield* cancelShift(shift);
    yield* this.refreshTask.perform(plan);
    return open.length;
  });

  /**
   * Loads the shifts again, and leaves out those that a colleague has cancelled or changed. `whyNot` says which changes count.
   */
  recheck<State>(
    plan: Plan,
    shown: Shown<State>,
    whyNot: (shift: Shift, before: State) => string | false,
  ): Flow<Shift[]> {
    return recheck(this, shown, {
      noun: 'shift',
      load: () => this.fetchJobScheduleShiftsTask.perform(plan),
      whyNot: (shift, before) => (shift.cancelledAt ? 'cancelled' : whyNot(shift, before)),
    });
  }

  private readonly reopenCheckInTask = task(this, reopenCheckInOfShift);

  /**
   * Moves a shift with its end and its flexible range. If the day changes, the driver has to check in again. That is saved
   * separately, so that the next shift need not wait.
   */
  *move(shift: Shift, minutes: number): Flow {
    const { id, startAt: from } = shift;
    yield* saveValues(shift, movedTimes(shift, minutes));
    this.reopenCheckInTask.start(this, id, { from, to: shift.startAt, zone: zoneOf(shift) });
  }
}
