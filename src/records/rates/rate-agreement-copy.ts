import { belongsTo, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** A copy of a template agreement for one organization, with the records that it created. */
export class RateAgreementCopy extends record('rate-agreement-copy', {
  templateRateAgreement: belongsTo('rate-agreement'),
  targetOrganization: belongsTo('organization', { polymorphic: true }),
  targetRateAgreement: belongsTo('rate-agreement'),
  targetRateAgreementRates: hasMany('rate'),
  targetRateAgreementTimeCardConstraints: hasMany('shift-set-time-card-constraint'),
}) {}
