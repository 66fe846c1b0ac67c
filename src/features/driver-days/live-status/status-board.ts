import { cached, cachedList } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { CommentsTracking } from '@features/record-controls/comments/comments-tracking';
import type { Day } from '@lib/dates/day';
import { splitCommaList } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { LocalSettings } from '@platform/storage/local-settings';
import { BusinessUnitOptions } from '@records/option-lists/business-unit-options';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import {
  type DriverDayGroup,
  driverDaysOf,
  type DriverShiftsEntry,
  entriesOf,
  groupEntries,
  isGrouping,
  type GroupHeading,
  groupHeadingOf,
} from './driver-entries';
import type { LiveStatus, LiveStatusProps } from './live-status';
import type { StatusShift } from './records/status-shift';
import type { DriverDayStatusScreen } from './screens/driver-day-status.route';
import { type Choice, choicesOf, type FilterName, filterShifts, FILTER_NAMES } from './status-filters';

const REMEMBERED_UNITS = 'defaultSelectedBusinessUnits';

/** Business units belong to the branch. A customer's page has only that customer, and a trucker's only that trucker. */
const LEFT_OUT_FILTERS: Record<LiveStatusProps['organizationModelName'], readonly FilterName[]> = {
  broker: [],
  customer: ['customers', 'businessUnits'],
  trucker: ['truckers', 'businessUnits'],
};

interface Props {
  status: LiveStatus;
  screen: DriverDayStatusScreen;
}

export interface BoardProps {
  board: StatusBoard;
}

/** The user's choices for the board: filters, groups and selected drivers. `LiveStatus` loads the records. */
export class StatusBoard extends ViewState<Props> {
  /** Undefined if all groups are open. */
  @tracked accessor openGroupKeys: readonly string[] | undefined;

  /** The driver whose day is open stays in this group. If a poll moved them, what is being typed there would be lost. */
  @tracked private accessor openHeading: GroupHeading | undefined;

  /** The driver whose day is open, as the day last listed them. */
  @tracked private accessor lastOpen: { entry: DriverShiftsEntry; day: Day } | undefined;

  override setUp(): void {
    const { siteEvents, tickets } = this.status;

    this.watch(
      () => [this.openEntry?.driverId, this.screen.groupBy, siteEvents.isLoading, tickets.isLoading],
      () => (this.openHeading = this.openEntry && this.headingOf(this.openEntry)),
    );
    this.watch(
      () => this.openEntry,
      (entry) => entry && (this.lastOpen = { entry, day: this.status.props.day }),
    );
    this.watch(
      () => [this.status.tick, ...this.latePlanIds],
      () => this.latePlanIds.length > 0 && this.fetchHoldsTask.start(),
    );
  }

  /**
   * Loads which late drivers need not come, because their job is on hold. The server does not count a hold as a change of the shifts,
   * so the poll of `LiveStatus` would miss it.
   */
  private readonly fetchHoldsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const plans = this.use(QueryAll).byIds('driver-day.status.job-production-plan', this.latePlanIds, {
      fields: { 'job-production-plans': 'status,is-on-hold' },
    });
    yield* orIfFailed(plans, undefined);
  });

  get status(): LiveStatus {
    return this.props.status;
  }

  get screen(): DriverDayStatusScreen {
    return this.props.screen;
  }

  /** The filters that the page offers. */
  get filterNames(): FilterName[] {
    const leftOut = LEFT_OUT_FILTERS[this.status.props.organizationModelName];

    return FILTER_NAMES.filter((name) => !leftOut.includes(name));
  }

  choicesOf(name: FilterName): readonly Choice[] {
    return name === 'businessUnits' ? this.businessUnits : choicesOf(this.status.dayShifts, name);
  }

  /**
   * The ids that the user has chosen. If the address has no business units, the ones from the last visit count, as long as the
   * branch still has them.
   */
  selectedIds(name: FilterName): readonly string[] {
    if (!this.filterNames.includes(name)) return [];

    const inAddress = splitCommaList(this.screen[name]);
    if (name !== 'businessUnits' || inAddress.length > 0) return inAddress;

    const remembered = this.use(LocalSettings).getSetting<readonly string[]>(null, REMEMBERED_UNITS) ?? [];
    return remembered.filter((id) => this.businessUnits.some((unit) => unit.id === id));
  }

  select(name: FilterName, ids: readonly string[]): void {
    if (name === 'businessUnits') this.use(LocalSettings).setSetting(null, REMEMBERED_UNITS, ids);
    this.screen[name] = ids.join(',');
  }

  @cachedList get shifts(): readonly StatusShift[] {
    return filterShifts(this.status.dayShifts, {
      time: this.screen.time,
      selectedIds: (name) => this.selectedIds(name),
      choicesOf: (name) => this.choicesOf(name),
    });
  }

  @cached get entries(): readonly DriverShiftsEntry[] {
    return entriesOf(this.shifts);
  }

  /** The drivers who should be at work, and have not checked in. */
  @cached get lateDriverIds(): ReadonlySet<string> {
    const late = this.entries.filter((entry) => entry.isLateAt(this.status.tick));

    return new Set(late.map(({ driverId }) => driverId));
  }

  private get latePlanIds(): string[] {
    const late = this.entries.filter(({ driverId }) => this.lateDriverIds.has(driverId));

    return uniq(compact(late.map((entry) => entry.currentShiftAt(this.status.tick)?.jobProductionPlan?.id)));
  }

  /** The groups. In each, late drivers come first, and then the others by the start of their shift. */
  @cached get groups(): readonly DriverDayGroup[] {
    const { groupBy } = this.screen;
    const orderOf = ({ driverId, shifts }: DriverShiftsEntry) =>
      (this.lateDriverIds.has(driverId) ? 0 : 1e15) + (shifts[0]?.startAt?.getTime() ?? 0);
    const entries = sortBy(compact([...this.entries, this.calledOffEntry]), orderOf);

    if (!isGrouping(groupBy) || groupBy === 'driverId')
      return entries.length > 0 ? [{ key: '', title: 'Drivers', entries }] : [];

    return groupEntries(entries, (entry) =>
      this.openHeading && entry.driverId === this.openEntry?.driverId
        ? this.openHeading
        : this.headingOf(entry),
    );
  }

  get driverIds(): readonly string[] {
    const { driverIdsArray, driverDayId } = this.screen;
    if (!driverDayId) return driverIdsArray;

    return compact([this.status.driverDays.find(({ id }) => id === driverDayId)?.driverId]);
  }

  isPicked(driverId: string): boolean {
    return this.driverIds.includes(driverId);
  }

  /** Opens one driver's day, or closes it if it is open. */
  pick(driverId: string): void {
    const isOpen = this.driverIds.length === 1 && this.isPicked(driverId);

    this.screen.setDriverIds(isOpen ? [] : [driverId]);
  }

  isOpen({ key }: DriverDayGroup): boolean {
    return this.openGroupKeys?.includes(key) ?? true;
  }

  isPickedGroup({ entries }: DriverDayGroup): boolean {
    return (
      entries.length === this.driverIds.length && entries.every(({ driverId }) => this.isPicked(driverId))
    );
  }

  /** Opening a group closes the others and picks its drivers. They stay picked when it closes. */
  toggleGroup(group: DriverDayGroup): void {
    if (this.isOpen(group)) {
      const others = this.groups.filter((other) => other.key !== group.key && this.isOpen(other));
      this.openGroupKeys = others.map(({ key }) => key);
      return;
    }

    this.openGroupKeys = [group.key];
    if (!this.isPickedGroup(group)) this.screen.setDriverIds(group.entries.map(({ driverId }) => driverId));
  }

  unseenComments(shifts: readonly StatusShift[]) {
    const tracking = this.use(CommentsTracking);

    return this.status.commentsOf(driverDaysOf(shifts)).filter(({ id }) => !tracking.isSeen(id));
  }

  /**
   * The open driver, if all of their shifts were called off or moved meanwhile. The row stays until the user closes it. Otherwise,
   * a half-written message to the driver would be lost.
   */
  @cached get calledOffEntry(): DriverShiftsEntry | undefined {
    const { entry, day } = this.lastOpen ?? {};
    const isOpen = entry && day === this.status.props.day && this.driverIds.join() === entry.driverId;
    const isOfDriver = ({ driverId }: StatusShift) => driverId === entry?.driverId;

    return isOpen && !this.status.dayShifts.some(isOfDriver) && entry.shifts.every(isOfDriver)
      ? entry
      : undefined;
  }

  private get openEntry(): DriverShiftsEntry | undefined {
    const [driverId, ...others] = this.driverIds;

    if (others.length > 0) return undefined;
    return this.entries.find((entry) => entry.driverId === driverId) ?? this.calledOffEntry;
  }

  private headingOf(entry: DriverShiftsEntry): GroupHeading {
    const { groupBy } = this.screen;
    const event = this.status.lastEventOf(entry.truckerShiftSet?.id);

    return groupHeadingOf(entry, isGrouping(groupBy) ? groupBy : 'driverId', event);
  }

  private get businessUnits(): readonly Choice[] {
    const { branchId } = this.use(NavHierarchy);

    return (branchId && this.use(BusinessUnitOptions).forBranch(branchId).value) || [];
  }
}
