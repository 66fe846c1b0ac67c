import { belongsTo, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** How strongly an objective concerns a group of stakeholders. */
export class ObjectiveStakeholderClassification extends record('objective-stakeholder-classification', {
  /** Above 0, and at most 1. */
  interestDegree: number,
  objective: belongsTo('objective', { inverse: 'objectiveStakeholderClassifications' }),
  stakeholderClassification: belongsTo('stakeholder-classification', {
    inverse: 'objectiveStakeholderClassifications',
  }),
}) {}
