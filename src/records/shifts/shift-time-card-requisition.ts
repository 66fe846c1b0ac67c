import { belongsTo, boolean, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Asks the server to make a shift's time card. It is "open" while the server works on it. */
export class ShiftTimeCardRequisition extends record('shift-time-card-requisition', {
  invalidWhenHourly: boolean({ default: true }),
  isSubmitted: boolean,
  status: string<'open' | 'closed'>({ readOnly: true }),
  /** Each message, with the items that it concerns. */
  fulfillmentErrorMessages: json<Record<string, readonly unknown[]>>({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  createdBy: belongsTo('user', { readOnly: true }),
  timeCard: belongsTo('time-card', { readOnly: true }),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
}) {
  get fulfillmentErrorMessagesAsArray() {
    return Object.keys(this.fulfillmentErrorMessages ?? {});
  }

  get hasErrors() {
    return this.fulfillmentErrorMessagesAsArray.length > 0;
  }
}
