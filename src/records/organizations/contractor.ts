import { lazy } from '@core/reactive/lazy';
import { belongsTo, hasMany, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { unique } from '../validators/unique';

export class Contractor extends record('contractor', {
  name: string,
  broker: belongsTo('broker'),
  jobProductionPlans: hasMany('job-production-plan', { inverse: 'contractor' }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      broker: validates.presence(),
      name: [validates.presence(), unique.nameInBranch(this)],
    }));
  }
}
