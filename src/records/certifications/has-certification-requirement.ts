import { hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

export class HasCertificationRequirement extends record(
  'has-certification-requirement',
  {
    certificationRequirements: hasMany('certification-requirement', { inverse: 'requiredBy' }),
  },
  { abstract: true },
) {}
