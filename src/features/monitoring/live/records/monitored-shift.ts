import { cached } from '@core/reactive/cached';
import { tracked } from '@core/reactive/tracked';
import { belongsTo, hasMany, meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { earliest, latest } from '@lib/dates/compare-dates';
import { wholeMinutesBetween } from '@lib/dates/instant';
import { averageLoad } from '@lib/hauling/tickets';
import { sortBy } from '@lib/lists/sort-by';
import { mean } from '@lib/numbers/statistics';
import { compact, type Maybe } from '@lib/values/presence';
import { latLngOf, latLngOfSite } from '@platform/maps/geometry';
import {
  type ShortfallCalculationDetails,
  type ShortfallGroup,
  visibleShortfalls,
} from '@records/driver-days/shortfall-groups';
import { endAtDateOf } from '@records/time-cards/total-minutes';
import { metersBetween } from '../map/job-site-trail';
import { cycleMinutesOf, isTruckActive, minutesSinceLastLoad } from '../production/truck-activity';
import type { CountedTicket } from './monitored-ticket';

type MonitoredSite = RecordOf<`job-production-plan-monitoring.${'job-site' | 'material-site'}`>;

export class MonitoredShift extends lightCopy(
  'job-production-plan-monitoring',
  'tender-job-schedule-shift',
  ['startAt', 'cancelledAt'],
  {
    tender: belongsTo('tender', { polymorphic: true, sync: true }),
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    truckerShiftSet: belongsTo('trucker-shift-set', { inverse: 'tenderJobScheduleShifts', sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    acceptedTrucker: belongsTo('trucker', { sync: true, readOnly: true }),
    trailer: belongsTo('trailer', { sync: true }),
    tractor: belongsTo('tractor', { sync: true }),
    serviceEvents: hasMany('service-event', { inverse: 'tenderJobScheduleShift', sync: true }),
    shiftFeedbacks: hasMany('shift-feedback', { inverse: 'tenderJobScheduleShift', sync: true }),
    timeCards: hasMany('time-card', { inverse: 'tenderJobScheduleShift', sync: true }),
    trips: hasMany('trip', { inverse: 'tenderJobScheduleShift', sync: true }),
    incidents: hasMany('incident', { sync: true, readOnly: true }),
  },
  { ignoreFields: ['trips'] },
) {
  @cached get jobProductionPlan():
    | RecordOf<'job-production-plan-monitoring.job-production-plan'>
    | undefined {
    const plans = this.use(Store).peekAll('job-production-plan-monitoring.job-production-plan');

    return plans.find((plan) => plan.brokerShifts.includes(this));
  }

  get isWorking(): boolean {
    const { tender } = this;
    const isAccepted = tender?.status === 'accepted' || tender?.status === 'sourced';

    return isAccepted && !this.cancelledAt && tender.isA('job-production-plan-monitoring.broker-tender');
  }

  get label(): string {
    return this.sellerOperationsContact?.name ?? this.acceptedTrucker?.companyName ?? 'No driver';
  }

  @cached get transactions(): CountedTicket[] {
    const all = this.jobProductionPlan?.transactions ?? [];

    return all.filter(({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId === this.id);
  }

  get lastTransactionAt(): Date | undefined {
    return this.transactions.at(-1)?.transactionAt;
  }

  get tonsAvg(): number | null {
    return averageLoad(this.transactions);
  }

  get cycleMinsAvg(): number | null {
    return mean(cycleMinutesOf(this.transactions));
  }

  get readyToWorkAt(): Maybe<Date> {
    return this.serviceEvents.find(({ kind }) => kind === 'ready_to_work')?.occurredAt;
  }

  get timeCardStartAt(): Date | undefined {
    return earliest(this.timeCards.map(({ startAt }) => startAt));
  }

  get timeCardEndAt(): Date | undefined {
    return latest(this.timeCards.map(endAtDateOf));
  }

  get isStartSiteJobSite(): boolean {
    return /^job.?site/i.test(this.jobScheduleShift?.startSiteType ?? '');
  }

  @cached get isActive(): boolean {
    const plan = this.jobProductionPlan;

    return (
      !!plan &&
      isTruckActive(
        this,
        plan.cutOffAvgCycleMinutes || this.cycleMinsAvg || plan.cycleMinsAvg,
        plan.lastRefreshedAt,
      )
    );
  }

  /** Whether the truck's time card has ended. A truck without a new load may only be waiting. */
  get isDone(): boolean {
    return !!this.timeCardEndAt && !this.isActive;
  }

  get minutesSinceLastTransaction(): number | null {
    const plan = this.jobProductionPlan;

    return plan ? minutesSinceLastLoad(this, plan.endAt, plan.lastRefreshedAt) : null;
  }

  get lastProjectedTransaction(): { transactionAt: Date; unloadAt: Date } | undefined {
    return this.jobProductionPlan?.projectedTransactions.findLast(({ shift }) => shift === this);
  }

  get driverDayDurationMinutesUntilLastExpected(): number | undefined {
    const [startAt, last] = [this.truckerShiftSet?.earliestStartAt, this.lastProjectedTransaction];
    const lastRefreshedAt = this.jobProductionPlan?.lastRefreshedAt;
    if (!startAt || !last || !lastRefreshedAt || lastRefreshedAt <= startAt) return undefined;

    return wholeMinutesBetween(startAt, this.timeCardEndAt ?? last.transactionAt);
  }

  /** The plan's site that is nearest to the driver. There is no limit to the distance. */
  get driverNearToSite(): MonitoredSite | undefined {
    const plan = this.jobProductionPlan;

    return plan && this.truckerShiftSet?.nearestOf([...plan.materialSites, plan.jobSite]);
  }
}

export class MonitoredDriverDay extends lightCopy(
  'job-production-plan-monitoring',
  'trucker-shift-set',
  ['earliestStartAt'],
  {
    /** The day's shifts that are loaded. */
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', {
      inverse: 'truckerShiftSet',
      clientOnly: true,
      sync: true,
    }),
    meta: meta<{ shortfall_calculation_details: ShortfallCalculationDetails | null }>(),
  },
) {
  /** The driver's last known position. The map loads it and sets it here. */
  @tracked accessor driverLocationEstimate: RecordOf<'user-location-estimate'> | undefined;

  get customerShortfallCalculationDetails(): readonly ShortfallGroup[] {
    return visibleShortfalls(this, this.meta.shortfall_calculation_details).customer;
  }

  get brokerShortfallCalculationDetails(): readonly ShortfallGroup[] {
    return visibleShortfalls(this, this.meta.shortfall_calculation_details).broker;
  }

  // Whether the customer or the branch guarantees a minimum for this day. The user may not be allowed to see all minimums.

  get hasCustomerConstraints(): boolean {
    return this.customerShortfallCalculationDetails.some((group) => group.is_on_shortfall_tender);
  }

  get hasBrokerConstraints(): boolean {
    return this.brokerShortfallCalculationDetails.some((group) => group.is_on_shortfall_tender);
  }

  get hasConstraints(): boolean {
    return this.hasCustomerConstraints || this.hasBrokerConstraints;
  }

  /** The nearest of the sites to which the driver goes on this day. */
  get driverNearToSite(): MonitoredSite | undefined {
    return this.nearestOf(this.tenderJobScheduleShifts.map((shift) => shift.driverNearToSite));
  }

  /** Returns the site that is nearest to the driver's last known position. */
  nearestOf(sites: readonly Maybe<MonitoredSite>[]): MonitoredSite | undefined {
    const estimate = this.driverLocationEstimate;
    const position = latLngOf({
      latitude: estimate?.lastKnownLatitude,
      longitude: estimate?.lastKnownLongitude,
    });
    if (!position) return undefined;

    return sortBy(compact(sites), (site) => {
      const place = latLngOfSite(site);
      return place ? metersBetween(position, place) : Infinity;
    })[0];
  }
}

export class MonitoredPlannedShift extends lightCopy(
  'job-production-plan-monitoring',
  'job-schedule-shift',
  [
    'startSiteType',
    'dispatchInstructions',
    'isPlannedProductive',
    'expectedMaterialTransactionCount',
    'expectedMaterialTransactionTons',
  ],
  {
    job: belongsTo('job', { sync: true }),
    startSite: belongsTo(['job-site', 'material-site'], { sync: true }),
  },
) {
  get jobProductionPlan() {
    return this.job?.jobProductionPlan;
  }
}

export class MonitoredTender extends lightCopy(
  'job-production-plan-monitoring',
  'tender',
  ['status'],
  {},
  {
    polymorphicTypes: [
      'job-production-plan-monitoring.broker-tender',
      'job-production-plan-monitoring.customer-tender',
    ],
  },
) {}

export class MonitoredBrokerTender extends lightCopy(
  'job-production-plan-monitoring',
  'broker-tender',
  [],
  {},
  { extends: MonitoredTender },
) {}

export class MonitoredCustomerTender extends lightCopy(
  'job-production-plan-monitoring',
  'customer-tender',
  [],
  {},
  { extends: MonitoredTender },
) {}

export class MonitoredTimeCard extends lightCopy(
  'job-production-plan-monitoring',
  'time-card',
  ['status', 'startAt', 'endAt', 'downMinutes', 'totalCustomerHours', 'costAmount', 'revenueAmount'],
  { tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'timeCards', sync: true }) },
) {
  /** What the truck has cost: the customer's amount, or else the trucker's. */
  get truckSpendAmount(): Maybe<number> {
    return this.revenueAmount || this.costAmount;
  }
}

export class MonitoredServiceEvent extends lightCopy(
  'job-production-plan-monitoring',
  'service-event',
  ['kind', 'occurredAt', 'createdAt', 'milesToStartSite'],
  {
    createdBy: belongsTo('user', { sync: true, readOnly: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'serviceEvents' }),
  },
) {
  get sortInFeedBy() {
    return 'occurredAt' as const;
  }
}

export class MonitoredFeedback extends lightCopy(
  'job-production-plan-monitoring',
  'shift-feedback',
  ['rating', 'note', 'createdAt', 'createdByBot'],
  {
    reason: belongsTo('shift-feedback-reason', { sync: true }),
    createdBy: belongsTo('user', { sync: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'shiftFeedbacks' }),
  },
) {
  get sortInFeedBy() {
    return 'createdAt' as const;
  }
}

/** A truck's way from one site to another, with the tickets of its loads. */
export class MonitoredTrip extends lightCopy('job-production-plan-monitoring', 'trip', [], {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'trips', sync: true }),
  materialTransactions: hasMany('material-transaction', { inverse: 'trip', sync: true }),
  origin: belongsTo(['job-site', 'material-site'], { sync: true }),
  destination: belongsTo(['job-site', 'material-site'], { sync: true }),
}) {}
