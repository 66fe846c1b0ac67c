import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** Applies a rate agreement to one tender; without `persistChanges`, as a preview. The response is its `meta`. */
export class TenderRateUpdate extends record('tender-rate-update', {
  replaceRates: boolean,
  replaceDriverDayTimeCardConstraints: boolean({ key: 'replace-shift-set-time-card-constraints' }),
  persistChanges: boolean,
  tender: belongsTo('tender', { polymorphic: true, sentAs: 'tenders' }),
  rateAgreementRates: hasMany('rate'),
  allRateAgreementRates: hasMany('rate'),
  rateAgreementDriverDayTimeCardConstraints: hasMany('shift-set-time-card-constraint', {
    key: 'rate-agreement-shift-set-time-card-constraints',
  }),
}) {}
