import { belongsTo, number } from '@core/store/fields';
import { record } from '@data/records/record';

const PAIRINGS = { inverse: 'lineupScenarioTrailerLineupJobScheduleShifts' };

/** Says that a trailer could do a shift. */
export class LineupScenarioTrailerLineupJobScheduleShift extends record(
  'lineup-scenario-trailer-lineup-job-schedule-shift',
  {
    startSiteDistanceMinutes: number,
    lineupScenarioTrailer: belongsTo('lineup-scenario-trailer', PAIRINGS),
    lineupScenarioLineupJobScheduleShift: belongsTo('lineup-scenario-lineup-job-schedule-shift', PAIRINGS),
    trailer: belongsTo('trailer'),
    trucker: belongsTo('trucker'),
    lineupJobScheduleShift: belongsTo('lineup-job-schedule-shift'),
  },
) {}
