import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import { costCodeLabel } from '../cost-codes/cost-code-label';

/** A customer's cost code in a project. The project can have its own description for it. */
export class ProjectCostCode extends record('project-cost-code', {
  explicitCostCodeDescription: string,
  /** The project's own description, or else the cost code's. */
  costCodeDescription: string({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),

  projectCustomer: belongsTo('project-customer'),
  costCode: belongsTo('cost-code', { inverse: 'projectCostCodes' }),
  project: belongsTo('project', { inverse: 'projectCostCodes' }),
  customer: belongsTo('customer'),
}) {
  get costCodeLabel(): string {
    return costCodeLabel(this.costCode?.code, this.costCodeDescription);
  }
}
