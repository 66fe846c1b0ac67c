import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { toNumber } from '@lib/numbers/parse-number';
import { compact, type Maybe } from '@lib/values/presence';
import { milesBetweenSites } from '@platform/maps/geometry';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { arrivalEstimateOf } from '@records/shift-changes/arrival-estimate-of';
import { isCheckInOnTime } from '@records/shifts/check-in-window';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'active-shifts-only';
const INCLUDED = { sync: true } as const;
const PLACE = ['name', 'addressLatitude', 'addressLongitude'] as const;

/** A row of the active shifts board. */
export class ActiveShift extends lightCopy(
  FOLDER,
  'job-schedule-shift',
  [
    'startAt',
    'timeZoneId',
    'expectedMaterialTransactionCount',
    'expectedMaterialTransactionTons',
    'startSiteType',
    'isManaged',
    'isPlannedProductive',
    'meta',
  ],
  {
    job: belongsTo('job', INCLUDED),
    startSite: belongsTo(['job-site', 'material-site'], INCLUDED),
    customer: belongsTo('customer', INCLUDED),
    broker: belongsTo('broker', INCLUDED),
    acceptedTrucker: belongsTo('trucker', { ...INCLUDED, alias: 'trucker' }),
    acceptedDriver: belongsTo('user', INCLUDED),
    readyToWork: belongsTo('service-event', INCLUDED),
    acceptedBrokerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', INCLUDED),
    acceptedCustomerTenderJobScheduleShift: belongsTo('tender-job-schedule-shift', INCLUDED),
  },
  { is: ['has-shift-progress'] },
) {
  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }

  get acceptedBrokerShift(): ActiveWorkingShift | null {
    return this.acceptedBrokerTenderJobScheduleShift;
  }

  get jobProductionPlan(): ActivePlan | null {
    return this.job?.jobProductionPlan ?? null;
  }

  get jobProductionPlanId() {
    return this.job?.jobProductionPlanId;
  }

  get materialSite(): ActiveMaterialSite | undefined {
    return this.job?.materialSite;
  }

  get materialSiteId() {
    return this.materialSite?.id;
  }

  get currentUserCanTakeAction() {
    return this.meta.current_user_can_take_action;
  }

  get readyToWorkAt(): Maybe<Date> {
    return this.readyToWork?.occurredAt;
  }

  get isOnTime(): boolean {
    return isCheckInOnTime(this.readyToWorkAt, this.startAt);
  }
}

export class ActiveWorkingShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'sellerOperationsContactAssignedAt', 'materialTransactionTonsMax', 'meta'],
  {
    tractor: belongsTo('tractor', INCLUDED),
    expectedTimeOfArrivals: hasMany('expected-time-of-arrival', INCLUDED),
    currentDriverAssignmentAcknowledgements: hasMany('driver-assignment-acknowledgement', INCLUDED),
    productionIncidents: hasMany('production-incident', INCLUDED),
  },
  { is: ['has-driver-experience'] },
) {
  get tons(): number | null {
    return toNumber(this.meta.total_accepted_tons);
  }

  get loadCountAccepted(): number | null {
    return toNumber(this.meta.total_accepted_transactions);
  }

  get expectedTimeOfArrival(): ActiveArrival | undefined {
    return arrivalEstimateOf(this);
  }

  get isDown(): boolean {
    return withoutAbandoned(this.productionIncidents).some(({ isDownTime, endAt }) => isDownTime && !endAt);
  }
}

export class ActiveJob extends lightCopy(FOLDER, 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', INCLUDED),
  jobScheduleShifts: hasMany('job-schedule-shift', INCLUDED),
  materialSites: hasMany('material-site', INCLUDED),
}) {
  get materialSiteIds(): readonly string[] {
    return this.idsOf('materialSites');
  }

  get materialSite(): ActiveMaterialSite | undefined {
    return this.materialSites[0];
  }
}

export class ActivePlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['jobName', 'jobNumber', 'status', 'isOnHold'],
  {
    planner: belongsTo('user', INCLUDED),
    jobSite: belongsTo('job-site', INCLUDED),
    jobProductionPlanMaterialSites: hasMany('job-production-plan-material-site', INCLUDED),
    materialSites: hasMany('material-site', INCLUDED),
  },
) {
  /** The distance from the job site to its farthest plant, in whole miles. Undefined if no distance is known. */
  @cached get maxDistanceBetweenSites(): number | undefined {
    const miles = compact(this.materialSites.map((site) => milesBetweenSites(site, this.jobSite)));
    return miles.length > 0 ? Math.ceil(Math.max(...miles)) : undefined;
  }
}

export class ActivePlanSite extends lightCopy(
  FOLDER,
  'job-production-plan-material-site',
  ['calculatedTravelMinutes'],
  { materialSite: belongsTo('material-site', INCLUDED) },
) {}

export class ActiveArrival extends lightCopy(FOLDER, 'expected-time-of-arrival', [
  'createdAt',
  'expectedAt',
  'note',
]) {}
export class ActiveAcknowledgement extends lightCopy(FOLDER, 'driver-assignment-acknowledgement', [], {
  driver: belongsTo('user', INCLUDED),
  createdBy: belongsTo('user', INCLUDED),
}) {}
export class ActiveUser extends lightCopy(
  FOLDER,
  'user',
  ['name', 'mobileNumber', 'mobileNumberFormatted', 'hasDevice'],
  {},
  { is: ['has-driver-facts'] },
) {}
export class ActiveJobSite extends lightCopy(FOLDER, 'job-site', PLACE, {}, { is: ['has-coordinates'] }) {}
export class ActiveMaterialSite extends lightCopy(
  FOLDER,
  'material-site',
  PLACE,
  {},
  { is: ['has-coordinates'] },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  broker: ['companyName', 'canCustomersSeeDriverContactInformation'],
  trucker: ['companyName', 'manageDriverAssignmentAcknowledgement'],
  'production-incident': ['startAt', 'endAt', 'status', 'isDownTime'],
  'liability-incident': ['startAt', 'endAt', 'status', 'netImpactMinutes', 'netImpactDollars', 'isDownTime'],
  'service-event': ['occurredAt', 'milesToStartSite', 'viaGps', 'viaMaterialTransactionAcceptance'],
  tractor: ['plateNumber'],
  customer: ['companyName'],
});
