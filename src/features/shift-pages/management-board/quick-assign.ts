import type { WritableValues } from '@core/reactive/assign';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { loadRecentDrivers } from '@features/shifts/assigning/recent-drivers';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { PostAssignmentDriverActionsPoller } from '@records/shift-changes/post-assignment-driver-actions-poller';
import type { Board } from './board';
import type { Candidate } from './records/shift-candidates';

const DOUBLE_CLICK_MS = 500;

/** Walks through the shown shifts that have no driver, not even a draft. */
export class QuickAssign extends BoardPart<Board> {
  @tracked accessor rowsToAssign: readonly Candidate[] = [];
  @tracked accessor selectedRowIndex = 0;

  get selectedRow(): Candidate | undefined {
    return this.rowsToAssign[this.selectedRowIndex];
  }

  readonly start = (): void => {
    const shown = this.board.shifts.groups.flatMap(({ shifts }) => shifts);
    this.rowsToAssign = shown.filter((shift) => !shift.isDriverDraftOrFullAssigned);
    this.selectedRowIndex = 0;

    if (!this.selectedRow) this.use(FlashMessages).warning('No unassigned shifts left to quick assign');
    this.fetchRefusalsTask.start();
  };

  /**
   * Assigns the shift and shows the next one. For a moment it ignores clicks, because a double click would also assign the next
   * shift.
   */
  readonly assign = (values: WritableValues<Candidate>): void => {
    if (!this.selectedRow || this.justAssignedTask.isRunning) return;

    this.board.assignments.saveTask.start(this.selectedRow, values);
    this.justAssignedTask.start();
    this.incrementRow();
  };

  /** Goes to the next shift, and skips those that a colleague has assigned meanwhile. */
  readonly incrementRow = (): void => {
    do this.selectedRowIndex++;
    while (this.selectedRow?.isDriverDraftOrFullAssigned);
  };

  readonly end = (): void => {
    this.rowsToAssign = [];
  };

  hasDrivenOnJob(driverId: string, shift: Candidate): boolean {
    return !!this.recentDrivers.value?.get(shift.jobProductionPlan?.id ?? '')?.includes(driverId);
  }

  /** A card loads the refusals of its shift, but only once it is drawn. So this loads those of shifts further down, or folded. */
  private readonly fetchRefusalsTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (): Flow {
      const poller = this.use(PostAssignmentDriverActionsPoller);
      poller.addTenderJobScheduleShiftIdToFetchRefusal(this.rowsToAssign.map(({ id }) => id));
      yield* poller.fetchRefusalsTask.perform();
    },
  );

  private readonly justAssignedTask = task(this, function* (): Flow {
    yield* sleep(DOUBLE_CLICK_MS);
  });

  /**
   * The drivers who know each plan's job, by plan id. One request loads them for all plans of the day. If it left out plans without
   * open shifts, it would go out again for almost every driver that the user assigns.
   */
  private readonly recentDrivers = computedTask(
    this,
    () =>
      uniq(compact(this.board.shifts.all.map(({ jobProductionPlan }) => jobProductionPlan?.id))).toSorted(),
    (planIds) => loadRecentDrivers(this, planIds),
  );
}
