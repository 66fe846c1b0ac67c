import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';

/** A driver's request to report an incident on their shift. To approve or reject it, save a decision. */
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
  /** Whether the author can still change or cancel the request. This is also true after a rejection. */
  get isOpen(): boolean {
    return this.status !== 'approved' && this.status !== 'cancelled';
  }
}
