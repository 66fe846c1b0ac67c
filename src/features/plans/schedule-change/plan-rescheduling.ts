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

interface DryRunResult {
  entries: readonly ScheduleChangeEntry[];
  changes: readonly ScheduleChange[];
}

const INCLUDE = { 'job-production-plan': ['labor-requirements', 'equipment-requirements'] };

/** The requests that move one plan. They fail if the server refuses. */
export class PlanRescheduling {
  #shiftMove: ShiftMove | undefined;

  constructor(private readonly plan: RecordOf<'job-production-plan'>) {}

  /** Returns what the steps would change. Each step lists only what it causes itself. */
  *dryRun(steps: readonly ChangeStep[], skips: SkipChoices): Flow<DryRunResult> {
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
   * Tries a step. The server stores nothing yet, so a second step is tried from the plan's present times. Example: the starts are
   * 7:00 and 8:00, and are to be 5:00 and 6:30. The server refuses "job site at 6:30", because the plant would still start at
   * 7:00.
   * So the second step first tries the difference between the two steps. Then it tries the step itself and, if that is refused,
   * both starts together.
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

  /** Saves the first job-site start of a plan that had none. */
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

  /** Reloads the plan and its copies. If that fails, the change still counts. */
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

/** Returns the entries that are not in `listed` yet. If a thing is listed once, one entry for it is left out. */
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
