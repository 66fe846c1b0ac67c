import { cached } from '@core/reactive/cached';
import { hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { plansOf } from './plans-of';

// These records exist only in the client. Each one stands for a cell of the crew board, so the cell finds its plans by one id.

const LOCAL = { clientOnly: true } as const;

type Plan = RecordOf<'crew-assignment-only.job-production-plan'>;

/** The id is the day: "2026-05-14". */
export class CrewDate extends record('crew-assignment-only.date', {
  startOn: string,
  jobProductionPlans: hasMany('crew-assignment-only.job-production-plan', LOCAL),
}) {}

/** The id is the project's, a dash and the day. */
export class ProjectDateContext extends record('crew-assignment-only.project-date-context', {
  date: string,
  projectId: string,
  jobProductionPlans: hasMany('crew-assignment-only.job-production-plan', LOCAL),
}) {}

/** The id is the material site's, a dash and the day. */
export class MaterialSiteDateContext extends record('crew-assignment-only.material-site-date-context', {
  date: string,
  materialSiteId: string,
  jobProductionPlans: hasMany('crew-assignment-only.job-production-plan', LOCAL),
}) {}

/** The id joins those of the classification and the laborer with the day. */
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

/** The id joins those of the classification and the machine with the day. */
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
