import { belongsTo, number, boolean, dateTime, json } from '@core/store/fields';
import { record } from '@data/records/record';

export class TicketReportDispatch extends record(
  'ticket-report-dispatch',
  {
    ticketReport: belongsTo('ticket-report', { inverse: 'ticketReportDispatches' }),
    isFulfilled: boolean({ readOnly: true }),
    fulfillmentApprovedTimeCardTons: number({ readOnly: true }),
    fulfillmentLineupResults: json({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
  },
  { is: ['material-transaction-source'] },
) {}
