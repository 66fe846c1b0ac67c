import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { belongsTo, dateTime, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { dayOf, daysApart } from '@lib/dates/day';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { type Zone } from '@lib/dates/zone';
import { type HourlyRate, hourlyRates } from '@lib/hauling/hourly-rates';
import { averageLoad } from '@lib/hauling/tickets';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { mean, sumBy } from '@lib/numbers/statistics';
import { pluralize } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { defaultDensity } from '@records/plans/materials/default-density';
import { zoneOf } from '@records/zones/zone-of';
import { plannedTonsAt, type TimedSegment, timedSegments } from '../production/planned-quantity';
import { type ProjectedLoad, projectedRate, projectLoads } from '../production/projection';
import { type Trend, trendOf } from '../production/trend';
import { cycleMinutesOf } from '../production/truck-activity';
import type { MonitoredIncident } from './monitored-incidents';
import type { MonitoredBroadcast, MonitoredSegment } from './monitored-plan-parts';
import type { MonitoredMaterialSite, MonitoredUnit } from './monitored-references';
import type { MonitoredShift } from './monitored-shift';
import type { CountedTicket } from './monitored-ticket';

/**
 * A plan with the fields that the live monitor needs. A poll loads only tickets, shifts and incidents, so the figures are
 * calculated from them.
 */
export class MonitoredPlan extends lightCopy(
  'job-production-plan-monitoring',
  'job-production-plan',
  [
    'jobName',
    'jobNumber',
    'status',
    'startOn',
    'startTime',
    'startAt',
    'calculatedMaterialSiteStartAt',
    'timeZoneId',
    'goodEnoughTimeZoneId',
    'isLive',
    'isOnHold',
    'onHoldComment',
    'plannedTons',
    'tonsPerCycle',
    'isAnySegmentValidForAreaMeasurements',
    'materialSiteWaitingMinutesMean',
    'jobSiteWaitingMinutesMean',
    'explicitJobSiteProximityMiles',
    'explicitMaterialSiteProximityMiles',
    'observedPossibleCycleMinutes',
    'lockObservedPossibleCycleMinutes',
    'meta',
  ],
  {
    endAt: dateTime({ readOnly: true }),
    customer: belongsTo('customer', { sync: true }),
    project: belongsTo('project', { sync: true }),
    jobSite: belongsTo('job-site', { sync: true }),
    jobProductionPlanJobSiteLocationEstimate: belongsTo('job-production-plan-job-site-location-estimate', {
      sync: true,
      readOnly: true,
    }),
    driverMovementObservation: belongsTo('driver-movement-observation', { sync: true, readOnly: true }),
    jobs: hasMany('job', { sync: true }),
    jobProductionPlanSegments: hasMany('job-production-plan-segment', { sync: true }),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', { sync: true }),
    jobProductionPlanMaterialSites: hasMany('job-production-plan-material-site', { sync: true }),
    jobProductionPlanDisplayUnitOfMeasures: hasMany('job-production-plan-display-unit-of-measure', {
      sync: true,
    }),
    jobProductionPlanBroadcastMessages: hasMany('job-production-plan-broadcast-message', { sync: true }),
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { sync: true, readOnly: true }),
    materialTransactions: hasMany('material-transaction', { sync: true, readOnly: true }),
    incidents: hasMany('incident', { sync: true, readOnly: true }),
    assignedLaborers: hasMany('laborer', { sync: true, readOnly: true }),
  },
) {
  /** The time of the last load. Use it instead of the clock, so that all figures are from the same moment. */
  @tracked accessor lastRefreshedAt = this.use(Clock).now();

  // The values that the user tries out in the projection. They are never saved.
  @tracked accessor cutOffPlanTons: number | null = null;
  @tracked accessor cutOffPlanTime: Date | null = null;
  @tracked accessor cutOffAvgCycleMinutes: number | null = null;
  /** The tons per hour that the user has typed. `cutOffAvgCycleMinutes` is calculated from them. */
  @tracked accessor cutOffTargetRate: number | null = null;
  @tracked accessor shiftsExcludedFromCutOffCalculationIds: readonly string[] = [];

  get zone(): Zone {
    return zoneOf(this);
  }

  /**
   * Whether the plan is live, has yet to begin today, or may run late. An `isLive` from before the work is still false when it
   * begins, because only a full load brings a new one.
   */
  get mayBeLive(): boolean {
    const { isLive, status, startOn } = this;
    const today = dayOf(this.use(Clock).now(), this.zone);

    return !!isLive || (status === 'approved' && !!startOn && [0, 1].includes(daysApart(startOn, today)));
  }

  get routeParams(): Record<'branch_id' | 'customer_id' | 'job_production_plan_id', string> {
    return {
      branch_id: this.customer?.brokerId ?? '',
      customer_id: this.customerId ?? '',
      job_production_plan_id: this.id,
    };
  }

  @cached get transactions(): CountedTicket[] {
    const counted = this.materialTransactions.filter((ticket): ticket is CountedTicket => ticket.isCounted);

    return sortBy(counted, ({ transactionAt }) => Number(transactionAt));
  }

  get validMaterialTransactions(): CountedTicket[] {
    return this.transactions;
  }

  get firstTransactionAt(): Date | undefined {
    return this.transactions[0]?.transactionAt;
  }

  get lastTransactionAt(): Date | undefined {
    return this.transactions.at(-1)?.transactionAt;
  }

  /** The plan's tons at each ticket, including that ticket. */
  @cached get tonsTotals(): ReadonlyMap<CountedTicket, number> {
    let total = 0;

    return new Map(this.transactions.map((ticket) => [ticket, (total += ticket.tons)]));
  }

  @cached get tons(): number {
    return sumBy(this.transactions, 'tons');
  }

  get tonsAvg(): number {
    return averageLoad(this.transactions) ?? 0;
  }

  @cached get cycleMinsAvg(): number | null {
    return mean(this.brokerShifts.flatMap((shift) => cycleMinutesOf(shift.transactions)));
  }

  @cached get actualProductionData(): HourlyRate[] {
    return hourlyRates(this.transactions);
  }

  /**
   * The plan's working shifts. A poll also finds new shifts, which the plan's own list lacks, so this looks for them by their
   * job.
   */
  @cached get brokerShifts(): MonitoredShift[] {
    const jobIds = this.idsOf('jobs');
    const ofJobs = this.use(Store)
      .peekAll('job-production-plan-monitoring.tender-job-schedule-shift')
      .filter(({ jobScheduleShift }) => jobIds.includes(jobScheduleShift?.jobId ?? ''));

    return sortBy(
      uniq([...this.tenderJobScheduleShifts, ...ofJobs]).filter(({ isWorking }) => isWorking),
      ({ startAt }) => Number(startAt),
    );
  }

  get brokerShiftCount(): number {
    return this.brokerShifts.length;
  }

  @cached get listedIncidents(): MonitoredIncident[] {
    const all = uniq([...this.incidents, ...this.brokerShifts.flatMap(({ incidents }) => incidents)]);

    return sortBy(withoutAbandoned(all), ({ startAt }) => Number(startAt));
  }

  /** The broadcasts that nobody has hidden, in the order in which they were sent. */
  get listedBroadcasts(): MonitoredBroadcast[] {
    const shown = this.jobProductionPlanBroadcastMessages.filter(({ isHidden }) => !isHidden);

    return sortBy(shown, 'createdAt');
  }

  @cached get segments(): TimedSegment<MonitoredSegment>[] {
    return this.startAt
      ? timedSegments(sortBy(this.jobProductionPlanSegments, 'sequenceIndex'), this.startAt)
      : [];
  }

  get plannedEndAt(): Maybe<Date> {
    return this.segments.at(-1)?.endAt ?? this.endAt;
  }

  /**
   * The tons that the plan should have delivered by now. If the segments have no tons, the planned tons are spread evenly over
   * the plan's hours. Undefined if the plan has no start time or no planned tons, because then nobody knows what is due.
   */
  get tonsDue(): number | undefined {
    const { segments, startAt, endAt, plannedTons: quantity, lastRefreshedAt } = this;
    if (segments.at(-1)?.endQuantity) return plannedTonsAt(segments, lastRefreshedAt);
    if (!startAt || !endAt || !quantity) return undefined;

    const wholeDay = { quantity, plannedMinutes: wholeMinutesBetween(startAt, endAt) };
    return plannedTonsAt(timedSegments([wholeDay], startAt), lastRefreshedAt);
  }

  @cached get materialSites(): MonitoredMaterialSite[] {
    return compact(this.jobProductionPlanMaterialSites.map(({ materialSite }) => materialSite));
  }

  get projectedCycleMinutes(): number | null {
    return this.cutOffAvgCycleMinutes || this.cycleMinsAvg;
  }

  @cached get projectedTransactions(): ProjectedLoad<MonitoredShift>[] {
    const excluded = this.shiftsExcludedFromCutOffCalculationIds;

    return projectLoads(
      this.brokerShifts.filter(({ id, isActive }) => isActive && !excluded.includes(id)),
      {
        tons: this.tons,
        tonsAvg: this.tonsAvg,
        target: this.cutOffPlanTons ?? this.plannedTons ?? 0,
        cycleMinutes: this.projectedCycleMinutes,
        now: this.lastRefreshedAt,
        cutOffAt: this.cutOffPlanTime,
      },
    );
  }

  get projectedProductionRate(): number | undefined {
    return projectedRate(
      this.projectedTransactions,
      this.tons,
      this.lastTransactionAt ?? this.lastRefreshedAt,
    );
  }

  @cached get productionRateTrendEquation(): Trend | undefined {
    const loads = [...this.tonsTotals].map(([{ transactionAt: at }, tonsTotal]) => ({ at, tonsTotal }));

    return trendOf(loads, this.brokerShiftCount);
  }

  /** The planned cycle minutes without the unproductive minutes. Null if no segment has unproductive minutes. */
  get plannedProductiveCycleMinutes(): number | null {
    return this.jobProductionPlanSegments.some((segment) => segment.plannedUnproductiveMinutesPerHour)
      ? this.meanCycleOf((segment) => segment.plannedProductiveCycleMinutes)
      : null;
  }

  /** The planned cycle minutes, with the unproductive ones. Null if the segments do not say how long a cycle takes. */
  get plannedCycleMinutes(): number | null {
    return this.meanCycleOf(({ meta }) => meta.net_productive_cycle_minutes ?? 0);
  }

  get defaultLbsPerCubicFoot(): number {
    return defaultDensity(this);
  }

  @cached get preferredDisplayUnitOfMeasure(): MonitoredUnit | undefined {
    const units = sortBy(this.jobProductionPlanDisplayUnitOfMeasures, 'importance').map(
      ({ unitOfMeasure }) => unitOfMeasure,
    );

    return compact(units).find(
      ({ metric }) => metric !== 'area' || this.isAnySegmentValidForAreaMeasurements,
    );
  }

  /** The unit in which the monitor shows quantities, and how many of it are a ton. */
  @cached get display(): { unit: string; perTon: number } {
    const unit = this.preferredDisplayUnitOfMeasure;
    const perTon = unit?.convertQuantityToMetric({ quantity: 1, plan: this });

    return unit?.name && perTon
      ? { unit: pluralize(unit.name.toLowerCase()), perTon }
      : { unit: 'tons', perTon: 1 };
  }

  private meanCycleOf(minutesOf: (segment: MonitoredSegment) => number): number | null {
    const segments = this.jobProductionPlanSegments.filter(({ meta }) => meta.net_productive_cycle_minutes);
    const minutes = sumBy(segments, 'plannedMinutes');
    const weighted = sumBy(segments, (segment) => (segment.plannedMinutes ?? 0) * minutesOf(segment));

    return minutes > 0 ? weighted / minutes : null;
  }
}
