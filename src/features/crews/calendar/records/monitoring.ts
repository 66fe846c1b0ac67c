import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { crewDayOf } from '@records/crews/crew-timing';

const FOLDER = 'crew-requirement.monitoring';

/** A requirement as the monitor counts it: its day, its plan, and the person or machine that fills it. */
export class MonitoredRequirement extends lightCopy(FOLDER, 'crew-requirement', ['startAtEffective'], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
  resource: belongsTo(['laborer', 'equipment'], { sync: true }),
  resourceClassification: belongsTo(['labor-classification', 'equipment-classification'], { sync: true }),
}) {
  get isAssigned(): boolean {
    return Boolean(this.resource?.id);
  }

  get classificationId(): Maybe<string> {
    return this.resourceClassification?.id;
  }

  get classificationName(): Maybe<string> {
    return this.resourceClassification?.name;
  }

  get timeZoneId(): Maybe<Zone> {
    return this.jobProductionPlan?.timeZoneId;
  }

  get startOnEffective(): Maybe<Day> {
    return crewDayOf(this);
  }
}

export class MonitoredLaborRequirement extends lightCopy(
  FOLDER,
  'labor-requirement',
  ['user'],
  {
    resourceClassification: belongsTo('labor-classification', { sync: true, alias: 'laborClassification' }),
    resource: belongsTo('laborer', { sync: true, alias: 'laborer' }),
  },
  { extends: MonitoredRequirement },
) {
  get isAssignedToRentedResource(): boolean {
    return false;
  }

  get laborClassificationName(): Maybe<string> {
    return this.classificationName;
  }

  get crewType() {
    return 'labor' as const;
  }
}

export class MonitoredEquipmentRequirement extends lightCopy(
  FOLDER,
  'equipment-requirement',
  [],
  {
    resourceClassification: belongsTo('equipment-classification', {
      sync: true,
      alias: 'equipmentClassification',
    }),
    resource: belongsTo('equipment', { sync: true, alias: 'equipment' }),
  },
  { extends: MonitoredRequirement },
) {
  get isAssignedToRentedResource(): boolean {
    return Boolean(this.resource?.isRented);
  }

  get equipmentClassificationName(): Maybe<string> {
    return this.classificationName;
  }

  get crewType() {
    return 'equipment' as const;
  }
}

export class MonitoredPlan extends lightCopy(FOLDER, 'job-production-plan', [
  'jobName',
  'status',
  'startOn',
  'timeZoneId',
  'isTemplate',
  'customer',
]) {}

export class MonitoredLaborer extends lightCopy(FOLDER, 'laborer', ['laborClassification']) {
  get crewType() {
    return 'labor' as const;
  }

  get classificationName(): Maybe<string> {
    return this.laborClassification?.name;
  }
}

export class MonitoredEquipment extends lightCopy(FOLDER, 'equipment', [
  'isRented',
  'equipmentClassification',
]) {
  get crewType() {
    return 'equipment' as const;
  }
}

export class MonitoredCustomer extends lightCopy(FOLDER, 'customer') {}

export class MonitoredUser extends lightCopy(FOLDER, 'user') {}

export const PlainCopies = lightCopies(FOLDER, {
  'equipment-classification': ['name'],
  'labor-classification': ['name'],
});
