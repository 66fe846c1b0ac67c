import { belongsTo, boolean, hasMany, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { startOfDay } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'equipment-movement';
const SYNC = { sync: true } as const;

/** A plan's need for a machine, with the people on its crew to call. */
export class MovementNeed extends lightCopy(
  FOLDER,
  'equipment-requirement',
  [
    'startAtEffective',
    'endAtEffective',
    'timeZoneId',
    'calculatedMobilizationMethod',
    'requiresInboundMovement',
    'requiresOutboundMovement',
    'note',
    'inboundLatitude',
    'inboundLongitude',
    'outboundLatitude',
    'outboundLongitude',
  ],
  {
    resource: belongsTo('equipment', SYNC),
    jobProductionPlan: belongsTo('job-production-plan', SYNC),
    resourceClassification: belongsTo('equipment-classification', SYNC),
  },
) {
  get jobSite(): NeedJobSite | null {
    return this.jobProductionPlan?.jobSite ?? null;
  }

  /** The time to sort by. Without a start time, this is the beginning of the plan's day. */
  get neededFrom(): Maybe<Date> {
    const startOn = this.jobProductionPlan?.startOn;

    return this.startAtEffective ?? (startOn ? startOfDay(startOn, zoneOf(this)) : null);
  }
}

export class NeedPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['status', 'isOnHold', 'jobName', 'jobNumber', 'startOn'],
  {
    broker: belongsTo('broker', SYNC),
    customer: belongsTo('customer', SYNC),
    jobSite: belongsTo('job-site', SYNC),
    planner: belongsTo('user', SYNC),
    laborRequirements: hasMany('labor-requirement', SYNC),
  },
) {}

export class NeedEquipment extends lightCopy(
  FOLDER,
  'equipment',
  ['nickname', 'externalEquipmentId', 'weightLbs'],
  { organization: belongsTo('organization', { ...SYNC, polymorphic: true }) },
) {}

export class NeedClassification extends lightCopy(FOLDER, 'equipment-classification', ['name']) {}

export class NeedJobSite extends lightCopy(FOLDER, 'job-site', [
  'addressFormatted',
  'addressLatitude',
  'addressLongitude',
]) {
  get addressCoordinates() {
    return { latitude: this.addressLatitude, longitude: this.addressLongitude };
  }
}

export class NeedLaborRequirement extends lightCopy(FOLDER, 'labor-requirement', [], {
  laborer: belongsTo('laborer', SYNC),
  resourceClassification: belongsTo('labor-classification', { ...SYNC, alias: 'laborClassification' }),
}) {}

export class NeedLaborClassification extends lightCopy(FOLDER, 'labor-classification', [], {
  name: string,
  isTimeCardApprover: boolean,
}) {}

export class NeedLaborer extends lightCopy(FOLDER, 'laborer', [], { user: belongsTo('user', SYNC) }) {}

export class NeedUser extends lightCopy(FOLDER, 'user', ['name', 'mobileNumberFormatted']) {}

export class NeedOrganization extends lightCopy(FOLDER, 'organization', [], {}, { abstract: true }) {}

export class NeedBroker extends lightCopy(FOLDER, 'broker', [], {}, { extends: NeedOrganization }) {}

export class NeedCustomer extends lightCopy(FOLDER, 'customer', [], {}, { extends: NeedOrganization }) {}
