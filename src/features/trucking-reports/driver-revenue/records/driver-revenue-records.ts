import { belongsTo, hasMany, meta, string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { latest } from '@lib/dates/compare-dates';
import { dayOf } from '@lib/dates/day';
import { formatJobLabel } from '@lib/labels/job-labels';
import type { ShortfallCalculationDetails, ShortfallGroup } from '@records/driver-days/shortfall-groups';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'driver-revenue-report';

export class RevenueDriverDay extends lightCopy(
  FOLDER,
  'trucker-shift-set',
  ['startOn', 'earliestStartAt', 'timeZoneId', 'trucker', 'trailer', 'tractor'],
  {
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', { inverse: 'truckerShiftSet', sync: true }),
    meta: meta<{ shortfall_calculation_details: ShortfallCalculationDetails }>(),
  },
) {
  /**
   * The minimums that the branch guarantees to the trucker. The minimums that the customer guarantees do not count, because the
   * trucker does not get them.
   */
  get shortfallCalculationDetails(): readonly ShortfallGroup[] {
    return this.meta.shortfall_calculation_details?.[1]?.broker ?? [];
  }

  get hasMultipleShifts(): boolean {
    return this.tenderJobScheduleShifts.length > 1;
  }

  get tjssTimeCards(): RevenueCard[] {
    return this.tenderJobScheduleShifts.flatMap((shift) => shift.timeCards);
  }

  get formattedEarliestStartAt(): string {
    return this.earliestStartAt ? dayOf(this.earliestStartAt, zoneOf(this)) : '';
  }
}

export class RevenueShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['timeZoneId', 'cancelledAt'],
  {
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    trailer: belongsTo('trailer', { sync: true }),
    truckerShiftSet: belongsTo('trucker-shift-set', { inverse: 'tenderJobScheduleShifts', sync: true }),
    acceptedTrucker: belongsTo('trucker', { sync: true }),
    timeCards: hasMany('time-card', { inverse: 'tenderJobScheduleShift', sync: true }),
    tractor: belongsTo('tractor', { sync: true }),
  },
) {
  get jobProductionPlan() {
    return this.jobScheduleShift?.job?.jobProductionPlan ?? null;
  }

  /** The billed lines of all time cards of the shift, without shortfalls. */
  get allSTUOMQs(): RevenueLine[] {
    return this.timeCards.flatMap((card) => card.nonShortFallServiceTypeUnitOfMeasureQuantities);
  }

  get hasMultipleSTUOMQs(): boolean {
    return this.allSTUOMQs.length > 1;
  }

  get formattedJobName(): string {
    return this.jobProductionPlan ? formatJobLabel(this.jobProductionPlan) : 'No plan';
  }

  /** The day on which the shift starts, in the time zone of the job. */
  get startsOn(): string {
    const startAt = this.jobScheduleShift?.startAt;

    return startAt ? dayOf(startAt, zoneOf(this)) : '';
  }
}

export class RevenueCard extends lightCopy(FOLDER, 'time-card', ['status', 'brokerAmount'], {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { inverse: 'timeCards', sync: true }),
  timeCardStatusChanges: hasMany('time-card-status-change', { sync: true }),
  serviceTypeUnitOfMeasureQuantities: hasMany('service-type-unit-of-measure-quantity', {
    inverse: 'quantifies',
    sync: true,
  }),
  driver: belongsTo('user'),
  invoices: hasMany('invoice', { sync: true }),
}) {
  /** The time when the card was last submitted, approved or rejected. */
  get lastStatusChange(): Date | undefined {
    return latest(this.timeCardStatusChanges.map(({ changedAt }) => changedAt)) ?? undefined;
  }

  get nonShortFallServiceTypeUnitOfMeasureQuantities(): RevenueLine[] {
    return this.serviceTypeUnitOfMeasureQuantities.filter(({ isShortfall }) => isShortfall === false);
  }

  get nonZeroServiceTypeUnitOfMeasureQuantities(): RevenueLine[] {
    return this.serviceTypeUnitOfMeasureQuantities.filter(
      ({ isRateOrQuantityZero }) => !isRateOrQuantityZero,
    );
  }
}

export class RevenueLine extends lightCopy(
  FOLDER,
  'service-type-unit-of-measure-quantity',
  ['rateAmountBroker', 'rateStatusBroker', 'quantityBroker', 'amountBroker'],
  {
    serviceTypeUnitOfMeasure: belongsTo('service-type-unit-of-measure', { sync: true }),
    quantifies: belongsTo('time-card', { inverse: 'serviceTypeUnitOfMeasureQuantities', sync: true }),
  },
) {
  /** Whether this line is a shortfall. Undefined until its billable unit is loaded. */
  get isShortfall(): boolean | undefined {
    return this.serviceTypeUnitOfMeasure?.isShortfall;
  }

  get isRateOrQuantityZero(): boolean {
    return this.rateAmountBroker === 0 || this.quantityBroker === 0;
  }
}

export class RevenueBillableUnit extends lightCopy(FOLDER, 'service-type-unit-of-measure', [], {
  serviceType: belongsTo('service-type', { sync: true }),
  unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
}) {
  get isShortfall(): boolean | undefined {
    return this.serviceType?.isShortfall;
  }
}

export class RevenueServiceType extends lightCopy(FOLDER, 'service-type', ['name']) {
  get isShortfall(): boolean {
    return this.name === 'Shortfall';
  }
}

export class RevenueJobShift extends lightCopy(FOLDER, 'job-schedule-shift', ['startAt'], {
  job: belongsTo('job', { sync: true }),
}) {}

export class RevenueJob extends lightCopy(FOLDER, 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

export class RevenueDriver extends lightCopy(FOLDER, 'user', ['name'], {
  truckerMemberships: hasMany('trucker-membership', { sync: true }),
}) {}

export class RevenueOrganization extends lightCopy(FOLDER, 'organization', [], {}, { abstract: true }) {}

export class RevenueTrucker extends lightCopy(FOLDER, 'trucker', [], {}, { extends: RevenueOrganization }) {}

export class RevenueMembership extends lightCopy(FOLDER, 'trucker-membership', [], {
  externalEmployeeId: string,
  organization: belongsTo('organization', { polymorphic: true, sync: true }),
}) {}

export class RevenueInvoice extends lightCopy(FOLDER, 'invoice', ['status'], {}, { abstract: true }) {}

export class RevenueBrokerInvoice extends lightCopy(
  FOLDER,
  'broker-invoice',
  [],
  {},
  { extends: RevenueInvoice },
) {}

export class RevenueTruckerInvoice extends lightCopy(
  FOLDER,
  'trucker-invoice',
  [],
  {},
  { extends: RevenueInvoice },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  'time-card-status-change': ['changedAt'],
  'unit-of-measure': ['name'],
  'job-production-plan': ['jobName', 'jobNumber'],
  trailer: ['number', 'tractor'],
  tractor: ['number'],
});
