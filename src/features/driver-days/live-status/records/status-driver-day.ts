import { hasMany, string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { isNightTime } from '@lib/dates/day-parts';
import { type Zone } from '@lib/dates/zone';
import { zoneOf } from '@records/zones/zone-of';
import type { StatusTicket } from './status-shift';

const FOLDER = 'driver-day.status';
const INCLUDED = { sync: true } as const;
const PLACE = { name: string, addressLatitude: string, addressLongitude: string };

/** The relationships of a driver day that a query for its shifts includes. */
export const MIN_INCLUDES = [
  'trailer',
  'trailer-classification',
  'tractor',
  'trucker',
  'trucker.broker',
  'driver',
  'broker',
];

/** A driver day. It finds its shifts through their own link to it. */
export class StatusDriverDay extends lightCopy(
  FOLDER,
  'trucker-shift-set',
  [
    'startOn',
    'earliestStartAt',
    'timeZoneId',
    'trucker',
    'driver',
    'trailer',
    'broker',
    'tractor',
    'trailerClassification',
    'meta',
    'trips',
    'comments',
  ],
  {
    tenderJobScheduleShifts: hasMany('tender-job-schedule-shift', {
      ...INCLUDED,
      inverse: 'truckerShiftSet',
    }),
  },
  { ignoreFields: ['tenderJobScheduleShifts'] },
) {
  get earliestStartAtDay(): Day | undefined {
    return this.earliestStartAt ? dayOf(this.earliestStartAt, this.zone) : undefined;
  }

  get isNightDriverDay(): boolean {
    return isNightTime(this.earliestStartAt, this.zone);
  }

  get isDayDriverDay(): boolean {
    return Boolean(this.earliestStartAt) && !this.isNightDriverDay;
  }

  get materialTransactions(): StatusTicket[] {
    return this.tenderJobScheduleShifts.flatMap(({ loads }) => loads);
  }

  private get zone(): Zone {
    return zoneOf(this);
  }
}

export class StatusJobSite extends lightCopy(FOLDER, 'job-site', [], PLACE) {}
export class StatusMaterialSite extends lightCopy(FOLDER, 'material-site', [], PLACE) {
  get isMaterialSite(): boolean {
    return true;
  }
}

export class StatusParkingSite extends lightCopy(
  FOLDER,
  'parking-site',
  ['name', 'address', 'addressFormatted'],
  {
    addressLatitude: string,
    addressLongitude: string,
  },
) {
  get isParkingSite(): boolean {
    return true;
  }
}

export class StatusCheckIn extends lightCopy(FOLDER, 'service-event', [
  'occurredAt',
  'milesToStartSite',
  'occurredLatitude',
  'occurredLongitude',
]) {
  get isGeocoded(): boolean {
    return Boolean(this.occurredLatitude && this.occurredLongitude);
  }
}

export class StatusBroker extends lightCopy(FOLDER, 'broker') {}

export const PlainCopies = lightCopies(FOLDER, {
  user: ['name', 'mobileNumber', 'mobileNumberFormatted', 'lastDeviceInfo', 'lastNativeAppVersion'],
  trucker: ['companyName', 'broker'],
  customer: ['companyName', 'broker'],
  'business-unit': ['companyName'],
  'material-type': ['displayName', 'baseQualifiedName'],
  trailer: ['number'],
  tractor: ['number'],
  'trailer-classification': ['name'],
  'expected-time-of-arrival': ['createdAt', 'expectedAt', 'note'],
  'time-card': ['startAt', 'endAt', 'status', 'submitAt'],
  comment: ['body', 'createdAt', 'createdBy', 'fileAttachments'],
  'file-attachment': ['fileName'],
});
