import { lazy } from '@core/reactive/lazy';
import { belongsTo } from '@core/store/fields';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { applicationRules } from '../organizations/application-rules';

/** A user's request to add their company to a branch as a customer. */
export class CustomerApplication extends record(
  'customer-application',
  {
    broker: belongsTo('broker'),
    user: belongsTo('user'),
  },
  { is: ['organization', 'has-company-address'] },
) {
  @lazy get validations(): Validations {
    return validations(this, applicationRules);
  }
}
