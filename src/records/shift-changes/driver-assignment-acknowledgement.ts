import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

export class DriverAssignmentAcknowledgement extends record('driver-assignment-acknowledgement', {
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', {
    inverse: 'currentDriverAssignmentAcknowledgements',
  }),
  driver: belongsTo('user'),
  createdBy: belongsTo('user', { readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
}) {}
