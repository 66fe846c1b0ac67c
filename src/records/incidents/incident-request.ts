import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';

/** A request, made on a shift, that an incident be raised. Its status changes by saving a decision. */
export class IncidentRequest extends record(
  'incident-request',
  {
    status: string({ readOnly: true }),
    startAt: dateTime,
    endAt: dateTime,
    description: string,
    timeZoneId: string<Zone>({ readOnly: true }),
    createdAt: dateTime({ readOnly: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
    assignee: belongsTo('user'),
    createdBy: belongsTo('user'),
    broker: belongsTo('broker', { readOnly: true }),
    customer: belongsTo('customer', { readOnly: true }),
    incident: belongsTo('incident', { polymorphic: true, readOnly: true }),
  },
  {
    is: ['attachable', 'commentable'],
  },
) {
  /** A rejected request stays open, for its author to amend or cancel. */
  get isOpen(): boolean {
    return this.status !== 'approved' && this.status !== 'cancelled';
  }
}
