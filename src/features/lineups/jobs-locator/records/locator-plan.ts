import { cached } from '@core/reactive/cached';
import { lazy } from '@core/reactive/lazy';
import { tracked } from '@core/reactive/tracked';
import { belongsTo, hasMany } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { waitUntil } from '@core/tasks/waits';
import { GoogleMapsService } from '@data/directions/google-maps-service';
import { lightCopy } from '@data/records/record';
import { Server } from '@data/server/server';
import { type Trend, trendOf } from '@features/monitoring/live/production/trend';
import { addMinutes, minutesBetween } from '@lib/dates/instant';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { mean, sumBy } from '@lib/numbers/statistics';
import { metersToMiles } from '@lib/units/distance';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import { latLngOf, type Point } from '@platform/maps/geometry';
import { tonsOfMaterial } from '@records/plans/materials/planned-materials';
import { observable } from 'mobx';
import type { LocatorShift } from './locator-shift';

/** The distance and the driving time of one way. Both share one time stamp. */
interface MovementImpact {
  distance?: number | null;
  drivingTime?: number | null;
  isLoadingDistance?: boolean;
  isLoadingDrivingTime?: boolean;
  loadedAt?: Date;
}

const FRESH_FOR_MINUTES = 5;
/** After this long without a load, the work counts as stopped. */
const IDLE_MINUTES = 60;
/** Five hours exactly are still short, so the limit is one minute more. */
const SHORT_MINUTES = 301;

/** A plan that trucks may leave for another one. The screen updates `now`, and the plan's figures follow. */
export class LocatorPlan extends lightCopy(
  'jobs-locator',
  'job-production-plan',
  ['jobName', 'jobNumber', 'colorHex', 'timeZoneId', 'status', 'isOnHold', 'startAt'],
  {
    jobSite: belongsTo('job-site', { sync: true }),
    broker: belongsTo('broker', { sync: true }),
    customer: belongsTo('customer', { sync: true }),
    actualSupplyDemandBalance: belongsTo('job-production-plan-supply-demand-balance', { sync: true }),
    zombieJob: belongsTo('job', { sync: true }),
    startSite: belongsTo(['job-site', 'material-site'], { sync: true }),
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', {
      inverse: 'jobProductionPlan',
      sync: true,
    }),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', { sync: true }),
    jobProductionPlanMaterialSites: hasMany('job-production-plan-material-site', { sync: true }),
    jobProductionPlanSegments: hasMany('job-production-plan-segment', { sync: true }),
    jobProductionPlanTrailerClassifications: hasMany('job-production-plan-trailer-classification', {
      sync: true,
    }),
  },
) {
  @tracked accessor now: Date = this.use(Server).now();
  /** The site to which moved trucks are sent, if the user has chosen another one than the plan's start site. */
  @tracked accessor selectedStartSite:
    | RecordOf<'jobs-locator.job-site' | 'jobs-locator.material-site'>
    | undefined;

  readonly cachedMovementImpacts = new Map<string, MovementImpact>();

  // Sites and trucks

  @cached get materialSites(): RecordOf<'jobs-locator.material-site'>[] {
    return uniq(compact(this.jobProductionPlanMaterialTypes.map((material) => material.materialSite)));
  }

  /** The plan's trucks. Shifts that were only offered to the branch, or refused, are left out. */
  @cached get brokerShifts(): LocatorShift[] {
    return this.tenderJobScheduleShifts.filter((shift) => shift.isWorking);
  }

  /** The trailer classes of the plan's trucks. */
  @cached get shiftTrailerClassifications(): RecordOf<'jobs-locator.trailer-classification'>[] {
    return uniq(compact(this.brokerShifts.map((shift) => shift.trailerClassification)));
  }

  /** The trailer classes that the plan accepts, then their equivalents. */
  get trailerClassificationIds(): string[] {
    const links = this.jobProductionPlanTrailerClassifications;

    return uniq([
      ...compact(links.map((link) => link.trailerClassificationId)),
      ...links.flatMap((link) => link.trailerClassificationEquivalentIds).map(String),
    ]);
  }

  /** The trucks whose drivers work five hours at most today. */
  @cached get shiftsWithLessThanFiveHoursOfWork(): LocatorShift[] {
    const candidates = this.brokerShifts.filter(
      (shift) => shift.truckerShiftSet?.hasMultipleShifts === false,
    );
    const isShort = (from: Maybe<Date>, until: Maybe<Date>) =>
      !!from && !!until && Math.trunc(minutesBetween(from, until)) < SHORT_MINUTES;
    const { plannedEndAt, remainingTimeInMinutes: rest } = this;
    const now = this.use(Server).now();

    return uniq([
      ...candidates.filter((shift) => shift.timeCardEndAt && shift.minutesWorked < SHORT_MINUTES),
      ...candidates.filter((shift) => !shift.minutesWorked && isShort(shift.startAt, plannedEndAt)),
      ...(rest > 0 && rest < SHORT_MINUTES
        ? candidates.filter((shift) =>
            isShort(shift.readyToWorkEvent?.occurredAt ?? shift.startAt, addMinutes(now, rest)),
          )
        : []),
    ]);
  }

  // Loads

  /** The tickets that count, oldest first. */
  @cached get materialTransactions(): RecordOf<'jobs-locator.material-transaction'>[] {
    const tickets = this.brokerShifts
      .flatMap((shift) => shift.tickets)
      .filter((ticket) => ticket.isQuantifiable);

    return sortBy(tickets, (ticket) => ticket.transactionAt?.getTime());
  }

  get transactions(): RecordOf<'jobs-locator.material-transaction'>[] {
    return this.materialTransactions;
  }

  get tons(): number {
    return this.transactions.at(-1)?.tonsTotal ?? 0;
  }

  get averageCycleTime(): number | null {
    return mean(compact(this.transactions.map((ticket) => ticket.cycleMinutes)));
  }

  get plannedCycleTime(): number | null {
    return mean(compact(this.jobProductionPlanSegments.map((segment) => segment.netProductiveCycleMinutes)));
  }

  // The rate and the end of the work

  get remainingQuantity(): number {
    return Math.max(0, this.quantity - this.tons);
  }

  get plannedEndAt(): Date | undefined {
    const minutes = sumBy(this.jobProductionPlanSegments, 'plannedMinutes');

    return this.startAt && minutes ? addMinutes(this.startAt, minutes) : undefined;
  }

  /** In tons an hour, like the other rates. */
  get plannedProductionRate(): number | undefined {
    const minutes = sumBy(this.jobProductionPlanSegments, 'plannedMinutes');

    return minutes && this.quantity ? (this.quantity / minutes) * 60 : undefined;
  }

  get currentProductionRate(): number | undefined {
    return this.productionRateTrendEquation && 60 / this.productionRateTrendEquation.minutesPerTon;
  }

  /** How much one truck more or fewer changes the rate, in percent. */
  get productionRatePerTruck(): number | undefined {
    return this.brokerShifts.length > 0 ? 100 / this.brokerShifts.length : undefined;
  }

  get remainingTimeInMinutes(): number {
    const rate = this.currentProductionRate ?? this.plannedProductionRate;

    return rate ? (this.remainingQuantity / rate) * 60 : 0;
  }

  /** The time since which no load has come, if that is over an hour ago and work is left. */
  get idleSince(): Date | undefined {
    const since = this.transactions.at(-1)?.at ?? this.startAt;
    const isIdle = since && this.remainingQuantity > 0 && minutesBetween(since, this.now) > IDLE_MINUTES;

    return isIdle ? since : undefined;
  }

  /** Undefined while no loads come. Otherwise the estimated end would move on with the clock. */
  get estimatedEndAt(): Date | undefined {
    return this.idleSince ? undefined : this.endAtRateRaisedBy(0);
  }

  @cached get productionRateTrendEquation(): Trend | undefined {
    const loads = this.transactions.flatMap(({ at, tonsTotal = 0 }) => (at ? { at, tonsTotal } : []));

    return trendOf(loads, this.brokerShifts.length, { mostMinutesPerTon: 1 });
  }

  get estimatedEndAtWithTruckAddition(): Date | undefined {
    return this.endWithTrucks(1);
  }

  get estimatedEndAtWithTruckRemoval(): Date | undefined {
    return this.endWithTrucks(-1);
  }

  // Ways to the plan

  /** Returns miles. */
  @lazy get getDistanceTask(): Task<Maybe<number>, [from: Point, to: Point]> {
    return task(this as LocatorPlan, function* (from: Point, to: Point): Flow<Maybe<number>> {
      const meters = yield* this.lookUp(from, to, 'distance', 'isLoadingDistance', () =>
        this.use(GoogleMapsService).getDistance(from, to),
      );

      return metersToMiles(meters);
    });
  }

  /** Returns minutes. */
  @lazy get getDrivingTimeTask(): Task<Maybe<number>, [from: Point, to: Point]> {
    return task(this as LocatorPlan, function* (from: Point, to: Point): Flow<Maybe<number>> {
      return yield* this.lookUp(from, to, 'drivingTime', 'isLoadingDrivingTime', () =>
        this.use(GoogleMapsService).getDrivingTime(from, to),
      );
    });
  }

  /** In tons. If segments place the materials, the plant and the trucks go by them. */
  private get quantity(): number {
    return (
      sumBy(this.jobProductionPlanSegments, 'quantity') ||
      sumBy(this.jobProductionPlanMaterialTypes, tonsOfMaterial)
    );
  }

  private endWithTrucks(change: 1 | -1): Date | undefined {
    const { productionRatePerTruck: share, actualSupplyDemandBalance: balance } = this;
    const surplus = balance?.surplusNoOfTrucks;
    if (!isPresent(share) || surplus === undefined || surplus >= 1) return undefined;

    return this.endAtRateRaisedBy(change * share);
  }

  /**
   * Estimates when the remaining tons are hauled if the rate rises by `percent`. Counts from now, or from the start if the plan
   * has not begun.
   */
  private endAtRateRaisedBy(percent: number): Date | undefined {
    const { remainingQuantity } = this;
    const rate = this.currentProductionRate ?? this.plannedProductionRate;

    // Without its only truck the work would never end.
    const changedRate = (rate ?? 0) * (1 + percent / 100);
    if (remainingQuantity <= 0 || changedRate <= 0) return undefined;

    const now = this.use(Server).now();
    const isUnderWay = this.tons > 0 || (this.startAt && now >= this.startAt);
    const from = isUnderWay ? now : this.startAt;

    return from ? addMinutes(from, (remainingQuantity / changedRate) * 60) : undefined;
  }

  /** Asks the maps for a distance or a driving time. Calls for the same way share one response for five minutes. */
  private *lookUp(
    from: Point,
    to: Point,
    key: 'distance' | 'drivingTime',
    flag: 'isLoadingDistance' | 'isLoadingDrivingTime',
    ask: () => Run<number | null>,
  ): Flow<Maybe<number>> {
    const [start, end] = [latLngOf(from), latLngOf(to)];
    if (!start || !end) return undefined;

    const way = [start.lat, start.lng, end.lat, end.lng].join('-');
    const impact = this.cachedMovementImpacts.get(way) ?? observable<MovementImpact>({});
    this.cachedMovementImpacts.set(way, impact);

    yield* waitUntil(() => !impact[flag]);
    const server = this.use(Server);
    const isFresh = impact.loadedAt && minutesBetween(impact.loadedAt, server.now()) < FRESH_FOR_MINUTES;
    if (isFresh && isPresent(impact[key])) return impact[key];

    impact[flag] = true;
    try {
      impact[key] = yield* ask();
      impact.loadedAt = server.now();
    } finally {
      impact[flag] = false;
    }

    return impact[key];
  }
}
