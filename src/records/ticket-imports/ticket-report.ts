import { belongsTo, hasMany, string, dateTime, json } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Numeric } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { type Maybe, isPresent } from '@lib/values/presence';

interface TransformResult {
  headers?: readonly string[];
  rows?: readonly (readonly Maybe<Numeric>[])[];
  errors?: readonly unknown[];
}

/** An uploaded file with a list of tickets, and the table that the server has made from it. */
export class TicketReport extends record('ticket-report', {
  fileName: string,
  file: json,
  transformResult: json<TransformResult>({ readOnly: true }),
  transformError: string({ readOnly: true }),
  timeCardIds: json<readonly Numeric[]>(),
  createdAt: dateTime({ readOnly: true }),

  ticketReportType: belongsTo('ticket-report-type'),
  ticketReportDispatches: hasMany('ticket-report-dispatch', { inverse: 'ticketReport' }),
}) {
  /** The tons in the table. 0 if the report has errors. A cell without a number counts as 0. */
  get tonsSum(): number {
    const { headers, rows, errors } = this.transformResult ?? {};
    if (errors?.length || isPresent(this.transformError)) return 0;

    const column = headers?.indexOf('tons') ?? -1;
    return sumBy(rows, (cells) => Number.parseFloat(String(cells[column])) || 0);
  }

  get latestTicketReportDispatch(): RecordOf<'ticket-report-dispatch'> | undefined {
    return sortByDate(this.ticketReportDispatches, 'createdAt').at(-1);
  }
}
