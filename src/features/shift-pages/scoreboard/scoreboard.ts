import { isServerTrouble } from '@core/errors/server-error';
import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import type { Changes } from '@data/polling/incremental-load';
import { LiveList } from '@data/polling/live-list';
import type { Day } from '@lib/dates/day';
import { addMinutes } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
import type { Sort } from '@ui/tables/column';
import { type BoardOwner, ownerFilter } from '../boards/board-owner';
import { TicketCounts } from '../boards/ticket-counts';
import type { ScoreboardShift } from './records/shift-progress-scoreboard';

const PAUSE_MINUTES = 60;

const INCLUDES = [
  'customer',
  'accepted-trucker',
  'accepted-trailer',
  'accepted-driver',
  'accepted-broker-tender-job-schedule-shift',
  'job',
  'job.job-production-plan',
  'job.job-production-plan.business-unit',
];

const SORT_KEYS_BY_COLUMN: Record<string, ((shift: ScoreboardShift) => unknown)[]> = {
  plan: [(shift) => shift.jobProductionPlan?.jobName],
  startAt: [(shift) => shift.startAt],
  trucker: [(shift) => shift.acceptedTrucker?.companyName],
  driver: [(shift) => Number(!shift.acceptedDriver), (shift) => shift.acceptedDriver?.name],
  loads: [(shift) => shift.expectedMaterialTransactionCount ?? 0, (shift) => shift.acceptedLoads],
  tons: [(shift) => shift.expectedMaterialTransactionTons ?? 0, (shift) => shift.acceptedTons],
  timeCard: [(shift) => -shift.timeCardStatusSortOrder],
  businessUnit: [(shift) => shift.jobProductionPlan?.businessUnit?.companyName],
};

export interface Hiding {
  isHidingCompleted: boolean;
  isHidingAssigned: boolean;
  isHidingTransactions: boolean;
  /** Only a branch's scoreboard has this filter. */
  isHidingUnmanaged?: boolean;
}

/** How far each of a day's accepted shifts has come. */
export class Scoreboard extends ViewState<BoardOwner & { date: Day; hiding: Hiding }> {
  @tracked accessor selectedDriver: string | null = null;
  @tracked accessor selectedPlan: string | null = null;
  @tracked accessor selectedBusinessUnit: string | null = null;
  @tracked accessor sort: Sort = { by: 'startAt', direction: 'ascending' };

  private readonly tickets = new TicketCounts(this, { shiftsPerRequest: 100 });

  readonly load: LiveList<ScoreboardShift> = new LiveList(this, {
    subject: () => `${this.props.date}/${this.props.hiding.isHidingUnmanaged ?? ''}`,
    fetch: (changes) => this.fetchShifts(changes),
    fetchIds: () => this.use(Fetch).idsForFilter('job-schedule-shift', this.filter),
    afterLoad: (shifts) => this.fetchTicketsTask.start(shifts),
  });

  @cached get sortedShifts(): ScoreboardShift[] {
    const { hiding } = this.props;
    const { selectedDriver: driver, selectedPlan: plan, selectedBusinessUnit: unit, sort } = this;

    const kept = this.shifts.filter(
      (shift) =>
        !(hiding.isHidingCompleted && shift.isCompleted) &&
        !(hiding.isHidingAssigned && shift.acceptedDriver) &&
        !(hiding.isHidingUnmanaged && !shift.isManaged) &&
        !(hiding.isHidingTransactions && shift.acceptedLoads > 0) &&
        (!driver || shift.acceptedDriverId === driver) &&
        (!unit || shift.jobProductionPlan?.businessUnitId === unit) &&
        (!plan || shift.jobProductionPlan?.id === plan),
    );

    const ascending = sortBy(kept, ...(SORT_KEYS_BY_COLUMN[sort.by] ?? []));
    return sort.direction === 'ascending' ? ascending : ascending.toReversed();
  }

  @cached get shifts(): readonly ScoreboardShift[] {
    return this.load.value ?? [];
  }

  get drivers() {
    return sortBy(uniq(compact(this.shifts.map(({ acceptedDriver }) => acceptedDriver))), 'name');
  }

  get plans() {
    const plans = uniq(compact(this.shifts.map(({ jobProductionPlan }) => jobProductionPlan)));
    return sortBy(plans, ({ jobName }) => Number(!jobName), 'jobName');
  }

  get businessUnits() {
    return sortBy(uniq(compact(this.plans.map(({ businessUnit }) => businessUnit))), 'companyName');
  }

  hasCountedTickets(shift: ScoreboardShift): boolean {
    return this.tickets.isCounted(shift.acceptedBrokerTenderJobScheduleShiftId);
  }

  /** Sorts by a column. A second click on the same column reverses the order. */
  readonly toggleSort = ({ by }: Sort): void => {
    const { direction } = this.sort;
    const opposite = direction === 'ascending' ? 'descending' : 'ascending';

    this.sort = { by, direction: by === this.sort.by ? opposite : direction };
  };

  private get filter() {
    const { date, hiding } = this.props;

    return {
      'on-accepted-broker-tender': true,
      'start-date': date,
      ...(hiding.isHidingUnmanaged && { 'is-managed': true }),
      ...ownerFilter(this.props),
    };
  }

  private *fetchShifts(changes: Changes): Flow<readonly ScoreboardShift[]> {
    try {
      return yield* this.use(QueryAll).perform('shift-progress-scoreboard.job-schedule-shift', {
        filter: { ...this.filter, ...changes },
        include: INCLUDES,
        meta: { job_schedule_shift: 'time_card_status' },
      });
    } catch (failure) {
      this.pausePollingAfter(failure);
      throw failure;
    }
  }

  private readonly fetchTicketsTask = task(
    this,
    { policy: 'restartable' },
    function* (shifts: readonly ScoreboardShift[]): Flow {
      try {
        yield* this.tickets.refresh(shifts.map((shift) => shift.acceptedBrokerTenderJobScheduleShiftId));
      } catch (failure) {
        this.pausePollingAfter(failure);
        this.use(ErrorReports).error(
          'Error while refreshing material transactions in shift scoreboard',
          failure,
        );
      }
    },
  );

  /** Pauses all polling for a while if the server is in trouble. */
  private pausePollingAfter(failure: unknown): void {
    const session = this.use(SessionUser);
    if (!isServerTrouble(failure) || session.isPollingPaused) return;

    const until = addMinutes(this.use(Clock).now(), PAUSE_MINUTES);
    session.stopPollingTillAt = until;

    this.use(FlashMessages).warning(
      `The server is in trouble. Live screens pause until ${this.use(DateTimeFormatter).format(until, 'LT')}.`,
      {
        timeout: PAUSE_MINUTES * 60_000,
        btnText: 'Go On Now',
        action: () => {
          session.stopPollingTillAt = null;
          if (!this.isDestroyed) this.load.retry();
        },
      },
    );
  }
}
