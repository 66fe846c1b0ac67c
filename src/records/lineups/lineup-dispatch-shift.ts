import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** A lineup shift that was part of a dispatch. */
export class LineupDispatchShift extends record('lineup-dispatch-shift', {
  createdAt: dateTime({ readOnly: true }),
  lineupDispatch: belongsTo('lineup-dispatch', { inverse: 'lineupDispatchShifts' }),
  lineupJobScheduleShift: belongsTo('lineup-job-schedule-shift', { inverse: 'lineupDispatchShift' }),
}) {}
