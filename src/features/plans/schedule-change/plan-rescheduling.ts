import { isRefusal } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { allSettled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { takeMachineMovesAlong } from '@features/plans/machine-moves/take-machine-moves-along';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { loadShiftsOfPlan } from '@features/plans/summary/shifts-of-plan';
import { dayOf } from '@lib/dates/day';
import { timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { ScheduleChangeEntry } from '@records/plans/changes/job-production-plan-schedule-change';
import { saveScheduleChange } from './save-schedule-change';
import type { ChangeStep, SkipChoices } from './schedule-change-rules';
import { ShiftMove } from './shift-move';

type ScheduleChange = RecordOf<'job-production-plan-schedule-change'>;

interface Rehearsal {
  entries: readonly ScheduleChangeEntry[];
  changes: readonly ScheduleChange[];
}

const INCLUDE = { 'job-production-plan': ['labor-requirements', 'equipment-requirements'] };

/** What is asked of the server to move one plan. A refusal is thrown. */
export class PlanRescheduling {
  #shiftMove: ShiftMove | undefined;

  constructor(private readonly plan: RecordOf<'job-production-plan'>) {}

  /** Of two steps, each contributes only the changes that it causes itself. */
  *dryRun(steps: readonly ChangeStep[], skips: SkipChoices): Flow<Rehearsal> {
    const entries: ScheduleChangeEntry[] = [];
    const changes: ScheduleChange[] = [];

    for (const [index, step] of steps.entries()) {
      const change = yield* this.tryStep(step, steps[index - 1], skips);
      entries.push(
        ...(steps.length > 1 && change.timeKind === step.timeKind
          ? change.scheduleChanges.filter(({ via }) => via === step.timeKind)
          : unlisted(change.scheduleChanges, entries)),
      );
      changes.push(change);
    }
    return { entries, changes };
  }

  /**
   * A step after another is tried while the plan still stands where it was, so it may be refused only there, or only later: at
   * 7:00 and 8:00, the second start cannot go to 6:30 before the first has gone to 5:00, nor to 8:30 once the first has gone to
   * 9:00. So the two starts are first moved apart by as much as they will be, and then also tried together.
   */
  private *tryStep(
    step: ChangeStep,
    former: ChangeStep | undefined,
    skips: SkipChoices,
  ): Flow<ScheduleChange> {
    const attempt = (values: ChangeStep) =>
      this.saveScheduleChange({ ...values, ...skips, skipPersistence: true });
    if (!former) return yield* attempt(step);

    yield* attempt({ ...step, offsetSeconds: step.offsetSeconds - former.offsetSeconds });
    try {
      return yield* attempt(step);
    } catch (failure) {
      if (!isRefusal(failure)) throw failure;
      return yield* attempt({ ...step, timeKind: 'both' });
    }
  }

  *saveScheduleChange(values: ChangeStep & SkipChoices & { skipPersistence: boolean }): Flow<ScheduleChange> {
    const { plan } = this;
    const change = yield* saveScheduleChange(plan, values, { include: [INCLUDE] });
    if (!values.skipPersistence && !values.skipUpdateCrewRequirements && values.timeKind !== 'material_site')
      yield* takeMachineMovesAlong(plan, values.offsetSeconds);

    return change;
  }

  /** For a plan that has no job-site start to be moved from. */
  *updateJobSiteStartAt(at: Date, timeZoneId: Zone): Flow {
    const day = dayOf(at, timeZoneId);

    yield* saveValues(this.plan, {
      explicitJobSiteStartOn: day,
      explicitJobSiteStartTime: timeOf(at, timeZoneId),
      ...(!this.plan.startTime && { startOn: day }),
    });
  }

  *loadShiftMove(): Flow<ShiftMove> {
    return (this.#shiftMove ??= new ShiftMove(yield* this.queryShifts()));
  }

  /** Reloads the plan and its copies. A change stands whether or not they can be had. */
  *refresh(): Flow {
    const { plan } = this;
    const summary = plan.use(JobProductionPlanSummaryService);

    this.#shiftMove = undefined;
    yield* allSettled<unknown>([
      plan.reload(),
      this.queryShifts(),
      summary.fetchJobProductionPlanSummaryTask.perform(plan.id),
      summary.fetchJobScheduleShiftsTask.perform(plan.id),
      summary.fetchJobProductionPlanReadOnlyCrewRequirementsTask.perform(plan.id),
    ]);
  }

  private queryShifts() {
    return loadShiftsOfPlan(this.plan.app, 'job-schedule-shift', this.plan.id);
  }
}

/** The entries less those for the same things, each once. */
function unlisted(entries: readonly ScheduleChangeEntry[], listed: readonly ScheduleChangeEntry[]) {
  const rest = [...listed];

  return entries.filter(({ class_name, attribute, before }) => {
    const index = rest.findIndex(
      (other) => other.class_name === class_name && other.attribute === attribute && other.before === before,
    );
    if (index >= 0) rest.splice(index, 1);
    return index < 0;
  });
}
