import { belongsTo, dateTime, hasMany, list, meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopy } from '@data/records/record';
import { isCountedTicket } from '@lib/hauling/tickets';
import type { Maybe } from '@lib/values/presence';

type Site =
  | RecordOf<'material-site-monitoring.job-site'>
  | RecordOf<'material-site-monitoring.material-site'>;

export class SitePlannedShift extends lightCopy(
  'material-site-monitoring',
  'job-schedule-shift',
  ['startAt', 'cancelledAt', 'expectedMaterialTransactionCount', 'expectedMaterialTransactionTons'],
  { startSite: belongsTo(['job-site', 'material-site'], { sync: true }) },
) {
  get isNotCancelled(): boolean {
    return !this.cancelledAt;
  }
}

export class SiteTenderShift extends lightCopy(
  'material-site-monitoring',
  'tender-job-schedule-shift',
  ['startAt', 'timeZoneId', 'cancelledAt', 'sellerOperationsContactAssignedAt'],
  {
    tender: belongsTo('tender', { polymorphic: true, sync: true }),
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    readyToWork: belongsTo('service-event', { sync: true, readOnly: true }),
    shiftFeedbacks: hasMany('shift-feedback', { sync: true }),
    truckerShiftSet: belongsTo('trucker-shift-set', { sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    trailer: belongsTo('trailer', { sync: true }),
    acceptedTrucker: belongsTo('trucker', { sync: true, readOnly: true }),
    materialTransactions: hasMany('material-transaction', { sync: true, readOnly: true }),
    expectedTimeOfArrivals: hasMany('expected-time-of-arrival', { sync: true }),
  },
) {
  /** Whether the truck will come. If the shift was cancelled, its tender may still be "accepted". */
  get isAccepted(): boolean {
    return !this.cancelledAt && !!this.tender?.isAccepted;
  }

  get startSite(): Maybe<Site> {
    return this.jobScheduleShift?.startSite;
  }

  get checkedInAt(): Maybe<Date> {
    return this.readyToWork?.occurredAt;
  }
}

export class SiteTender extends lightCopy(
  'material-site-monitoring',
  'tender',
  ['status'],
  {},
  {
    polymorphicTypes: ['material-site-monitoring.broker-tender', 'material-site-monitoring.customer-tender'],
  },
) {
  get isAccepted(): boolean {
    return this.status === 'accepted' || this.status === 'sourced';
  }
}

export class SiteBrokerTender extends lightCopy(
  'material-site-monitoring',
  'broker-tender',
  [],
  {},
  { extends: SiteTender },
) {}

export class SiteCustomerTender extends lightCopy(
  'material-site-monitoring',
  'customer-tender',
  [],
  {},
  { extends: SiteTender },
) {}

/** A driver's check-in. */
export class SiteCheckIn extends lightCopy(
  'material-site-monitoring',
  'service-event',
  ['occurredAt', 'milesToStartSite'],
  {
    createdBy: belongsTo('user', { sync: true, readOnly: true }),
  },
) {}

export class SiteArrivalEstimate extends lightCopy(
  'material-site-monitoring',
  'expected-time-of-arrival',
  ['expectedAt', 'note', 'unsure'],
  {
    createdAt: dateTime({ readOnly: true }),
    createdBy: belongsTo('user', { sync: true }),
  },
) {}

export class SiteShiftFeedback extends lightCopy(
  'material-site-monitoring',
  'shift-feedback',
  ['rating', 'note', 'createdAt', 'createdByBot'],
  {
    reason: belongsTo('shift-feedback-reason', { sync: true }),
    createdBy: belongsTo('user', { sync: true }),
  },
) {
  get isNegative(): boolean {
    return (this.rating ?? 5) < 5;
  }
}

export class SiteDriverDay extends lightCopy('material-site-monitoring', 'trucker-shift-set', [], {
  orderedShiftIds: list<number | string>({ readOnly: true }),
}) {}

export class SiteTrailer extends lightCopy('material-site-monitoring', 'trailer', ['number'], {
  meta: meta<{ raw_truck_name_statistics: readonly { raw_truck_name: string }[] }>(),
}) {
  /** The names that scales have for this truck, with the most common one first. */
  get rawTruckNameStatistics() {
    return this.meta.raw_truck_name_statistics ?? [];
  }

  get mostCommonRawTruckName(): string | null {
    return this.rawTruckNameStatistics[0]?.raw_truck_name ?? null;
  }
}

export class SiteShiftTicket extends lightCopy(
  'material-site-monitoring',
  'material-transaction',
  ['transactionAt', 'status', 'isVoided'],
  {
    meta: meta<{ material_type_display_name: string }>(),
  },
) {
  get isCounted(): boolean {
    return isCountedTicket(this);
  }

  get materialTypeDisplayName(): string | undefined {
    return this.meta.material_type_display_name;
  }
}
