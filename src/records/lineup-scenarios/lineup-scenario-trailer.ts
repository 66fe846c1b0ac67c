import { belongsTo, dateTime, hasMany } from '@core/store/fields';
import { record } from '@data/records/record';

/** A trailer that can get shifts in a scenario. */
export class LineupScenarioTrailer extends record('lineup-scenario-trailer', {
  lastAssignedOn: dateTime,
  trucker: belongsTo('trucker'),
  trailer: belongsTo('trailer'),
  lineupScenario: belongsTo('lineup-scenario'),
  lineupScenarioTrucker: belongsTo('lineup-scenario-trucker'),
  lineupScenarioTrailerLineupJobScheduleShifts: hasMany('lineup-scenario-trailer-lineup-job-schedule-shift', {
    inverse: 'lineupScenarioTrailer',
  }),
}) {}
