import { belongsTo, hasMany } from '@core/store/fields';
import { view } from '@data/records/record';

const REPORT = 'ticket-reports.show.time-cards';

/** The light copies of the time cards that a ticket report concerns. */
export class ReportTimeCard extends view(
  REPORT,
  'time-card',
  ['explicitIsInvoiceableWhenApproved', 'customerAmount', 'brokerAmount'],
  {
    broker: belongsTo('broker', { sync: true, readOnly: true }),
    trucker: belongsTo('trucker', { sync: true, readOnly: true }),
    customer: belongsTo('customer', { sync: true, readOnly: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true, readOnly: true }),
    invoices: hasMany('invoice', { sync: true, readOnly: true }),
  },
) {}

export class ReportInvoice extends view(REPORT, 'invoice', ['totalAmount']) {}

export class ReportBrokerInvoice extends view(REPORT, 'broker-invoice', [], {}, { extends: ReportInvoice }) {}

export class ReportTruckerInvoice extends view(
  REPORT,
  'trucker-invoice',
  [],
  {},
  { extends: ReportInvoice },
) {}

export class ReportTrucker extends view(REPORT, 'trucker', ['companyName']) {}

export class ReportBroker extends view(REPORT, 'broker') {}

export class ReportCustomer extends view(REPORT, 'customer') {}

export class ReportShift extends view(REPORT, 'tender-job-schedule-shift') {}
