import { belongsTo, dateTime, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class DriverAssignmentRefusal extends record('driver-assignment-refusal', {
  comment: string,
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift'),
  driver: belongsTo('user'),
  createdBy: belongsTo('user', { readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
}) {}
