import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean } from '@core/store/fields';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { applicationRules } from '../organizations/application-rules';

/** A hauling company's request to join a branch. */
export class TruckerApplication extends record(
  'trucker-application',
  {
    skipCompanyAddressGeocoding: boolean({ default: false, sentWith: 'companyAddress' }),
    broker: belongsTo('broker'),
    user: belongsTo('user'),
  },
  { is: ['organization', 'has-company-address'] },
) {
  @lazy get validations(): Validations {
    return validations(this, applicationRules);
  }
}
