import { cached, cachedList } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { all, allSettled, settled, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Fetch } from '@data/persistence/fetch';
import type { Changes } from '@data/polling/incremental-load';
import { LiveList } from '@data/polling/live-list';
import { poll } from '@data/polling/poll';
import { Server } from '@data/server/server';
import { SiteEventsFetcher } from '@features/shifts/site-events/site-events-fetcher';
import { sortByDate } from '@lib/dates/compare-dates';
import { addDays, type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CommentAlert } from './comment-alert';
import { driverDaysOf } from './driver-entries';
import { DriverPositions } from './driver-positions';
import type { StatusDriverDay } from './records/status-driver-day';
import type { StatusShift, StatusTicket } from './records/status-shift';
import { SHIFT_QUERY, TICKET_QUERY, WORKING_SHIFTS } from './status-queries';

const POLLING_INTERVAL = 60_000;

type SiteEvent = RecordOf<'site-event'>;
type Comment = RecordOf<'comment'>;

export interface LiveStatusProps {
  organizationModelName: 'broker' | 'customer' | 'trucker';
  organizationId: string;
  day: Day;
}

/**
 * Loads the drivers of one day and keeps them current. Each type of record is a `LiveList`. It loads all records for a new day or
 * organization, and then only the changes.
 */
export class LiveStatus extends ViewState<LiveStatusProps> {
  /** The time of the last pass. Read it in place of the clock, so that what depends on the present moves with the poll. */
  @tracked accessor tick: Date = this.use(Server).now();

  readonly positions: DriverPositions = new DriverPositions(this);
  readonly commentAlert: CommentAlert = new CommentAlert(this);

  readonly shifts: LiveList<StatusShift> = new LiveList(this, {
    subject: () => this.subject,
    fetch: (changes) => this.fetchShifts(changes),
    fetchIds: () => this.fetchShiftIds(),
  });

  readonly tickets: LiveList<StatusTicket> = new LiveList(this, {
    subject: () => this.subject,
    fetch: (changes) => this.fetchTickets(changes),
  });

  readonly siteEvents: LiveList<SiteEvent> = new LiveList(this, {
    subject: () => [this.subject, ...Object.values(this.ownerOfSiteEvents)].join('/'),
    fetch: (changes) => this.fetchSiteEvents(changes),
  });

  readonly comments: LiveList<Comment> = new LiveList(this, {
    // When a driver day is added, all comments load again, because its comments may be older than the last load.
    subject: () => this.driverDays.map(({ id }) => id).join('+'),
    fetch: (changes) => this.fetchComments(changes),
    afterLoad: (comments) => this.commentAlert.follow(comments, this.driverDays),
  });

  private readonly lists = [this.shifts, this.tickets, this.siteEvents, this.comments];

  override setUp(): void {
    this.pollTask.start();
    this.watch(
      () => this.shifts.value && this.activeDriverIds,
      () => this.positionsTask.start(),
    );
  }

  /** The shifts that touch the day: they start on it, end on it, or belong to a driver day that starts on it. */
  @cachedList get dayShifts(): readonly StatusShift[] {
    const { day } = this.props;

    return (this.shifts.value ?? []).filter((shift) =>
      [shift.truckerShiftSet?.earliestStartAtDay, shift.startOn, shift.endOn].includes(day),
    );
  }

  @cachedList get driverDays(): readonly StatusDriverDay[] {
    return driverDaysOf(this.dayShifts);
  }

  /** The latest site event of each driver day, by its id. */
  @cached private get lastEvents(): ReadonlyMap<string, SiteEvent> {
    const events = sortByDate(this.siteEvents.value ?? [], 'eventAt');

    return new Map(events.map((event) => [event.tenderJobScheduleShift?.truckerShiftSetId ?? '', event]));
  }

  readonly lastEventOf = (driverDayId: Maybe<string>): SiteEvent | undefined =>
    this.lastEvents.get(driverDayId ?? '');

  commentsOf(days: readonly { id: string }[]): Comment[] {
    const ids = new Set(days.map(({ id }) => id));
    const comments = (this.comments.value ?? []).filter(
      ({ commentableId, isVisible, isDeleted }) => isVisible && !isDeleted && ids.has(commentableId ?? ''),
    );

    return sortByDate(comments, 'createdAt');
  }

  /** Loads everything again, including values whose changes the server does not report. */
  readonly refreshTask = task(this, { policy: 'drop' }, function* (): Flow {
    yield* settled(spawn(this, () => this.load(true)));
  });

  /**
   * Loads the shifts, tickets and position of one driver day again. The old ones show meanwhile. The driver day may have begun
   * the evening before.
   */
  *refreshDriverDay(day: StatusDriverDay): Flow {
    yield* all([
      this.queryShifts({ start_date: day.startOn ?? this.props.day, trucker_shift_set: day.id }),
      this.queryTickets({ ...this.ticketsOfDay, 'trucker-shift-set': day.id }),
      this.loadPositions(
        this.activeDriverIds.filter((id) => id === day.driverId),
        true,
      ),
    ]);
  }

  /** Loads positions only while somebody is at work. */
  private readonly positionsTask = task(
    this,
    { policy: 'keepLatest', captureErrors: true },
    function* (): Flow {
      yield* this.loadPositions(this.activeDriverIds, false);
    },
  );

  // Polls even if nobody touches the page, because it may hang on a wall.
  private readonly pollTask = task(this, { captureErrors: true }, function* (): Flow {
    yield* poll(this, { every: POLLING_INTERVAL, isGated: false }, () => this.load(false));
  });

  private *load(isFull: boolean): Flow {
    for (const list of this.lists) {
      if (isFull) list.reloadAll();
      else list.retry();
    }

    // Each list shows its own failure. None holds the others back, or ends the poll.
    yield* allSettled<unknown>(this.lists.map((list) => list.wait()));
    this.tick = this.use(Server).now();
    yield* settled(this.positionsTask.perform());
  }

  private get subject(): string {
    const { organizationModelName, organizationId, day } = this.props;

    return `${organizationModelName}/${organizationId}/${day}`;
  }

  private get owner() {
    return { [this.props.organizationModelName]: this.props.organizationId };
  }

  /**
   * The day's drivers, if at least one of them is at work. Otherwise empty. A customer only sees those at work on its own jobs,
   * because the others may be hauling for somebody else.
   */
  private get activeDriverIds(): readonly string[] {
    const now = this.use(Server).now();
    const atWork = this.dayShifts.filter((shift) => shift.isActiveAt(now));
    if (this.props.organizationModelName === 'customer')
      return uniq(compact(atWork.map(({ driverId }) => driverId)));

    return atWork.length > 0 ? uniq(compact(this.driverDays.map(({ driverId }) => driverId))) : [];
  }

  private *loadPositions(driverIds: readonly string[], keepsOthers: boolean): Flow {
    if (driverIds.length > 0)
      yield* this.positions.load({ driverIds, keepsOthers, asOf: this.use(Server).now() });
    else if (!keepsOthers) this.positions.estimates = [];
  }

  private queryShifts(filter: Record<string, unknown>) {
    return this.use(QueryAll).perform('driver-day.status.tender-job-schedule-shift', {
      ...SHIFT_QUERY,
      filter: { ...this.owner, ...WORKING_SHIFTS, ...filter },
    });
  }

  /** Shifts of the evening before that are still at work at midnight. */
  private get overnight() {
    const { day } = this.props;

    return {
      start_date: addDays(day, -1),
      active_as_of: startOfDay(day, this.use(NavHierarchy).branchTimeZoneId).toISOString(),
    };
  }

  private *fetchShifts(changes: Changes): Flow<readonly StatusShift[]> {
    const ofDay = yield* this.queryShifts({ start_date: this.props.day, ...changes });

    yield* waitUntil(() => this.use(NavHierarchy).branch !== null);
    const search = this.queryShifts({ ...this.overnight, ...changes });
    // The page opens without last night's shifts if these fail. The next poll loads them.
    const overnight = this.shifts.value ? yield* search : yield* orIfFailed(search, []);

    return uniq([...ofDay, ...overnight]);
  }

  private *fetchShiftIds(): Flow<readonly string[]> {
    const idsOf = (filter: object) =>
      this.use(Fetch).idsForFilter('tender-job-schedule-shift', {
        ...this.owner,
        ...WORKING_SHIFTS,
        ...filter,
      });

    return (yield* all([idsOf({ start_date: this.props.day }), idsOf(this.overnight)])).flat();
  }

  private queryTickets(filter: Record<string, unknown>) {
    return this.use(QueryAll).perform('driver-day.status.material-transaction', { ...TICKET_QUERY, filter });
  }

  private get ticketsOfDay() {
    return { ...this.owner, 'transaction-date': this.props.day };
  }

  private *fetchTickets(changes: Changes): Flow<readonly StatusTicket[]> {
    const ofDay = yield* this.queryTickets({ ...this.ticketsOfDay, ...changes });

    // Some loads of a night shift are on the other side of midnight, so these are loaded by shift.
    yield* waitUntil(() => !this.shifts.isLoading);
    const overnight = this.dayShifts.filter(({ startOn, endOn }) =>
      [startOn, endOn].some((on) => on && on !== this.props.day),
    );
    if (overnight.length === 0) return ofDay;

    const ids = overnight.map(({ id }) => id).join(',');
    return uniq([...ofDay, ...(yield* this.queryTickets({ tender_job_schedule_shift: ids, ...changes }))]);
  }

  private *fetchSiteEvents(changes: Changes): Flow<readonly SiteEvent[]> {
    const owner = this.ownerOfSiteEvents;
    if (Object.values(owner).includes('')) return [];

    const zone = this.use(NavHierarchy).branchTimeZoneId;
    const { day } = this.props;
    // The server returns only each driver's last event. After midnight, that of a night driver is on the next day.
    const span = {
      'event-at-min': startOfDay(addDays(day, -1), zone).toISOString(),
      'event-at-max': endOfDay(addDays(day, 1), zone).toISOString(),
    };

    return yield* this.use(SiteEventsFetcher).fetchTask.perform(
      {
        most_recent_by_driver_day: true,
        ...owner,
        ...('updated-at-min' in changes ? changes : span),
      },
      ['tender-job-schedule-shift.trucker-shift-set', 'tender-job-schedule-shift.trucker-shift-set.driver'],
    );
  }

  /** The server finds site events by branch and by trucker, but not by customer. So a customer's are found by its shifts. */
  private get ownerOfSiteEvents(): Record<string, string> {
    return this.props.organizationModelName === 'customer'
      ? { 'tender-job-schedule-shift': this.dayShifts.map(({ id }) => id).join(',') }
      : this.owner;
  }

  private *fetchComments(changes: Changes): Flow<readonly Comment[]> {
    if (this.driverDays.length === 0) return [];

    return yield* this.use(QueryAll).perform('comment', {
      filter: {
        commentable: `TruckerShiftSet|${this.driverDays.map(({ id }) => id).join('+')}`,
        ...changes,
      },
      include: 'created-by,commentable,file-attachments',
    });
  }
}
