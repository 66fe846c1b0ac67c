import { lazy } from '@core/reactive/lazy';
import { belongsTo, list } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { sumBy } from '@lib/numbers/statistics';

interface MaterialTypeTons {
  readonly tons: string;
  readonly material_type_name?: string | null;
}

/** Save one to get the tons that were delivered for a plan. */
export class JobProductionPlanMaterialTransactionSummary extends record(
  'job-production-plan-material-transaction-summary',
  {
    tonsByMaterialType: list<MaterialTypeTons>({ readOnly: true }),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
  { isInquiry: true },
) {
  get totalTons(): number {
    return sumBy(this.tonsByMaterialType, (entry) => entry.tons);
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({ jobProductionPlan: validates.presence() }));
  }
}
