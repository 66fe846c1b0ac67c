import { belongsTo, hasMany } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { CrewRequirement } from './crew-requirement';

export class LaborRequirement extends record(
  'labor-requirement',
  {
    jobProductionPlan: belongsTo('job-production-plan', { inverse: 'laborRequirements' }),
    resource: belongsTo('laborer', { inverse: 'laborRequirements' }),
    resourceClassification: belongsTo('labor-classification'),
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

  get laborer(): RecordOf<'laborer'> | null {
    return this.resource;
  }

  get laborClassification(): RecordOf<'labor-classification'> | null {
    return this.resourceClassification;
  }

  get isForeman(): boolean {
    return /foreman/i.test(this.classificationName ?? '');
  }
}
