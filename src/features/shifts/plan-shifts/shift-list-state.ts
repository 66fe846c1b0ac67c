import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { asShown, type Seen } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { movedTimes } from '@features/plans/schedule-change/shift-move';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { zoneOf } from '@records/zones/zone-of';
import { Confirm } from '@ui/overlays/confirm';
import { RowSelection } from '@ui/selection/row-selection';
import { assignmentsOf } from '../rows/assignment-of';
import { liveShiftsOf, PlanShifts, withHolders } from './plan-shifts';

type Shift = RecordOf<'job-schedule-shift'>;

export type ShiftDialog =
  | { kind: 'add'; shift?: Shift }
  | { kind: 'edit' | 'reschedule' | 'split'; shift: Shift };

export class ShiftListState extends ViewState<{ plan: RecordOf<'job-production-plan'> }> {
  @tracked accessor dialog: ShiftDialog | null = null;
  @tracked accessor moveMinutes: number | null = null;

  readonly selection = new RowSelection<Shift>();

  private readonly planShifts = this.use(PlanShifts);

  readonly load = computedTask(
    this,
    () => this.props.plan,
    function* (plan): Flow<readonly Shift[]> {
      return yield* this.planShifts.fetchJobScheduleShiftsTask.perform(plan);
    },
  );

  get jobScheduleShifts(): Shift[] {
    return this.load.isLoaded ? liveShiftsOf(this.props.plan) : [];
  }

  get selected(): Seen<Shift>[] {
    return this.selection.among(this.jobScheduleShifts);
  }

  /** Returns the start that a shift would have after the move that the user is typing. */
  movedStartOf(shift: Shift): Maybe<Date> {
    if (!this.moveMinutes || !shift.startAt || !this.selection.has(shift) || shift.isSaving) return undefined;

    return movedTimes(shift, this.moveMinutes).startAt;
  }

  readonly refresh = (): void => this.planShifts.refreshTask.start(this.props.plan);

  /**
   * Asks before cancelling. If the user presses the button again, only the new question counts. Cancellations that were
   * confirmed still go on.
   */
  readonly cancelTask = task(
    this,
    { policy: 'restartable' },
    function* (shifts: readonly Seen<Shift>[]): Flow {
      const subject = shifts.length === 1 ? 'shift' : countOf(shifts.length, 'shift');
      const shown = withHolders(shifts);
      const warning = yield* warningOfUnpaidWork(this, shown.keys());
      const time = this.use(DateTimeFormatter).format(shifts[0]?.startAt, 'LT', {
        timeZone: zoneOf(this.props.plan),
      });
      const isConfirmed = yield* this.use(Confirm).ask({
        title: `Cancel ${shifts.length === 1 ? `the ${time} shift` : subject}?`,
        message: joinPresent(
          [
            assignmentsOf(shifts),
            'Offers to truckers are withdrawn. A shift that was never offered is deleted.',
            warning,
          ],
          ' ',
        ),
        confirmLabel: `Cancel ${subject}`,
        cancelLabel: 'Keep',
        isDestructive: true,
      });

      if (!isConfirmed) return;

      const { plan } = this.props;
      yield* toTheEnd(this, () => this.planShifts.cancelTask.perform(plan, shown));
    },
  );

  /** Moves the selected shifts, and unticks each one that has moved. So another try after a refusal moves no shift twice. */
  readonly moveTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { moveMinutes, selected } = this;
    if (!moveMinutes) return;

    // Goes on if the user leaves the plan.
    yield* toTheEnd(this.planShifts, () => this.moveEach(selected, moveMinutes));

    this.moveMinutes = null;
    this.refresh();
  });

  private *moveEach(shifts: readonly Seen<Shift>[], minutes: number): Flow {
    // Leaves out shifts that have moved since the user saw them, because two moves would add up.
    const starts = asShown(shifts, ({ startAt }) => startAt?.getTime());
    const open = yield* this.planShifts.recheck(
      this.props.plan,
      starts,
      ({ startAt }, before) => startAt?.getTime() !== before && 'at another time',
    );

    this.selection.untick(shifts.filter((shift) => !open.some((each) => each === shift)));
    for (const shift of open) {
      if (shift.startAt?.getTime() === starts.get(shift.id)) yield* this.planShifts.move(shift, minutes);
      this.selection.untick([shift]);
    }
  }
}
