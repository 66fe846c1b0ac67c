import { belongsTo, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** The result of copying a template agreement to an organization, with the new records. */
export class RateAgreementCopy extends record('rate-agreement-copy', {
  templateRateAgreement: belongsTo('rate-agreement'),
  targetOrganization: belongsTo('organization', { polymorphic: true }),
  targetRateAgreement: belongsTo('rate-agreement'),
  targetRateAgreementRates: hasMany('rate'),
  targetRateAgreementTimeCardConstraints: hasMany('shift-set-time-card-constraint'),
}) {}
