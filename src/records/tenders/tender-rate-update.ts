import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one applies a rate agreement to a tender. Without `persistChanges`, this is only a preview. The result is in `meta`. */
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
