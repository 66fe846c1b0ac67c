import { belongsTo, hasMany, json, number } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to which `tenders` a rate applies. */
export class ShiftScopeTender extends record(
  'shift-scope-tender',
  {
    filters: json<Record<string, unknown>>(),
    limit: number,
    shiftScope: belongsTo('shift-scope'),
    rate: belongsTo('rate'),
    tenders: hasMany('tender', { readOnly: true }),
  },
  { isInquiry: true },
) {}
