import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { asShown } from '@data/persistence/recheck';
import { poll } from '@data/polling/poll';
import { Requisitions } from '@features/shifts/requisitions/requisitions';
import { sortByDate } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UiStorage } from '@platform/storage/ui-storage';
import { FinancialRights } from '@session/rights/financial-rights';
import { RowSelection } from '@ui/selection/row-selection';
import { observable } from 'mobx';
import { type CardFilterValues, passesCardFilters } from '../card-filters';
import { ManagementLoader } from '../management-loader';
import type { ManagedPlan } from '../records/managed-plan';
import type { ManagedShift } from '../records/managed-shift';
import { type ShiftColumn, shiftColumns } from './shift-columns';

/** The server may need some minutes for forty cards. */
const FOLLOW = { every: 5000, mostPasses: 72, isGated: false };

const SETTINGS_KEY = 'timeCardManagementSettings';
const DEFAULT_SETTINGS = { Tons: true, Loads: true, Down: true };

const TRAVEL_BEFORE = 'Tp / travel before hr';
const TRAVEL_AFTER = 'Tp / travel after hr';

export interface PlanGroupProps {
  plan: ManagedPlan;
  cardFilters?: CardFilterValues;
}

/** Sorts labels by their text. Only the travel before the work comes before the travel after it. */
export function sortQuantityLabels(labels: readonly string[]): string[] {
  const keyOf = (label: string) =>
    label === TRAVEL_BEFORE ? `${TRAVEL_AFTER}\0` : label === TRAVEL_AFTER ? `${label}\0\0` : label;

  return uniq(labels).toSorted((a, b) => (keyOf(a) < keyOf(b) ? -1 : 1));
}

export class PlanGroupState extends ViewState<PlanGroupProps> {
  @tracked accessor closedDates: readonly Day[] = [];
  @tracked accessor isShowingDriverDayShifts = false;
  @tracked accessor isShowingActuals = false;
  @tracked accessor shiftsToAllocate: readonly ManagedShift[] = [];

  readonly selection = new RowSelection<ManagedShift>();

  private readonly openShifts = observable.set<ManagedShift>([], { deep: false });
  private readonly storage = this.use(UiStorage);

  get plan(): ManagedPlan {
    return this.props.plan;
  }

  /**
   * The shifts that pass the filters, and those with an open panel. For example, somebody books the costs of a card that was listed
   * as not booked. Its row stays, or a half-written comment there would go with it.
   */
  @cached get shifts(): ManagedShift[] {
    const { cardFilters } = this.props;

    return sortByDate(
      this.plan.brokerShiftsAccepted.filter(
        (shift) => !cardFilters || this.openShifts.has(shift) || passesCardFilters(shift, cardFilters),
      ),
      'startAt',
    );
  }

  /** The plan's shifts by day. A day without shifts has an empty group. */
  @cached get dateGroups(): { date: Day; shifts: ManagedShift[] }[] {
    return this.plan.activeOnDates.map((date) => ({
      date,
      shifts: this.shifts.filter(({ startAt }) => startAt && dayOf(startAt, this.plan.zone) === date),
    }));
  }

  /** Call this when a panel opens beneath a shift. Returns what to call when it closes. */
  keepListed(shift: ManagedShift): () => void {
    this.openShifts.add(shift);
    return () => void this.openShifts.delete(shift);
  }

  get visibleShifts(): ManagedShift[] {
    return this.dateGroups
      .filter(({ date }) => !this.closedDates.includes(date))
      .flatMap(({ shifts }) => shifts);
  }

  /** The user selects shifts to create their time cards, so those with a card are left out. */
  get selectable(): ManagedShift[] {
    return this.visibleShifts.filter(({ timeCard }) => !timeCard);
  }

  get selectedShiftIds(): string[] {
    return [...asShown(this.selection.among(this.selectable)).keys()];
  }

  @cached get columns(): ShiftColumn[] {
    const lines = this.plan.brokerShiftsAccepted.flatMap(({ timeCard }) => timeCard?.appliedQuantities ?? []);
    const { canUserViewCustomerFinancials } = this.use(FinancialRights);

    return shiftColumns(sortQuantityLabels(compact(lines.map(({ label }) => label)))).filter(
      ({ header, isOptional, isCustomerAmount }) =>
        (!isOptional || this.settings[header]) && (!isCustomerAmount || canUserViewCustomerFinancials),
    );
  }

  get settings(): Readonly<Record<string, boolean>> {
    return this.storage.get<Record<string, boolean>>(SETTINGS_KEY) ?? DEFAULT_SETTINGS;
  }

  setSetting(option: string): void {
    this.storage.set(SETTINGS_KEY, { ...this.settings, [option]: !this.settings[option] });
  }

  readonly allocateCostCodes = (): void => {
    this.shiftsToAllocate = this.visibleShifts.filter(({ timeCard }) => timeCard);
    if (this.shiftsToAllocate.length > 0) return;

    const isAllClosed =
      this.plan.isMultiDayPlan && this.plan.activeOnDates.every((date) => this.closedDates.includes(date));
    this.use(FlashMessages).info(
      isAllClosed ? 'Please open a date group to add cost codes' : 'No time cards exist to add cost codes',
    );
  };

  /** Waits until the server has made the requested cards, or has failed. A row may show its requisition while it is folded. */
  readonly followRequisitionsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const requisitions = this.use(Requisitions);
    const awaited = () =>
      this.plan.brokerShiftsAccepted.filter(({ id }) => requisitions.newestOf(id)?.status === 'open');

    yield* poll(this, { ...FOLLOW, until: () => awaited().length === 0 }, function* () {
      const shifts = awaited();

      yield* this.use(QueryAll).byIds(
        'shift-time-card-requisition',
        compact(shifts.map(({ id }) => requisitions.newestOf(id)?.id)),
      );
      // A shift has no card before its requisition is closed.
      const finished = shifts.filter((shift) => !awaited().includes(shift));
      if (finished.length > 0) this.reload(...finished);
    });
  });

  readonly reload = (...shifts: readonly { id: string }[]): void => {
    this.use(ManagementLoader).reloadShiftsTask.start(shifts.map(({ id }) => id));
  };
}
