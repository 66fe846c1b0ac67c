import { belongsTo, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';
import { CrewRequirement } from './crew-requirement';

export class LaborRequirement extends record(
  'labor-requirement',
  {
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'laborRequirements' }),
    resource: belongsTo('laborer', { inverse: 'laborRequirements', alias: 'laborer' }),
    resourceClassification: belongsTo('labor-classification', { alias: 'laborClassification' }),
    /** The assigned laborer's user. */
    user: belongsTo('user', { readOnly: true }),
    /** The machines that this person operates. */
    equipmentRequirements: hasMany('equipment-requirement', { inverse: 'laborRequirement' }),
  },
  { extends: CrewRequirement },
) {
  get crewType() {
    return 'labor' as const;
  }

  get isForeman(): boolean {
    return /foreman/i.test(this.classificationName ?? '');
  }
}
