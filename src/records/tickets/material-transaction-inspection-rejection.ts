import { belongsTo, string, number, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** The part of an inspected load that was rejected, and why. */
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
