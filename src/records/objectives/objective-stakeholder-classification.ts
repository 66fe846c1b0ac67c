import { belongsTo, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** Says how much an objective matters to a group of stakeholders. */
export class ObjectiveStakeholderClassification extends record('objective-stakeholder-classification', {
  /** A number above 0, up to 1. */
  interestDegree: number,
  objective: belongsTo('objective', { inverse: 'objectiveStakeholderClassifications' }),
  stakeholderClassification: belongsTo('stakeholder-classification', {
    inverse: 'objectiveStakeholderClassifications',
  }),
}) {}
