import { cachedList } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { task } from '@core/tasks/task';
import { failuresOf, waitUntil } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { addDays } from '@lib/dates/day';
import { dayBounds, type DayRange } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { chunk } from '@lib/lists/chunk';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { SessionUser } from '@session/user/session-user';
import { type Column, type Sort, sortRows } from '@ui/tables/column';
import { totalOf } from './revenue-amounts';
import { driversOnOffer, seesOnlyOwnDrivers, truckerIdsOf } from './revenue-drivers';
import { CARD_INCLUDES, DRIVER_DAY_INCLUDES, SHIFT_INCLUDES } from './revenue-includes';

/** The most ids in one request. */
const IDS_PER_REQUEST = 5;

export const ALL_DRIVERS = 'all';

export type DriverDay = RecordOf<'driver-revenue-report.trucker-shift-set'>;
export type Shift = RecordOf<'driver-revenue-report.tender-job-schedule-shift'>;
export type TimeCard = RecordOf<'driver-revenue-report.time-card'>;

interface Props extends DayRange {
  perspective: 'driver' | 'vehicle';
  branchId: string;
  /** The trucker whose drivers are listed. Without it, these are the drivers of all the branch's truckers. */
  truckerId: Maybe<string>;
  driverId?: string;
  trailerId?: string;
  isByApprovalDate?: boolean;
}

/**
 * Loads what drivers, or the trailers of a trucker, have earned. Rows show as soon as their page arrives. The filters hide loaded
 * rows, so they send no request.
 */
export class DriverRevenue extends ViewState<Props> {
  @tracked accessor driverDays: readonly DriverDay[] = [];
  @tracked accessor tenderJobScheduleShifts: readonly Shift[] = [];
  @tracked accessor timeCards: readonly TimeCard[] = [];

  @tracked accessor dateFilters: readonly string[] = [];
  @tracked accessor driverFilters: readonly string[] = [];
  @tracked accessor jobNameFilters: readonly string[] = [];

  @tracked accessor sort: Sort = { by: 'date', direction: 'descending' };
  @tracked accessor groupByDrivers = false;
  @tracked accessor showZeroAmountLineItems = true;
  @tracked accessor areAllRowsExpanded = false;
  @tracked accessor hideUninvoicedTimeCards = false;

  readonly drivers = computedTask(
    this,
    () => [this.props.branchId, this.props.truckerId, this.isManager],
    () => driversOnOffer(this, this.props),
  );

  readonly loadTask = task(this, { policy: 'restartable' }, function* (): Flow {
    const { perspective, isByApprovalDate } = this.props;
    this.driverDays = [];
    this.tenderJobScheduleShifts = [];
    this.timeCards = [];

    if (perspective === 'driver') yield* this.fetchData();
    else if (isByApprovalDate) yield* this.fetchVehicleDataByTimeCardApprovalDate();
    else yield* this.fetchVehicleDataByShiftDate();
  });

  override setUp(): void {
    // These filters name days of the former period.
    this.watch(
      () => [this.props.startOn, this.props.endOn],
      () => (this.dateFilters = []),
    );
    // These filters name the former driver, and the jobs of that driver.
    this.watch(
      () => [this.props.truckerId, this.props.driverId],
      () => {
        this.driverFilters = [];
        this.jobNameFilters = [];
      },
    );
    this.watch(
      () => [...Object.values(this.props), this.isManager],
      () => this.loadTask.start(),
    );
  }

  /** The columns by which the user can sort driver days. Their headings are those in the table. */
  readonly sortColumns: readonly Column<DriverDay>[] = [
    { key: 'date', header: 'Date', value: (day) => day.formattedEarliestStartAt },
    { key: 'vehicle_driver', header: 'Driver', value: driverNameOf },
    {
      key: 'day',
      header: 'Driver Day Total',
      type: 'number',
      value: (day) => totalOf(this.shiftsOf(day).flatMap((shift) => this.cardsOf(shift))),
    },
  ];

  /**
   * The driver days that pass the filters, in the order that the user has chosen. Equal rows are sorted by day, newest first, and
   * then by driver.
   */
  @cachedList get filteredDriverDays(): readonly DriverDay[] {
    const { dateFilters, driverFilters, jobNameFilters } = this;

    const days = this.driverDays.filter(
      (day) =>
        isAmong(dateFilters, day.formattedEarliestStartAt) &&
        isAmong(driverFilters, driverNameOf(day)) &&
        (jobNameFilters.length === 0 ||
          day.tenderJobScheduleShifts.some((shift) => jobNameFilters.includes(shift.formattedJobName))),
    );
    const byDay = sortByDescending(sortBy(days, driverNameOf), 'formattedEarliestStartAt');

    return sortRows(byDay, this.sortColumns, this.sort);
  }

  /** Returns the shifts of a driver day that pass the filter by job, earliest first. */
  shiftsOf(day: DriverDay): readonly Shift[] {
    return sortBy(
      day.tenderJobScheduleShifts.filter((shift) => isAmong(this.jobNameFilters, shift.formattedJobName)),
      startOf,
    );
  }

  @cachedList get filteredTenderJobScheduleShifts(): readonly Shift[] {
    if (this.props.perspective === 'driver')
      return sortBy(
        this.filteredDriverDays.flatMap((day) => this.shiftsOf(day)),
        startOf,
      );

    return sortBy(
      this.tenderJobScheduleShifts.filter((shift) => shift.trailer),
      startOf,
    );
  }

  /** The time cards that were approved in the period. They are only loaded if the trailers are listed by approval date. */
  @cachedList get approvedTimeCards(): readonly TimeCard[] {
    return sortBy(
      this.timeCards.filter((card) => card.tenderJobScheduleShift?.trailer),
      (card) => card.tenderJobScheduleShift && startOf(card.tenderJobScheduleShift),
    );
  }

  @cachedList get shownTimeCards(): readonly TimeCard[] {
    return this.props.isByApprovalDate
      ? this.approvedTimeCards
      : this.filteredTenderJobScheduleShifts.flatMap((shift) => this.cardsOf(shift));
  }

  /** Whether the user can choose among all drivers. The user's rights may arrive after the page has opened. */
  private get isManager(): boolean {
    return this.use(SessionUser).isManagerOfTrucker;
  }

  /** Whether the user can see prices. The members of the trucker can, and the branch's managers and administrators. */
  get seesPrices(): boolean {
    const { isMemberOfTrucker, isUserBranchManager } = this.use(SessionUser);

    return isMemberOfTrucker || isUserBranchManager;
  }

  get hasRows(): boolean {
    return [this.driverDays, this.tenderJobScheduleShifts, this.timeCards].some((rows) => rows.length > 0);
  }

  /** Whether all rows are loaded. Until then, and after a failure, the totals include only the loaded rows. */
  get isWhole(): boolean {
    return this.loadTask.last?.isSuccessful === true;
  }

  get isNothingShown(): boolean {
    return this.filteredTenderJobScheduleShifts.length === 0 && this.approvedTimeCards.length === 0;
  }

  /**
   * Returns a shift's time cards. The user can limit them to those on an invoice of the trucker. An invoice to the customer does
   * not count, because it may be written first.
   */
  cardsOf(shift: Shift): readonly TimeCard[] {
    return this.hideUninvoicedTimeCards
      ? shift.timeCards.filter((card) =>
          standingInvoices(card.invoices).some((invoice) =>
            invoice.isA('driver-revenue-report.trucker-invoice'),
          ),
        )
      : shift.timeCards;
  }

  private *fetchData(): Flow {
    const { startOn, endOn, branchId, truckerId, driverId } = this.props;
    if (!driverId) return;

    const trucker = truckerId ?? (yield* truckerIdsOf(this, branchId)).join(',');
    if (!trucker) return;

    const filter = { 'start-on-min': startOn, 'start-on-max': endOn, trucker };
    const days = spawn(this, () => this.fetchDriverDays(filter));

    // Goes on with the others after a failure. If the server refuses the shortfalls, the days must still be paid.
    const [failure] = yield* failuresOf([
      days,
      spawn(this, () => this.fetchLines(days)),
      spawn(this, () => this.fetchShortfalls(days)),
    ]);
    if (failure) throw failure;
  }

  /**
   * Loads the driver days by trucker. If it loaded them by driver, the days of drivers who have left would be missing, although
   * they must still be paid.
   */
  private *fetchDriverDays(filter: Record<string, string>): Flow {
    const { driverId = '' } = this.props;
    const isChosen = driverId !== ALL_DRIVERS;
    if (!seesOnlyOwnDrivers(this, this.props))
      return yield* this.fetchDays({ ...filter, ...(isChosen && { 'driver-id': driverId }) });

    // A driver may open a link from the office that names another driver. They must not see that driver's days.
    const own = ((yield* this.drivers.wait()) ?? []).filter(({ id }) => !isChosen || id === driverId);
    for (const drivers of chunk(own, IDS_PER_REQUEST))
      yield* this.fetchDays({ ...filter, 'driver-id': idsOf(drivers) });
  }

  private *fetchDays(filter: Record<string, string>): Flow {
    yield* this.use(QueryAll).perform('driver-revenue-report.trucker-shift-set', {
      filter,
      sort: '-start-on,earliest-start-at,id',
      include: DRIVER_DAY_INCLUDES,
      onPageLoad: (days) => (this.driverDays = withPage(this.driverDays, days)),
    });
  }

  /** Loads the lines of all time cards, also of those that a filter hides. So they are there when the user clears the filter. */
  private *fetchLines(days: Run<void>): Flow {
    const queryAll = this.use(QueryAll);
    const askedUnitIds = new Set<string>();

    const partsOf = (day: DriverDay) => day.tjssTimeCards;
    yield* this.inBatches(days, partsOf, function* (cards) {
      yield* queryAll.perform('driver-revenue-report.service-type-unit-of-measure-quantity', {
        filter: { quantifies: `TimeCard|${cards.map(({ id }) => id).join('+')}` },
        include: 'quantifies,service-type-unit-of-measure',
      });

      // A line shows as soon as its billable unit is loaded. Only a few units exist, so this sends few requests.
      const lines = this.use(Store).peekAll('driver-revenue-report.service-type-unit-of-measure-quantity');
      const unitIds = uniq(compact(lines.map((line) => line.serviceTypeUnitOfMeasureId)));
      const newIds = unitIds.filter((id) => !askedUnitIds.has(id));
      for (const id of newIds) askedUnitIds.add(id);
      yield* queryAll.byIds('driver-revenue-report.service-type-unit-of-measure', newIds, {
        include: 'unit-of-measure,service-type',
      });
    });
  }

  private *fetchShortfalls(days: Run<void>): Flow {
    yield* this.inBatches(
      days,
      (day) => [day],
      function* (some) {
        yield* this.use(QueryAll).perform('driver-revenue-report.trucker-shift-set', {
          filter: { id: idsOf(some) },
          meta: { trucker_shift_set: 'shortfall_calculation_details' },
        });
      },
    );
  }

  /**
   * Loads more data for the driver days while further days are still arriving. It starts with the days at the top of the table,
   * also after the user sorts it.
   */
  private *inBatches<Part>(
    days: Run<void>,
    partsOf: (day: DriverDay) => readonly Part[],
    load: (this: this, parts: readonly Part[]) => Flow,
  ): Flow {
    const done = new Set<DriverDay>();
    const isWaiting = (day: DriverDay) => !done.has(day);
    const next = () => this.filteredDriverDays.find(isWaiting) ?? this.driverDays.find(isWaiting);
    let batch: Part[] = [];

    for (;;) {
      const day = next() ?? (yield* waitUntil(() => next() ?? days.isFinished));
      if (day === true) break;

      done.add(day);
      for (const part of partsOf(day)) {
        batch.push(part);
        if (batch.length < IDS_PER_REQUEST) continue;

        yield* load.call(this, batch);
        batch = [];
      }
    }
    if (batch.length > 0) yield* load.call(this, batch);
  }

  /**
   * Returns a filter for each driver that the user may see. A driver sees only their own shifts, and those of the drivers whom
   * they manage.
   */
  private *filtersByDriver(key: 'driver' | 'seller-operations-contact'): Flow<object[]> {
    if (!seesOnlyOwnDrivers(this, this.props)) return [{}];

    return ((yield* this.drivers.wait()) ?? []).map(({ id }) => ({ [key]: id }));
  }

  private *fetchVehicleDataByShiftDate(): Flow {
    const { startOn, endOn, truckerId: trucker, trailerId: trailer } = this.props;
    if (!trucker) return;

    for (const byDriver of yield* this.filtersByDriver('seller-operations-contact'))
      yield* this.use(QueryAll).perform('driver-revenue-report.tender-job-schedule-shift', {
        filter: {
          cancelled: 'false',
          'related-tender-status': 'accepted',
          // The server leaves out these two days themselves, so the period is a day longer at each end.
          'shift-starts-after': addDays(startOn, -1),
          'shift-starts-before': addDays(endOn, 1),
          trucker,
          ...(trailer && { trailer }),
          ...byDriver,
        },
        include: SHIFT_INCLUDES,
        onPageLoad: (shifts) =>
          (this.tenderJobScheduleShifts = withPage(
            this.tenderJobScheduleShifts,
            shifts.filter((shift) => shift.startsOn >= startOn),
          )),
      });
  }

  private *fetchVehicleDataByTimeCardApprovalDate(): Flow {
    const { truckerId: trucker, trailerId: trailer } = this.props;
    if (!trucker) return;

    for (const byDriver of yield* this.filtersByDriver('driver'))
      yield* this.use(QueryAll).perform('driver-revenue-report.time-card', {
        filter: {
          ...dayBounds('created-at', this.props, readersZone(this.use(Clock))),
          status: 'approved',
          trucker,
          ...(trailer && { trailer }),
          ...byDriver,
        },
        include: CARD_INCLUDES,
        onPageLoad: (cards) => (this.timeCards = withPage(this.timeCards, cards)),
      });
  }
}

/**
 * Adds a page to the loaded rows. If a row is created during the load, the last row of one page is also the first of the next.
 */
const withPage = <Item>(held: readonly Item[], page: readonly Item[]) => [...new Set([...held, ...page])];

const idsOf = (records: readonly { id: string }[]) => records.map(({ id }) => id).join(',');
const isAmong = (chosen: readonly string[], value: string) => chosen.length === 0 || chosen.includes(value);
const startOf = (shift: Shift) => shift.jobScheduleShift?.startAt?.getTime() ?? 0;

/** Returns the driver of the day's first shift. */
export const firstDriverOf = (day: DriverDay) =>
  day.tenderJobScheduleShifts[0]?.sellerOperationsContact ?? null;

export const driverNameOf = (day: DriverDay) => firstDriverOf(day)?.name ?? '';
