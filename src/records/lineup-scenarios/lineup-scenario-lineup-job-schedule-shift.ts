import { belongsTo, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** A shift in a scenario, with the trailers that could do it. */
export class LineupScenarioLineupJobScheduleShift extends record(
  'lineup-scenario-lineup-job-schedule-shift',
  {
    lineupScenario: belongsTo('lineup-scenario', { inverse: 'lineupScenarioLineupJobScheduleShifts' }),
    lineupJobScheduleShift: belongsTo('lineup-job-schedule-shift'),
    lineupScenarioTrailerLineupJobScheduleShifts: hasMany(
      'lineup-scenario-trailer-lineup-job-schedule-shift',
      { inverse: 'lineupScenarioLineupJobScheduleShift' },
    ),
  },
) {}
