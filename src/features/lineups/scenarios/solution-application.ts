import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { failuresOf } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { lineUp } from '@features/plans/lineups/line-up';
import { countOf } from '@lib/text/pluralize';
import type { LineupScenarioSolution } from '@records/lineup-scenarios/lineup-scenario-solution';
import type { ViewLineupShift } from '@records/lineup-view/shift';
import { rememberLineupShifts } from '@records/lineup-view/shown-assignments';
import { Confirm } from '@ui/overlays/confirm';

/** Assigns the lineup's shifts to the truckers that a solution proposes, and counts successes and failures. */
export class SolutionApplication extends ViewState<{ solution: LineupScenarioSolution }> {
  @tracked accessor totalCount = 0;
  @tracked accessor successCount = 0;
  @tracked accessor failedCount = 0;

  readonly saveLineupShiftsTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    const { assignments } = this.props.solution;
    const store = this.use(Store);
    const truckerIds = new Map(
      assignments.map((each) => [String(each.lineup_job_schedule_shift_id), String(each.trucker_id)]),
    );
    const shown = [...truckerIds.keys()].map((id) =>
      store.peek('lineup-view-only.lineup-job-schedule-shift', id),
    );
    const readUnchanged = rememberLineupShifts(this, shown, truckerIds);

    const isConfirmed = yield* this.use(Confirm).ask({
      title: `Apply this solution to ${countOf(assignments.length, 'shift')}?`,
      message: 'It replaces the truckers that those shifts have now. Shifts that have gone out keep theirs.',
      confirmLabel: 'Apply',
    });
    if (!isConfirmed) return;

    this.totalCount = assignments.length;
    this.successCount = 0;
    this.failedCount = 0;

    // Goes on if the user leaves the page, so that the lineup is not left half assigned.
    yield* toTheEnd(this, function* (): Flow {
      const shifts = yield* readUnchanged();
      const [failure] = yield* failuresOf(
        shifts.map((shift) => spawn(store, () => this.assign(shift, truckerIds.get(shift.id) ?? null))),
      );
      if (failure) throw failure;
    });
  });

  private *assign(linedUp: ViewLineupShift, truckerId: string | null): Flow {
    try {
      const shift = linedUp.jobScheduleShift;
      const plan = shift?.job?.jobProductionPlan;
      if (plan && linedUp.truckerId !== truckerId) {
        // If a shift had no trucker, it becomes ready once its plan is approved. Assigning a trucker by hand does the same.
        const readiness = linedUp.truckerId ? {} : { isReadyToDispatch: plan.isApproved };
        yield* lineUp(shift, plan, { truckerId, ...readiness }, { include: 'trucker' });
      }
      this.successCount += 1;
    } catch (failure) {
      this.failedCount += 1;
      throw failure;
    }
  }
}
