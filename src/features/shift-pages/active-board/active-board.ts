import { isOutage } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { settled, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { LiveList } from '@data/polling/live-list';
import { startPoll } from '@data/polling/poll';
import { sortByDate } from '@lib/dates/compare-dates';
import { type Day, dayOf, startOfDay } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { formatJobLabel } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { containsText } from '@lib/text/search';
import { Clock } from '@platform/clock/clock';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { LocalSettings } from '@platform/storage/local-settings';
import { mayStillGoOn } from '@records/shifts/still-going-on';
import { MAX_WORK_HOURS } from '@records/shifts/tender-job-schedule-shift';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import { type BoardOwner, ownerFilter } from '../boards/board-owner';
import { TicketCounts } from '../boards/ticket-counts';
import type { ActiveShift } from './records/active-shifts';

const TICKETS_EVERY_MS = 300_000;
const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

const QUERY = {
  sort: 'start-at',
  include: [
    'job.job-production-plan.planner',
    'job.job-production-plan.job-site',
    'job.material-sites',
    'customer',
    'broker',
    'accepted-trucker',
    'accepted-driver',
    'ready-to-work',
    'accepted-customer-tender-job-schedule-shift',
    `${WORKING_SHIFT}.expected-time-of-arrivals`,
    `${WORKING_SHIFT}.current-driver-assignment-acknowledgements`,
    `${WORKING_SHIFT}.production-incidents`,
  ],
  meta: {
    job_schedule_shift: 'time_card_status,accepted_shift_assignment',
    user: 'is_transmitting_location,driver_experience',
  },
};

/** The ways to group shifts. If several are on, a group's title joins their names. */
const GROUPINGS = {
  isGroupingByCustomer: (shift: ActiveShift) => shift.customer?.companyName ?? 'No customer',
  isGroupingByTrucker: (shift: ActiveShift) => shift.acceptedTrucker?.companyName ?? 'No trucker',
  isGroupingByMaterialSite: (shift: ActiveShift) => shift.materialSite?.name ?? 'No material site',
  isGroupingByJobProductionPlan: (shift: ActiveShift) => formatJobLabel(shift.jobProductionPlan) || 'No plan',
};

export type Toggle = keyof typeof GROUPINGS | 'isRejectingCheckedIn' | 'isShowingDriverMovements';
type PlanView = 'details' | 'map';

export interface ActiveBoardProps extends BoardOwner {
  startDateMin: Day;
  startDateMax: Day;
  /** Also shows shifts of the day before that are still going on. */
  showsUnderWay?: boolean;
}

/** Loads the managed shifts of a day, and polls for changes. */
export class ActiveBoard extends ViewState<ActiveBoardProps> {
  @tracked accessor searchQuery = '';
  @tracked accessor toggles: readonly Toggle[] = [];
  @tracked accessor selectedShiftId: string | null = null;

  private isTicketRefreshRefused = false;
  readonly tickets = new TicketCounts(this, {
    shiftsPerRequest: 50,
    shiftsPerRefresh: Infinity,
    firstFilter: 'tender_job_schedule_shift',
  });

  readonly load: LiveList<ActiveShift> = new LiveList(this, {
    subject: () => `${this.props.startDateMin}/${this.props.startDateMax}`,
    fetch: () =>
      this.queryShifts({
        'start-date-min': this.props.startDateMin,
        'start-date-max': this.props.startDateMax,
      }),
    isAlwaysFull: true,
    afterLoad: () => this.fetchMissingTicketsTask.start(),
  });

  /** Loads last night's shifts apart from the day's. If one of the two loads fails, the other one still shows. */
  readonly earlier = computedTask(
    this,
    () => [this.props.startDateMin, this.props.showsUnderWay],
    function* (): Flow<readonly ActiveShift[]> {
      const { startDateMin, showsUnderWay } = this.props;
      const midnight = startOfDay(startDateMin, this.use(NavHierarchy).timeZoneId);
      const days = showsUnderWay && mayStillGoOn(midnight, this.use(Clock).now());

      return days ? yield* this.queryShifts(days) : [];
    },
  );

  override setUp(): void {
    if (!this.use(SessionUser).isAdmin)
      startPoll(this, { every: TICKETS_EVERY_MS, until: () => this.isTicketRefreshRefused }, () =>
        this.ticketsTask.perform('refresh'),
      );

    this.watch(
      () => this.workingShiftIds,
      () => this.fetchMissingTicketsTask.start(),
    );
  }

  @cached get shifts(): ActiveShift[] {
    const { startDateMin, startDateMax, showsUnderWay } = this.props;
    const isShown = (shift: ActiveShift) =>
      shift.startOn === startDateMin ||
      shift.startOn === startDateMax ||
      (showsUnderWay && this.isAtWork(shift));

    return uniq([...(this.load.value ?? []), ...(this.earlier.value ?? [])]).filter(
      (shift) => shift.isManaged && shift.acceptedBrokerShift && isShown(shift),
    );
  }

  @cached get filteredShifts(): ActiveShift[] {
    const query = this.searchQuery.trim();
    const matches = (shift: ActiveShift) =>
      [
        shift.acceptedShiftDriverName,
        shift.acceptedShiftTrailerNumber,
        shift.acceptedShiftTractorNumber,
        shift.acceptedShiftTruckerCompanyName,
      ].some((text) => containsText(text, query));

    const kept = this.shifts.filter(
      (shift) => (!query || matches(shift)) && !(this.isOn('isRejectingCheckedIn') && shift.readyToWorkAt),
    );
    return sortByDate(kept, 'startAt');
  }

  @cached get groups(): [title: string, shifts: ActiveShift[]][] {
    const namers = Object.entries(GROUPINGS).filter(([key]) => this.toggles.some((each) => each === key));
    const titleOf = (shift: ActiveShift) => namers.map(([, nameOf]) => nameOf(shift)).join(' · ');

    return sortBy([...groupToMap(this.filteredShifts, titleOf)], ([title]) => title);
  }

  /** Today's shifts, and earlier ones that may not be over yet. Only their drivers show on the map. */
  get currentShifts(): ActiveShift[] {
    const now = this.use(Clock).now();

    return this.filteredShifts.filter(
      (shift) => shift.startOn === dayOf(now, zoneOf(shift)) || this.isAtWork(shift),
    );
  }

  private isAtWork({ startAt, timeCardStatusStatus }: ActiveShift): boolean {
    const now = this.use(Clock).now();

    return !!startAt && startAt <= now && now < addHours(startAt, MAX_WORK_HOURS) && !timeCardStatusStatus;
  }

  get selectedShift(): ActiveShift | undefined {
    return this.shifts.find(({ id }) => id === this.selectedShiftId);
  }

  get selectedPlanInfoView(): PlanView | null {
    return this.use(LocalSettings).getSetting<PlanView>(null, 'activeShiftsPlanInfoView') ?? null;
  }

  readonly setSelectedPlanView = (view: PlanView | null): void => {
    this.use(LocalSettings).setSetting(null, 'activeShiftsPlanInfoView', view);
  };

  isOn(toggle: Toggle): boolean {
    return this.toggles.includes(toggle);
  }

  readonly reload = (): void => {
    this.load.retry();
    this.earlier.retry();
  };

  readonly refreshTask = task(this, { policy: 'drop' }, function* (): Flow {
    this.reload();
    yield* settled(this.load.wait());
    yield* this.ticketsTask.perform('refresh', { isWhole: true });
  });

  private *queryShifts(days: Record<string, string>): Flow<readonly ActiveShift[]> {
    return yield* this.use(QueryAll).perform('active-shifts-only.job-schedule-shift', {
      ...QUERY,
      filter: { on_accepted_broker_tender: true, ...days, ...ownerFilter(this.props) },
    });
  }

  private get workingShiftIds() {
    return this.filteredShifts.map(({ acceptedBrokerShift }) => acceptedBrokerShift?.id);
  }

  private readonly fetchMissingTicketsTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* sleep(1000);
    yield* this.ticketsTask.perform('loadMissing');
  });

  private readonly ticketsTask = task(
    this,
    { policy: 'enqueue' },
    function* (kind: 'refresh' | 'loadMissing', options?: { isWhole: boolean }): Flow {
      try {
        yield* this.tickets[kind](this.workingShiftIds, options);
      } catch (failure) {
        this.isTicketRefreshRefused ||= kind === 'refresh' && !isOutage(failure);
        this.use(ErrorReports).error(
          'Error while refreshing material transactions in active shifts',
          failure,
        );
      }
    },
  );
}
