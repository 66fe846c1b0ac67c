import { belongsTo, string, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** How much of an inspected load was refused, and why. */
export class MaterialTransactionInspectionRejection extends record(
  'material-transaction-inspection-rejection',
  {
    quantity: number,
    note: string,
    rejectedByName: string({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),

    materialTransactionInspection: belongsTo('material-transaction-inspection', {
      inverse: 'materialTransactionInspectionRejections',
    }),
    unitOfMeasure: belongsTo('unit-of-measure'),
  },
) {}
