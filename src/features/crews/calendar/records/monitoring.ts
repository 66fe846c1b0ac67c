import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'crew-requirement.monitoring';

/** A requirement as the monitor counts it: its day, its plan, and the person or machine that fills it. */
export class MonitoredRequirement extends lightCopy(FOLDER, 'crew-requirement', ['startAtEffective'], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {
  /** The requirement's day, in the plan's time zone. */
  get startOnEffective(): Maybe<Day> {
    return (
      this.startAtEffective &&
      this.jobProductionPlan &&
      dayOf(this.startAtEffective, zoneOf(this.jobProductionPlan))
    );
  }
}

export class MonitoredLaborRequirement extends lightCopy(
  FOLDER,
  'labor-requirement',
  ['user'],
  {
    resourceClassification: belongsTo('labor-classification', { sync: true }),
    resource: belongsTo('laborer', { sync: true }),
  },
  { extends: MonitoredRequirement },
) {
  get isAssigned(): boolean {
    return Boolean(this.resource?.id);
  }

  get isAssignedToRentedResource(): boolean {
    return false;
  }

  get classificationId(): Maybe<string> {
    return this.resourceClassification?.id;
  }
}

export class MonitoredEquipmentRequirement extends lightCopy(
  FOLDER,
  'equipment-requirement',
  [],
  {
    resourceClassification: belongsTo('equipment-classification', { sync: true }),
    resource: belongsTo('equipment', { sync: true }),
  },
  { extends: MonitoredRequirement },
) {
  get isAssigned(): boolean {
    return Boolean(this.resource?.id);
  }

  get isAssignedToRentedResource(): boolean {
    return Boolean(this.resource?.isRented);
  }

  get classificationId(): Maybe<string> {
    return this.resourceClassification?.id;
  }
}

export class MonitoredPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'jobName',
  'status',
  'timeZoneId',
  'isTemplate',
  'customer',
]) {}

export class MonitoredLaborer extends lightCopy(FOLDER, 'laborer', ['laborClassification']) {}

export class MonitoredCustomer extends lightCopy(FOLDER, 'customer') {}

export class MonitoredUser extends lightCopy(FOLDER, 'user') {}

export const PlainCopies = lightCopies(FOLDER, {
  equipment: ['isRented', 'equipmentClassification'],
  'equipment-classification': ['name'],
  'labor-classification': ['name'],
});
