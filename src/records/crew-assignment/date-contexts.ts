import { cached } from '@core/reactive/cached';
import { hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { plansOf } from './plans-of';

// One for each cell of the crew board, so that a cell finds its plans by one id. They never go to the server.

const LOCAL = { clientOnly: true } as const;

type Plan = RecordOf<'crew-assignment-only.job-production-plan'>;

/** Its id is the day. */
export class CrewDate extends record('crew-assignment-only.date', {
  startOn: string,
  jobProductionPlans: hasMany('crew-assignment-only.job-production-plan', LOCAL),
}) {}

/** Its id is "project-day". */
export class ProjectDateContext extends record('crew-assignment-only.project-date-context', {
  date: string,
  projectId: string,
  jobProductionPlans: hasMany('crew-assignment-only.job-production-plan', LOCAL),
}) {}

/** Its id is "site-day". */
export class MaterialSiteDateContext extends record('crew-assignment-only.material-site-date-context', {
  date: string,
  materialSiteId: string,
  jobProductionPlans: hasMany('crew-assignment-only.job-production-plan', LOCAL),
}) {}

/** Its id is "classification-laborer-day". */
export class LaborRequirementDateContext extends record(
  'crew-assignment-only.labor-requirement-date-context',
  {
    date: string,
    laborerId: string,
    classificationId: string,
    laborRequirements: hasMany('crew-assignment-only.labor-requirement', LOCAL),
  },
) {
  @cached get jobProductionPlans(): Plan[] {
    return plansOf(this.laborRequirements);
  }
}

/** Its id is "classification-equipment-day". */
export class EquipmentRequirementDateContext extends record(
  'crew-assignment-only.equipment-requirement-date-context',
  {
    date: string,
    equipmentId: string,
    classificationId: string,
    equipmentRequirements: hasMany('crew-assignment-only.equipment-requirement', LOCAL),
  },
) {
  @cached get jobProductionPlans(): Plan[] {
    return plansOf(this.equipmentRequirements);
  }
}
