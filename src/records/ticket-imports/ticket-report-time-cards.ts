import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const REPORT = 'ticket-reports.show.time-cards';

/** Light copies of the time cards that belong to a ticket report. */
export class ReportTimeCard extends lightCopy(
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

export class ReportInvoice extends lightCopy(REPORT, 'invoice', ['totalAmount']) {}

export class ReportBrokerInvoice extends lightCopy(
  REPORT,
  'broker-invoice',
  [],
  {},
  { extends: ReportInvoice },
) {}

export class ReportTruckerInvoice extends lightCopy(
  REPORT,
  'trucker-invoice',
  [],
  {},
  { extends: ReportInvoice },
) {}

export class ReportTrucker extends lightCopy(REPORT, 'trucker', ['companyName']) {}

export class ReportBroker extends lightCopy(REPORT, 'broker') {}

export class ReportCustomer extends lightCopy(REPORT, 'customer') {}

export class ReportShift extends lightCopy(REPORT, 'tender-job-schedule-shift') {}
