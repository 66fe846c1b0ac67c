import { tracked } from '@core/reactive/tracked';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all, settled, sleep, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { type Changes, IncrementalLoad } from '@data/polling/incremental-load';
import { poll } from '@data/polling/poll';
import {
  ACCEPTED_SHIFT,
  ACCEPTED_SHIFT_QUERY,
  type AcceptedShift,
} from '@features/shifts/moved/records/accepted-shift';
import type { OfferedTender } from '@features/shifts/offered-tenders/records/offered-tender';
import {
  OFFERED_TENDER,
  TruckerOfferedTenders,
} from '@features/shifts/offered-tenders/trucker-offered-tenders';
import * as alerts from '@features/shifts/tenders/dispatch-alerts';
import { sortByDate } from '@lib/dates/compare-dates';
import { addDays, type Day, dayOf, startOfDay } from '@lib/dates/day';
import { minutesBetween } from '@lib/dates/instant';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { LocalSettings } from '@platform/storage/local-settings';
import { PostAssignmentDriverActionsPoller } from '@records/shift-changes/post-assignment-driver-actions-poller';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { DuplicateDriverDay } from '../records/duplicate-assignments';
import { CANDIDATE, type Candidate, INCLUDES } from '../records/shift-candidates';

const FRESH_FOR_MS = 120_000;

/** The card lists moved shifts of this many days ahead. */
const DAYS_AHEAD = 7;

export type StatusDay = ReturnType<AssignmentStatus['statusOf']>;

interface Props {
  /** Without it, the card is about all truckers that the user may see. */
  truckerId?: string;
  isExpanded: boolean;
}

/** Collects what a trucker's dispatcher still has to do, from today on. It loads nothing while the card is folded. */
export class AssignmentStatus extends ViewState<Props> {
  @tracked private accessor rejectedTenders: readonly OfferedTender[] = [];
  @tracked private accessor acceptedShifts: readonly AcceptedShift[] | undefined;
  @tracked private accessor driverDays: readonly DuplicateDriverDay[] = [];
  private lastRefreshedAt = 0;
  private isRefreshing = false;

  private readonly clock = this.use(Clock);
  private readonly poller = this.use(PostAssignmentDriverActionsPoller);
  private readonly duplicatesLoad = new IncrementalLoad(this);
  private readonly acceptedLoad = new IncrementalLoad(this);

  override setUp(): void {
    this.watch(
      () => this.props.isExpanded,
      (isExpanded) => (isExpanded ? this.followTask.start() : this.followTask.cancelAll()),
    );
    this.watch(
      () => this.isLookingForDuplicates,
      (isOn) => isOn && this.lastRefreshedAt > 0 && this.refresh(),
    );
  }

  readonly load: ComputedTask<readonly Candidate[]> = computedTask(
    this,
    () => this.startsAfterDate,
    () => this.loadAll(),
  );
  readonly days: Loadable<StatusDay[]> = mapLoadable(this.load, (shifts) => this.daysOf(shifts));

  /** Reloads the card's lists. For double bookings, only changes are loaded. */
  readonly refresh = (): void => {
    this.isRefreshing = true;
    this.acceptedLoad.forget();
    this.load.retry();
  };

  statusOf(startOn: Day) {
    const shifts = (this.load.value ?? []).filter((shift) => shift.startOn === startOn);
    const unAcknowledgedShifts = alerts.getUnAcknowledgedShifts(alerts.getAssignedShifts(shifts));
    const overdue = alerts.getAssignedMoreThanADayAgo(unAcknowledgedShifts, this.clock.now());

    const lists = {
      driverRefusals: alerts.getDriverRefusals(shifts),
      unAssignedDriverShifts: alerts.getUnAssignedDriverShifts(shifts),
      unAssignedTrailerShifts: alerts.getUnAssignedTrailerShifts(shifts),
      unAcknowledgedShifts,
      offeredTenders: alerts.getOfferedTenders(this.offeredTenders, startOn),
      rejectedTenders: alerts.getRejectedTenders(this.rejectedTenders, startOn),
    };

    const moved = sortByDate(this.movedShifts, 'startAt').filter((shift) => shift.startOn === startOn);
    const duplicates = (this.isLookingForDuplicates ? this.driverDays : []).filter(
      (day) => day.startOn === startOn && day.standingShifts.length > 1,
    );

    return {
      startOn,
      ...lists,
      /** Everybody who has something to do on this day, with the branch that hires them. */
      truckers: truckersOf([
        ...shifts.map((shift) => [shift.acceptedTrucker, shift.jobScheduleShift?.brokerId] as const),
        ...[...lists.offeredTenders, ...lists.rejectedTenders].map(
          (tender) => [tender.seller, tender.buyerId] as const,
        ),
        ...duplicates.map((day) => [day.trucker, day.brokerId] as const),
      ]),
      /** The moved shifts, earliest first. Those of one job that were moved by the same time stand together. */
      moved: [
        ...groupToMap(moved, ({ jobScheduleShift, startAt, movedFrom }) =>
          [
            jobScheduleShift?.meta.job_production_plan_job_name,
            movedFrom && startAt && minutesBetween(movedFrom, startAt),
          ].join(),
        ).values(),
      ],
      /** The drivers who have two shifts at the same time, because one of these was moved. */
      bookedTwice: uniq(
        moved
          .filter((shift) => this.acceptedShifts?.some((other) => shift.isDoubleBookedWith(other)))
          .map(({ sellerOperationsContact: driver }) => driver?.name ?? 'A driver'),
      ),
      isRowEmpty: [...Object.values(lists), moved].every((list) => list.length === 0),
      hasOverdueAcknowledgement: !this.poller.fetchAcknowledgementsTask.isRunning && overdue.length > 0,
      duplicates,
    };
  }

  private readonly followTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const age = this.clock.now().getTime() - this.lastRefreshedAt;
    if (age >= FRESH_FOR_MS) this.load.retry();

    yield* poll(this, { every: FRESH_FOR_MS }, () => {
      this.load.retry();
      return settled(this.load.wait());
    });
  });

  private *loadAll(): Flow<readonly Candidate[]> {
    // Waits a moment, so that several reloads in a row become one.
    yield* sleep(100);

    const { truckerId } = this.props;
    // The branch has moved the shifts itself, so only a trucker must be told.
    if (truckerId) this.fetchAcceptedTask.start(truckerId);
    const [unmanned, unanswered] = yield* all([
      this.fetchShifts({ 'missing-assignment': true, trucker: truckerId }),
      this.fetchShifts({ 'missing-driver-assignment-acknowledgement': true }),
    ]);
    const shifts = uniq([...unmanned, ...unanswered]).filter(
      ({ acceptedTruckerId }) => !truckerId || acceptedTruckerId === truckerId,
    );
    if (this.isLookingForDuplicates) yield* this.fetchDuplicates(this.isRefreshing);

    this.askForAnswers(shifts);
    yield* this.fetchTenders();
    this.lastRefreshedAt = this.clock.now().getTime();
    this.isRefreshing = false;

    return shifts;
  }

  private get isLookingForDuplicates(): boolean {
    return this.use(LocalSettings).isOn(null, 'isPreventingOverlappingShifts');
  }

  private get offeredTenders(): OfferedTender[] {
    const { allOfferedTenders } = this.use(TruckerOfferedTenders);
    const { truckerId } = this.props;

    return truckerId
      ? allOfferedTenders.filter((tender) => tender.truckerId === truckerId)
      : allOfferedTenders;
  }

  /** The accepted shifts that a planner has moved since. The trucker may not know, because the planner need not ask. */
  private get movedShifts(): AcceptedShift[] {
    return (this.acceptedShifts ?? []).filter(({ movedFrom }) => movedFrom);
  }

  /** Whether the moved shifts are known. They load after the rest. */
  get moves(): 'known' | 'pending' | 'failed' {
    if (this.fetchAcceptedTask.serverErrors.length > 0) return 'failed';
    return this.acceptedShifts || !this.props.truckerId ? 'known' : 'pending';
  }

  private get today(): Day {
    return this.use(NavHierarchy).today;
  }

  private get startsAfterDate(): string {
    return startOfDay(this.today, this.use(NavHierarchy).timeZoneId).toISOString();
  }

  private get fromTodayFilter() {
    return {
      cancelled: false,
      'related-tender-status': 'accepted',
      'shift-starts-after': this.startsAfterDate,
    };
  }

  private daysOf(shifts: readonly Candidate[]): StatusDay[] {
    const days = [...shifts, ...this.movedShifts, ...this.offeredTenders, ...this.rejectedTenders].map(
      (work) => work.startAt && dayOf(work.startAt, zoneOf(work)),
    );

    return uniq(compact(days))
      .filter((day) => day >= this.today || shifts.some(({ startOn }) => startOn === day))
      .toSorted()
      .map((day) => this.statusOf(day))
      .filter(({ isRowEmpty }) => !isRowEmpty);
  }

  private fetchShifts(filter: Record<string, string | boolean | undefined>) {
    return this.use(QueryAll).perform(CANDIDATE, {
      filter: { ...this.fromTodayFilter, 'tender-type': 'BrokerTender', 'is-managed': true, ...filter },
      include: [...INCLUDES, 'job-schedule-shift.broker'],
    });
  }

  /**
   * Loads the accepted shifts with their histories. These are long, so the rest of the card does not wait, and a poll only
   * loads changes.
   */
  private readonly fetchAcceptedTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (trucker: string): Flow {
      yield* this.acceptedLoad.load(`${trucker} ${this.today}`, (changes) =>
        this.loadAccepted({ trucker, ...changes }),
      );
    },
  );

  private *loadAccepted(filter: Changes & { trucker: string }): Flow {
    const loaded = yield* this.use(QueryAll).perform(ACCEPTED_SHIFT, {
      filter: {
        ...this.fromTodayFilter,
        'tender-type': 'BrokerTender',
        'shift-starts-before': addDays(this.today, DAYS_AHEAD),
        ...filter,
      },
      ...ACCEPTED_SHIFT_QUERY,
      include: `${ACCEPTED_SHIFT_QUERY.include},seller-operations-contact`,
    });
    this.acceptedShifts = filter['updated-at-min']
      ? uniq([...(this.acceptedShifts ?? []), ...loaded])
      : loaded;
  }

  private *fetchDuplicates(reloadOnly: boolean): Flow {
    const { truckerId } = this.props;

    const shifts = yield* this.duplicatesLoad.load(
      truckerId ?? 'all',
      (changes) =>
        this.use(QueryAll).perform('duplicate-assignment-identifier.tender-job-schedule-shift', {
          filter: {
            ...this.fromTodayFilter,
            trucker: truckerId,
            ...(changes['updated-at-min'] ? changes : { 'driver-day-sequence-index': 1 }),
          },
          include: ['', '.tender-job-schedule-shifts', '.driver', '.trucker', '.broker'].map(
            (path) => `trucker-shift-set${path}`,
          ),
        }),
      { force: !reloadOnly },
    );

    const loaded = compact(shifts.map(({ truckerShiftSet }) => truckerShiftSet));
    this.driverDays = uniq(reloadOnly ? [...this.driverDays, ...loaded] : loaded);
  }

  private askForAnswers(shifts: readonly Candidate[]): void {
    const { poller } = this;
    const awaited = alerts.getUnAcknowledgedShifts(alerts.getAssignedShifts(shifts));

    poller.addTenderJobScheduleShiftIdsToFetchAcknowledgement(awaited.map(({ id }) => id));
    poller.addTenderJobScheduleShiftIdToFetchRefusal(
      alerts.getUnAssignedDriverShifts(shifts).map(({ id }) => id),
    );
    this.fetchAnswersTask.start();
  }

  /** Loads the drivers' answers at once. The poller would first collect ids for a while. */
  private readonly fetchAnswersTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { fetchAcknowledgementsTask, fetchRefusalsTask } = this.poller;
    yield* all([settled(fetchAcknowledgementsTask.perform()), settled(fetchRefusalsTask.perform())]);
  });

  private *fetchTenders(): Flow {
    const { fetchOfferedTendersTask } = this.use(TruckerOfferedTenders);
    const seller = this.props.truckerId;

    this.rejectedTenders = yield* this.use(QueryAll).perform(OFFERED_TENDER, {
      filter: { status: 'rejected', start_at_min: this.startsAfterDate, seller },
      include: 'seller,buyer,tender-job-schedule-shifts',
    });

    // If a load is running, the task would ignore this one.
    yield* waitUntil(() => !fetchOfferedTendersTask.isRunning);
    yield* fetchOfferedTendersTask.perform(seller);
  }
}

type Company = { readonly id: string; readonly companyName?: Maybe<string> };

/** Returns each trucker once, by name. */
function truckersOf(hired: readonly (readonly [trucker: Maybe<Company>, branchId: Maybe<string>])[]) {
  const truckers = hired.flatMap(([trucker, branchId]) =>
    trucker && branchId ? { id: trucker.id, name: trucker.companyName ?? 'Unnamed trucker', branchId } : [],
  );

  return sortBy(uniqBy(truckers, 'id'), 'name');
}
