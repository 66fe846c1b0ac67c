import { belongsTo, boolean, dateTime, json, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to create a shift's time card. The status is "open" until the server has finished. */
export class ShiftTimeCardRequisition extends record('shift-time-card-requisition', {
  invalidWhenHourly: boolean({ default: true }),
  isSubmitted: boolean,
  status: string<'open' | 'closed'>({ readOnly: true }),
  /** Why the server could not create the time card. The keys are messages, and the values are what each message is about. */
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
