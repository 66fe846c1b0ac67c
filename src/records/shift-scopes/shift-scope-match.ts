import { belongsTo, json } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server whether a rate applies to a tender. */
export class ShiftScopeMatch extends record(
  'shift-scope-match',
  {
    tender: belongsTo('tender', { polymorphic: true }),
    rate: belongsTo('rate'),
    matches: json({ readOnly: true }),
    matchSummary: json({ readOnly: true }),
    matchDetails: json({ readOnly: true }),
  },
  { isInquiry: true },
) {}
