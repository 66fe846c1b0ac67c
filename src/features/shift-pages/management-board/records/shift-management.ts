import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { isNightTime } from '@lib/dates/day-parts';
import { formatInZone } from '@lib/dates/format-in-zone';
import { zoneOf } from '@records/zones/zone-of';

// A trucker's drivers and trailers, and the shifts that keep them busy.

const FOLDER = 'shift-management';
const INCLUDED = { sync: true } as const;
const PARKED = [
  'number',
  'parkingAddressFormatted',
  'parkingAddressLatitude',
  'parkingAddressLongitude',
] as const;

export class FleetShift extends lightCopy(FOLDER, 'tender-job-schedule-shift', ['startAt', 'timeZoneId'], {
  sellerOperationsContact: belongsTo('user', { ...INCLUDED, alias: 'driver' }),
  trailer: belongsTo('trailer', INCLUDED),
  acceptedTrucker: belongsTo('trucker', INCLUDED),
}) {
  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }

  get startTime(): string {
    return formatInZone(this.startAt, 'hh:mm a', zoneOf(this));
  }

  get isNightJob(): boolean {
    return isNightTime(this.startAt, zoneOf(this));
  }
}

export class FleetTrailer extends lightCopy(FOLDER, 'trailer', [...PARKED, 'meta'], {
  tractor: belongsTo('tractor', INCLUDED),
  trailerClassification: belongsTo('trailer-classification', INCLUDED),
  trucker: belongsTo('trucker', INCLUDED),
}) {
  get coassignmentStatistics() {
    return this.meta.driver_coassignment_statistics;
  }
}

export class FleetMembership extends lightCopy(
  FOLDER,
  'trucker-membership',
  ['drivesShiftType', 'explicitSortOrder'],
  { user: belongsTo('user', INCLUDED), organization: belongsTo('trucker', INCLUDED) },
) {}

export class FleetTrucker extends lightCopy(FOLDER, 'trucker', [
  'companyAddressFormatted',
  'companyAddressLatitude',
  'companyAddressLongitude',
]) {}

export class FleetDriver extends lightCopy(
  FOLDER,
  'user',
  ['name', 'isSuspendedFromDriving', 'meta'],
  { truckerMemberships: hasMany('trucker-membership', INCLUDED) },
  { is: ['has-driver-facts'] },
) {
  get coassignmentStatistics() {
    return this.meta.trailer_coassignment_statistics;
  }
}
export class FleetTractor extends lightCopy(FOLDER, 'tractor', [...PARKED, 'inService']) {}
export class FleetClass extends lightCopy(FOLDER, 'trailer-classification', ['name']) {}
