import { belongsTo, boolean, dateTime, day, hasMany, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { DayPart } from '@lib/dates/day-parts';

const PART = { inverse: 'lineupScenario' };

/** The shifts and truckers for which the server proposes assignments, and its proposals. */
export class LineupScenario extends record('lineup-scenario', {
  name: string,
  date: day,
  window: string<DayPart>(),
  addLineupsAutomatically: boolean,
  createdAt: dateTime({ readOnly: true }),

  broker: belongsTo('broker'),
  customer: belongsTo('customer'),
  generator: belongsTo('lineup-scenario-generator', { inverse: 'lineupScenarios' }),
  lineupScenarioLineups: hasMany('lineup-scenario-lineup', PART),
  lineupScenarioTruckers: hasMany('lineup-scenario-trucker', PART),
  lineupScenarioLineupJobScheduleShifts: hasMany('lineup-scenario-lineup-job-schedule-shift', PART),
  lineupScenarioSolutions: hasMany('lineup-scenario-solution', PART),
  lineups: hasMany('lineup'),
  truckers: hasMany('trucker'),
  lineupJobScheduleShifts: hasMany('lineup-job-schedule-shift'),
}) {}
