import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { unique } from '../validators/unique';
import { costCodeLabel } from './cost-code-label';

/** An accounting code under which a customer or a trucker books the cost of work. */
export class CostCode extends record(
  'cost-code',
  {
    code: string,
    description: string,
    isActive: boolean({ default: true }),
    updatedAt: dateTime({ readOnly: true }),

    customer: belongsTo('customer', { inverse: 'costCodes' }),
    trucker: belongsTo('trucker', { inverse: 'costCodes' }),
    organization: belongsTo('organization', { polymorphic: true }),
    projectCostCodes: hasMany('project-cost-code', { inverse: 'costCode' }),
    projects: hasMany('project', { inverse: 'costCodes', readOnly: true }),
  },
  { is: ['commentable'] },
) {
  get label(): string {
    return costCodeLabel(this.code, this.description);
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      customer: !this.customerId && validates.presence(),
      code: [validates.presence(), unique.costCodeCode(this)],
      description: unique.costCodeDescription(this),
    }));
  }
}
