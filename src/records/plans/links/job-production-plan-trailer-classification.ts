import { lazy } from '@core/reactive/lazy';
import { belongsTo, number } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { fetchMetaAttribute } from '@data/loading/fetch-meta-attribute';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';

/** A trailer class that a plan accepts. */
export class JobProductionPlanTrailerClassification extends record(
  'job-production-plan-trailer-classification',
  {
    /** Other trailer classes that are accepted, too. */
    trailerClassificationEquivalentIds: integerIds,
    materialTransactionTonsMax: number({ readOnly: true }),
    explicitMaterialTransactionTonsMax: number,
    grossWeightLegalLimitLbs: number({ readOnly: true }),
    grossWeightLegalLimitLbsExplicit: number,

    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanTrailerClassifications',
    }),
    trailerClassification: belongsTo('trailer-classification'),
  },
) {
  get trailerClassificationEquivalents(): readonly Readonly<Record<string, unknown>>[] | undefined {
    const equivalents = fetchMetaAttribute(this, 'trailer_classification_equivalents');

    return Array.isArray(equivalents) ? equivalents : undefined;
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      jobProductionPlan: validates.presence(),
      trailerClassification: validates.presence(),
    }));
  }
}
