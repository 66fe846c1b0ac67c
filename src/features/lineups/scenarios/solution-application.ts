import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { failuresOf } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { saveValues } from '@data/persistence/save-values';
import { toTheEnd } from '@data/persistence/to-the-end';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import type { Assignment, LineupScenarioSolution } from '@records/lineup-scenarios/lineup-scenario-solution';
import { Confirm } from '@ui/overlays/confirm';

/** Gives the lineup's shifts the truckers that a solution proposes, and counts how that goes. */
export class SolutionApplication extends ViewState<{ solution: LineupScenarioSolution }> {
  @tracked accessor totalCount = 0;
  @tracked accessor successCount = 0;
  @tracked accessor failedCount = 0;

  readonly saveLineupShiftsTask = task(this, { policy: 'drop', captureErrors: true }, function* (): Flow {
    const { assignments } = this.props.solution;
    const isConfirmed = yield* this.use(Confirm).ask({
      title: `Apply this solution to ${countOf(assignments.length, 'shift')}?`,
      message: 'It replaces the truckers that those shifts have now.',
      confirmLabel: 'Apply',
    });
    if (!isConfirmed) return;

    this.totalCount = assignments.length;
    this.successCount = 0;
    this.failedCount = 0;

    // They go on when the user turns to another page, so that the lineup is not left half assigned.
    const runs = assignments.map((assignment) => toTheEnd(this, () => this.assign(assignment)));
    const [failure] = yield* failuresOf(runs);
    if (failure) throw failure;
  });

  private *assign(assignment: Assignment): Flow {
    const id = String(assignment.lineup_job_schedule_shift_id);
    const truckerId = String(assignment.trucker_id);
    const store = this.use(Store);
    const type = 'lineup-view-only.lineup-job-schedule-shift';

    try {
      const shift = store.peek(type, id) ?? (yield* store.find(type, id));
      if (shift.truckerId !== truckerId) {
        // As by hand: a shift could not be ready without a trucker, and now it is.
        const readiness = shift.truckerId ? {} : { isReadyToDispatch: true };
        yield* saveValues(shift, { ...shift.valuesFor(truckerId), ...readiness }, { include: 'trucker' });
      }
      this.successCount += 1;
    } catch (failure) {
      this.failedCount += 1;
      throw failure;
    }
  }
}
