import { belongsTo, boolean, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to e-mail a summary of an organization's lineups. */
export class LineupSummaryRequest extends record('lineup-summary-request', {
  level: belongsTo('organization', { polymorphic: true }),
  startAtMin: dateTime,
  startAtMax: dateTime,
  sendIfNoShifts: boolean({ default: true }),
  emailTo: json<readonly string[]>(),
  note: string,
}) {}
