import { belongsTo, hasMany, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** The result of inspecting a delivered load. */
export class MaterialTransactionInspection extends record(
  'material-transaction-inspection',
  {
    tonsAccepted: number({ readOnly: true }),
    tonsRejected: number({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),

    materialTransaction: belongsTo('material-transaction'),
    deliverySite: belongsTo('site', { polymorphic: true }),
    jobProductionPlan: belongsTo('job-production-plan', { readOnly: true }),
    createdBy: belongsTo('user', { readOnly: true }),
    changedBy: belongsTo('user', { readOnly: true }),
    materialTransactionInspectionRejections: hasMany('material-transaction-inspection-rejection'),
  },
  { is: ['attachable'] },
) {}
