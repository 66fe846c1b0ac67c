import { belongsTo, hasMany, string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { pickByDate, sortByDate } from '@lib/dates/compare-dates';
import { type Day, dayOf } from '@lib/dates/day';
import { readersZone, type Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { briefAddress } from '@records/addresses/brief-address';
import { openShiftsOf } from '@records/tenders/open-shifts';

const FOLDER = 'trucker-offered-tenders';
const INCLUDED = { sync: true } as const;
const POSITION = ['addressLatitude', 'addressLongitude'] as const;

export class AnyOfferedTender extends lightCopy(
  FOLDER,
  'tender',
  ['status'],
  {
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', INCLUDED),
    job: belongsTo('job', INCLUDED),
    buyer: belongsTo('organization', { polymorphic: true, sync: true }),
    seller: belongsTo('organization', { polymorphic: true, sync: true }),
  },
  { abstract: true },
) {
  get hasFlexibleShifts(): boolean {
    return this.openShifts.some(({ isFlexible }) => isFlexible);
  }

  /** Earliest first. */
  get openShifts(): OfferedShift[] {
    return sortByDate(openShiftsOf(this), 'startAt');
  }

  /** If the tender was cancelled, this is the earliest of the cancelled shifts. */
  get earliestTenderJobScheduleShift(): OfferedShift | undefined {
    return this.openShifts[0] ?? pickByDate(this.tenderJobScheduleShifts, 'startAt', 'earliest');
  }

  get startAt(): Maybe<Date> {
    return this.earliestTenderJobScheduleShift?.startAt;
  }

  get timeZoneId(): Maybe<Zone> {
    return this.earliestTenderJobScheduleShift?.timeZoneId;
  }

  /** The day in the device's time zone, not in that of the job. */
  get startOn(): Maybe<Day> {
    return this.startAt && dayOf(this.startAt, readersZone(this.use(Clock)));
  }
}

export class OfferedTender extends lightCopy(FOLDER, 'broker-tender', [], {}, { extends: AnyOfferedTender }) {
  get truckerId(): Maybe<string> {
    return this.sellerId;
  }
}

export class OfferedCustomerTender extends lightCopy(
  FOLDER,
  'customer-tender',
  [],
  {},
  { extends: AnyOfferedTender },
) {}

export class OfferedShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['startAt', 'timeZoneId', 'cancelledAt'],
  {
    jobScheduleShift: belongsTo('job-schedule-shift', INCLUDED),
    lineupTrailerClassification: belongsTo('trailer-classification', {
      ...INCLUDED,
      alias: 'tenderedTrailerClassification',
    }),
  },
) {
  get isFlexible(): boolean {
    return this.jobScheduleShift?.isFlexible === true;
  }
}

export class OfferedJob extends lightCopy(FOLDER, 'job', ['dispatchInstructions'], {
  jobProductionPlan: belongsTo('job-production-plan', INCLUDED),
  materialTypes: hasMany('material-type', INCLUDED),
  materialSites: hasMany('material-site', INCLUDED),
  trailerClassifications: hasMany('trailer-classification', INCLUDED),
  customer: belongsTo('customer', INCLUDED),
  jobSite: belongsTo('job-site', INCLUDED),
}) {}

export class OfferedPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['jobName', 'jobNumber', 'status', 'isOnHold'],
  {
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', INCLUDED),
  },
) {}

export class OfferedPlanMaterial extends lightCopy(FOLDER, 'job-production-plan-material-type', [], {
  materialType: belongsTo('material-type', INCLUDED),
  materialSite: belongsTo('material-site', INCLUDED),
}) {}

export class OfferedJobSite extends lightCopy(
  FOLDER,
  'job-site',
  ['name', 'addressFormatted', 'address', 'addressCity', 'addressStateCode', ...POSITION],
  { customer: belongsTo('customer') },
) {
  get addressBrief(): Maybe<string> {
    return briefAddress(this.address, this.addressCity, this.addressStateCode);
  }
}

export class OfferedTrailerClassification extends lightCopy(FOLDER, 'trailer-classification', ['name']) {}

export class OfferedOrganization extends lightCopy(
  FOLDER,
  'organization',
  [],
  { companyName: string },
  { abstract: true },
) {}

export class OfferedBranch extends lightCopy(FOLDER, 'broker', [], {}, { extends: OfferedOrganization }) {}

export class OfferedCustomer extends lightCopy(
  FOLDER,
  'customer',
  [],
  {},
  { extends: OfferedOrganization },
) {}

export class OfferedTrucker extends lightCopy(FOLDER, 'trucker', [], {}, { extends: OfferedOrganization }) {}

export const PlainCopies = lightCopies(FOLDER, {
  'job-schedule-shift': ['isFlexible', 'dispatchInstructions'],
  'material-site': ['name', 'addressFormatted', ...POSITION],
  'material-type': ['name', 'startSiteType'],
});
