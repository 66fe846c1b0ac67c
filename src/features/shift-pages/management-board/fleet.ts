import { cached, cachedList } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { sleep } from '@core/tasks/waits';
import { BoardPart } from '@core/views/board-part';
import { QueryAll } from '@data/loading/query-all';
import { rereadOthers } from '@data/loading/reread-others';
import { IncrementalLoad } from '@data/polling/incremental-load';
import { Store } from '@data/store/store';
import { usualPartners } from '@features/shifts/assigning/choice';
import {
  type Absence,
  absencesOf,
  type Engagements,
  engagementsOf,
  type FleetKind,
} from '@features/shifts/assigning/engagements';
import { fetchUnavailabilitiesOfDay } from '@features/shifts/assigning/unavailabilities';
import { isBefore, sortByDate } from '@lib/dates/compare-dates';
import { addDays, type Day, endOfDay, startOfDay } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { canWork, unableOf } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { Board } from './board';
import { CANDIDATE, type Candidate } from './records/shift-candidates';
import type { FleetDriver, FleetShift, FleetTrailer } from './records/shift-management';

export type Release = RecordOf<'material-purchase-order-release'>;

export const RELEASE_INCLUDES = [
  'trucker',
  'tender-job-schedule-shift',
  'purchase-order',
  'purchase-order.broker',
  'purchase-order.material-site',
  'purchase-order.material-supplier',
  'purchase-order.material-type',
];

export type ShiftTime = Pick<Candidate, 'startAt' | 'endAt'>;

const FLEET_SHIFT = 'shift-management.tender-job-schedule-shift';

/** The drivers and trailers of the trucker, with their other shifts and absences on the day. */
export class Fleet extends BoardPart<Board> {
  @tracked private accessor dayAbsences: { day: Day; entries: readonly Absence[] } | undefined;
  private readonly incremental = new IncrementalLoad(this);
  private driversLoadedAt: Date | undefined;

  readonly drivers = computedTask(
    this,
    () => this.board.props.truckerId,
    function* (organization): Flow<FleetDriver[]> {
      const memberships = yield* this.use(QueryAll).perform('shift-management.trucker-membership', {
        filter: { organization },
        include: 'user',
        meta: { user: 'driver_experience,trailer_coassignment_statistics' },
        sort: 'sort-order',
      });
      this.driversLoadedAt = this.use(Clock).now();
      return uniq(compact(memberships.map(({ user }) => user)));
    },
  );

  readonly trailers = computedTask(
    this,
    () => this.board.props.truckerId,
    function* (trucker): Flow<FleetTrailer[]> {
      const trailers = yield* this.use(QueryAll).perform('shift-management.trailer', {
        filter: { trucker, 'in-service': true },
        include: 'tractor,trailer-classification,trucker',
        meta: { trailer: 'driver_coassignment_statistics' },
      });
      return sortBy(trailers, ({ number }) => number);
    },
  );

  readonly releases = computedTask(
    this,
    () => this.board.props.truckerId,
    function* (trucker): Flow<readonly Release[]> {
      const returned = yield* this.use(QueryAll).perform('material-purchase-order-release', {
        filter: { trucker, active: true, 'is-assigned': false },
        include: RELEASE_INCLUDES,
      });

      yield* rereadOthers({ shown: this.freeReleases, returned }, (ids) =>
        this.use(QueryAll).byIds('material-purchase-order-release', ids),
      );
      return returned;
    },
  );

  /** Loads the shifts that began the day before and were still going on at midnight. */
  readonly nightShifts = computedTask(
    this,
    () => this.board.dayFilter,
    function* (ofDay): Flow<readonly Candidate[]> {
      const day = ofDay['start-date'];
      const midnight = startOfDay(day, this.use(NavHierarchy).timeZoneId).toISOString();

      return yield* this.use(QueryAll).perform(CANDIDATE, {
        filter: { ...ofDay, 'start-date': addDays(day, -1), 'active-as-of': midnight },
        include: 'seller-operations-contact,trailer,time-cards',
      });
    },
  );

  /** Read from the store, so that a release shows again when it is taken off a shift. */
  get freeReleases(): Release[] {
    return this.use(Store)
      .peekAll('material-purchase-order-release')
      .filter(
        ({ truckerId, status, isAssignedToShift }) =>
          truckerId === this.board.props.truckerId && status === 'approved' && !isAssignedToShift,
      );
  }

  // Cached lists, so that a refresh without changes redraws nothing.
  @cachedList private get knownDrivers(): readonly FleetDriver[] {
    return this.drivers.value ?? [];
  }

  @cachedList private get knownTrailers(): readonly FleetTrailer[] {
    return this.trailers.value ?? [];
  }

  driver(id: Maybe<string>): FleetDriver | undefined {
    return this.knownDrivers.find((driver) => driver.id === id);
  }

  trailer(id: Maybe<string>): FleetTrailer | undefined {
    return this.knownTrailers.find((trailer) => trailer.id === id);
  }

  /** The trailers of this trucker that the driver has pulled, the last one first. */
  usualTrailers(driver: FleetDriver): FleetTrailer[] {
    const entries = usualPartners(driver.coassignmentStatistics);
    return compact(entries.map(({ id }) => this.trailer(String(id))));
  }

  usualDrivers(trailer: FleetTrailer): FleetDriver[] {
    const entries = usualPartners(trailer.meta.driver_coassignment_statistics);
    return compact(entries.map(({ id }) => this.driver(String(id)))).filter(canWork);
  }

  shiftsOf(kind: 'user' | 'trailer', id: string): FleetShift[] {
    return this.driverShifts.filter(
      (shift) => (kind === 'user' ? shift.sellerOperationsContactId : shift.trailerId) === id,
    );
  }

  /**
   * Returns the shifts and absences of a driver or a trailer on the day, and the shift of the night before. With `shift`, only those in
   * its way.
   */
  engagementsOf(kind: FleetKind, id: string, shift?: ShiftTime): Engagements<Candidate> {
    const resource = (kind === 'user' ? this.driver(id) : this.trailer(id)) ?? { id };
    const shifts = [...(this.nightShifts.current.value ?? []), ...this.board.shifts.all];
    const absences = this.absencesDuring(shift);

    return engagementsOf(kind, resource, { startAt: shift?.startAt, shifts, absences });
  }

  /** Returns the shift of the night before that leaves the shift's driver too little time to sleep. */
  nightBefore({ sellerOperationsContactId: id, startAt }: Candidate): Candidate | undefined {
    const shifts = this.nightShifts.current.value ?? [];
    return id ? engagementsOf('user', { id }, { startAt, shifts, absences: [] }).shifts[0] : undefined;
  }

  /** Whether a driver or a trailer is away during the shift. If so, the board does not propose it as a partner. */
  isAway(kind: FleetKind, id: string, shift: ShiftTime): boolean {
    return this.engagementsOf(kind, id, shift).absences.length > 0;
  }

  resourceUnavailabilityForDay(kind: 'user' | 'trailer', id: string): Absence | undefined {
    return this.engagementsOf(kind, id).absences[0];
  }

  /** Returns the absences of the driver, the trailer and the tractor during their shift. */
  absencesFrom(shift: Candidate) {
    const { sellerOperationsContactId, trailerId, tractorId } = shift;
    const absences = this.absencesDuring(shift);

    return [
      ...absencesOf('user', sellerOperationsContactId, absences).map((absence) => ({
        absence,
        name: 'Driver',
      })),
      ...absencesOf('trailer', trailerId, absences).map((absence) => ({ absence, name: 'Trailer' })),
      ...absencesOf('tractor', tractorId, absences).map((absence) => ({ absence, name: 'Tractor' })),
    ];
  }

  /** Names what can no longer work a coming shift: a driver who is suspended, or a trailer that is out of service. */
  unableOf(shift: Candidate): string[] {
    if (this.board.day < this.use(NavHierarchy).today) return [];

    const { sellerOperationsContact: driver, sellerOperationsContactAssignedAt: assignedAt } = shift;
    // A driver who has joined the trucker since the drivers were loaded is not among them either.
    const hasLeft =
      driver && this.drivers.value && !this.driver(driver.id) && !isBefore(this.driversLoadedAt, assignedAt);

    return unableOf({
      Driver: hasLeft ? { isActive: false } : driver,
      Trailer: shift.trailer,
      Tractor: shift.tractor,
    });
  }

  /**
   * Returns the absences of the board's day, or those during a shift. For example, a morning off is not in the way of tonight's shift,
   * but a day off that begins at midnight is.
   */
  private absencesDuring(shift?: ShiftTime): readonly Absence[] {
    const { day } = this.board;
    const entries = this.dayAbsences?.day === day ? this.dayAbsences.entries : [];
    const from = shift?.startAt;
    const until = from
      ? (shift.endAt ?? addHours(from, USUAL_SHIFT_HOURS))
      : endOfDay(day, this.use(NavHierarchy).timeZoneId);

    return entries.filter(
      ({ startAt, endAt }) => (!startAt || startAt < until) && (!endAt || !from || endAt > from),
    );
  }

  /** Reloads the trailers. The old ones show meanwhile. */
  readonly reloadTrailers = () => {
    this.trailers.retry();
    return this.trailers.wait();
  };

  refreshDay(): void {
    this.fetchUnavailabilitiesTask.start();
    this.fetchDriverShiftsTask.start();
  }

  @cached private get driverShifts(): FleetShift[] {
    // The store also has cancelled shifts, which are no longer on the board.
    const boardShiftIds = new Set(this.board.shifts.all.map(({ id }) => id));
    const shifts = this.use(Store)
      .peekAll(FLEET_SHIFT)
      .filter(({ id, sellerOperationsContactId }) => boardShiftIds.has(id) && sellerOperationsContactId);
    return sortByDate(shifts, 'startAt');
  }

  /** If this fails, a notice says so, because absent drivers would otherwise look free. */
  private readonly fetchUnavailabilitiesTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { day, props } = this.board;
    const entries = yield* fetchUnavailabilitiesOfDay(this, props.truckerId, day, addDays(day, 1));
    this.dayAbsences = { day, entries };
  });

  /** This load only adds hints to the rows, and is tried again with the next refresh. */
  private readonly fetchDriverShiftsTask = task(
    this,
    { policy: 'restartable', captureErrors: true },
    function* (): Flow {
      yield* sleep(1000);
      yield* this.incremental.load(this.board.day, (changes) =>
        this.use(QueryAll).perform(FLEET_SHIFT, {
          filter: { ...this.board.dayFilter, ...changes },
          include: 'trailer,trailer.trailer-classification,seller-operations-contact,accepted-trucker',
        }),
      );
    },
  );
}
