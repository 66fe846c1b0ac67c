import { hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A named group of stakeholders. */
export class StakeholderClassification extends record('stakeholder-classification', {
  title: string,
  objectiveStakeholderClassifications: hasMany('objective-stakeholder-classification', {
    inverse: 'stakeholderClassification',
  }),
}) {}
