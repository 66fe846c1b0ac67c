import { belongsTo, day, json } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks for a branch's trucking cost by cost code. */
export class CostCodeTruckingCostSummary extends record(
  'cost-code-trucking-cost-summary',
  {
    startOn: day,
    endOn: day,
    results: json({ readOnly: true }),
    broker: belongsTo('broker'),
    createdBy: belongsTo('user', { readOnly: true }),
  },
  { isInquiry: true },
) {}
