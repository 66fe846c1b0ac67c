import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { asShown, type Seen } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave, tryDelete } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { ShiftCanceller } from '@features/shifts/cancelling/shift-canceller';
import { assignmentsOf } from '@features/shifts/rows/assignment-of';
import { addHours } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import type { ViewLineup } from '@records/lineup-view/lineup';
import type { ViewPlan } from '@records/lineup-view/plan';
import { reloadLineupShifts } from '@records/lineup-view/queries';
import type { ViewLineupShift, ViewShift } from '@records/lineup-view/shift';
import { rememberShifts } from '@records/lineup-view/shown-assignments';
import { warningOfUnpaidWork } from '@records/shifts/unpaid-work';
import { zoneOf } from '@records/zones/zone-of';
import type { IconName } from '@ui/icons/icon-registry';
import { Confirm } from '@ui/overlays/confirm';
import { RowSelection } from '@ui/selection/row-selection';
import { NewOffers } from './assigning/new-offers';

/** How long before its start a shift's driver should be on the way. */
const DUE_HOURS = 2;

export type BulkAction = 'assign' | 'expectations' | 'cancel';
export type ShiftDialog = 'details' | 'edit' | 'driver' | 'move-driver' | 'trailer' | 'cancel';

type OpenDialog =
  | { kind: 'add' | 'move-drivers' | 'move-trucks' | 'dispatches' | 'legend' }
  | { kind: 'assign' | 'expectations'; shifts: readonly Seen<ViewShift>[] }
  | { kind: ShiftDialog; shift: ViewShift };

export interface PlanShiftsProps {
  /** Load the plan with its shifts and its lineup. */
  plan: ViewPlan;
  branchId: string;
  /** Loads the plan again, with its shifts and its balance. */
  refreshPlan: () => void;
  /** Loads another plan again, after a truck has moved there. */
  refreshOtherPlan?: (planId: string) => void;
  /** Called when the user starts or stops working with the shifts. A list can keep the plan in view meanwhile. */
  onUse?: (isInUse: boolean) => void;
}

/**
 * The state of a plan's shifts on a lineup: the open dialog and the ticked rows. The dialog is held here, because its row may leave the
 * list while it is open.
 */
export class PlanShiftsPanelState extends ViewState<PlanShiftsProps> {
  @tracked accessor dialog: OpenDialog | undefined;
  @tracked accessor selectedBulkAction: BulkAction | undefined;

  readonly selection = new RowSelection<ViewShift>();

  override setUp(): void {
    this.watch(
      () => !!(this.dialog ?? this.selectedBulkAction),
      (isInUse) => this.props.onUse?.(isInUse),
    );
    this.onDestroy(() => this.props.onUse?.(false));
  }

  /** Cached, so that the rows redraw only if the plan itself changes. */
  @cached get plan(): ViewPlan {
    return this.props.plan;
  }

  @cached get jobScheduleShifts(): ViewShift[] {
    return sortBy(this.plan.liveShifts, (shift) => shift.startAt?.getTime());
  }

  @cached get lineup(): ViewLineup | undefined {
    return this.plan.lineupJobProductionPlan?.lineup ?? undefined;
  }

  get selectedShiftsForBulkAction(): Seen<ViewShift>[] {
    return this.selection.among(this.jobScheduleShifts);
  }

  get selectOptions() {
    const selectedCount = this.selectedShiftsForBulkAction.length;
    const option = (icon: IconName, label: string, test: (shift: ViewShift) => boolean) => {
      const shifts = this.jobScheduleShifts.filter(test);
      const isSelected =
        selectedCount > 0 &&
        shifts.length === selectedCount &&
        shifts.every((shift) => this.selection.has(shift));

      return { icon, label, shifts, isSelected };
    };

    return [
      ...(this.selectedBulkAction === 'assign'
        ? [option('check-circle', 'All Unassigned Shifts', (shift) => shift.needsTrucker)]
        : [
            // These shifts can also be on no lineup: a plan that was put off has left its lineup, but its trucks are still
            // ordered.
            option(
              'paper-plane',
              'All Undispatched Shifts',
              (shift) => !shift.isDispatched && !shift.isAccepted,
            ),
            option('check-circle', 'Accepted Shifts', (shift) => shift.isAccepted),
          ]),
      option('user-slash', 'Without Driver', (shift) => !shift.hasDriver),
      option('circle', 'Unselect All', () => false),
    ];
  }

  /** When each driver's phone last sent a position, by driver id. Only drivers who are due or at work are looked up. */
  readonly driversSeenAt = computedTask(
    this,
    () =>
      compact(
        this.jobScheduleShifts.filter((shift) => this.isUnderWay(shift)).map((shift) => shift.driverId),
      ),
    function* (ids): Flow<Map<string, Maybe<Date>>> {
      const drivers = yield* this.use(QueryAll).byIds('lineup.driver-movement.user', ids);

      return new Map(drivers.map(({ id, lastDeviceLocationEventAt }) => [id, lastDeviceLocationEventAt]));
    },
  );

  isUnderWay({ isAccepted, startAt, endAt }: ViewShift): boolean {
    const now = this.use(Clock).now();

    return isAccepted && !!startAt && addHours(startAt, -DUE_HOURS) <= now && (!endAt || now < endAt);
  }

  setBulkAction(action: BulkAction | undefined): void {
    this.selectedBulkAction = action;
    this.selection.clear();
  }

  readonly closeDialog = (): void => {
    this.dialog = undefined;
  };

  /** Closes the dialog, clears the selection and loads the plan again. */
  readonly finish = (): void => {
    this.closeDialog();
    this.setBulkAction(undefined);
    this.props.refreshPlan();
  };

  readonly afterSaveTask = task(this, function* (lineupShifts: readonly { id: string }[]): Flow {
    this.finish();
    yield* reloadLineupShifts(this, compact(lineupShifts.map(({ id }) => id || undefined)));
  });

  readonly setReadyTask = task(this, function* (lineupShift: ViewLineupShift, isReady: boolean): Flow {
    yield* trySave(lineupShift, { isReadyToDispatch: isReady });
  });

  readonly offerAgainTask = task(this, function* (...shifts: ViewShift[]): Flow {
    yield* this.use(NewOffers).offerAgain(shifts);
    this.props.refreshPlan();
  });

  readonly deleteLineupShiftTask = task(this, { policy: 'drop' }, function* (shift: ViewShift): Flow {
    const { lineupJobScheduleShift: linedUp } = shift;
    if (!linedUp) return;

    const time = this.use(DateTimeFormatter).format(shift.startAt, 'LT', { timeZone: zoneOf(this.plan) });
    const isConfirmed = yield* this.use(Confirm).ask({
      title: `Take the ${time} shift off the lineup?`,
      message: `${assignmentsOf([shift])} It stays on the plan, without a trucker or a driver.`,
      confirmLabel: 'Take Off',
      isDestructive: true,
    });

    if (isConfirmed && (yield* tryDelete(linedUp))) this.props.refreshPlan();
  });

  readonly applyBulkActionTask = task(this, { policy: 'drop' }, function* (): Flow {
    const { selectedBulkAction: kind, selectedShiftsForBulkAction: shifts } = this;

    if (kind === 'cancel') yield* this.cancel(shifts);
    else if (kind) this.dialog = { kind, shifts };
  });

  /** The shifts that could not be cancelled stay selected. */
  private *cancel(shifts: readonly Seen<ViewShift>[]): Flow {
    const readUnchanged = rememberShifts(this, shifts);
    const warning = yield* warningOfUnpaidWork(this, asShown(shifts).keys());
    const isConfirmed = yield* this.use(Confirm).ask({
      title: `Cancel ${countOf(shifts.length, 'shift')}?`,
      message: joinPresent(
        [
          assignmentsOf(shifts),
          'Their tenders are cancelled too. A shift that was never tendered is deleted.',
          warning,
        ],
        ' ',
      ),
      confirmLabel: 'Cancel Shifts',
      cancelLabel: 'Keep Shifts',
      isDestructive: true,
    });
    if (!isConfirmed) return;

    // The work goes on when the user leaves, so that no shift is left half cancelled or forgotten.
    yield* toTheEnd(this.use(ShiftCanceller), function* (): Flow {
      for (const { id } of yield* readUnchanged()) {
        const shift = yield* this.use(Store).find('job-schedule-shift', id);
        yield* this.cancelJobScheduleShiftTask.perform(shift);
      }
    });

    if (this.selectedShiftsForBulkAction.length === 0) this.setBulkAction(undefined);
    this.props.refreshPlan();
  }
}
