import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { compact } from '@lib/values/presence';

/** A billable unit that a plan uses. */
export class JobProductionPlanServiceTypeUnitOfMeasure extends record(
  'job-production-plan-service-type-unit-of-measure',
  {
    excludeFromTimeCardInvoices: boolean({ default: false }),
    jobProductionPlan: belongsTo('job-production-plan', {
      inverse: 'jobProductionPlanServiceTypeUnitOfMeasures',
    }),
    serviceTypeUnitOfMeasure: belongsTo('service-type-unit-of-measure'),
  },
) {
  /** "Transportation/Ton" */
  get name(): string {
    const unit = this.serviceTypeUnitOfMeasure;

    return compact([unit?.serviceType?.name, unit?.unitOfMeasure?.name]).join('/');
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      jobProductionPlan: validates.presence(),
      serviceTypeUnitOfMeasure: validates.presence(),
    }));
  }
}
