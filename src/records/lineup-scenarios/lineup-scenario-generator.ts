import { belongsTo, boolean, dateTime, day, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { DayPart } from '@lib/dates/day-parts';

/** Saving one asks the server to propose truckers for the shifts of a day or night that were not dispatched yet. */
export class LineupScenarioGenerator extends record('lineup-scenario-generator', {
  date: day,
  window: string<DayPart>(),
  truckerAssignmentLimitsLookbackWindowDays: number,
  includeTruckerAssignmentsAsConstraints: boolean({ default: true }),
  skipMinimumAssignmentCount: boolean({ default: true }),
  skipCreateLineupScenarioSolution: boolean,
  createdAt: dateTime({ readOnly: true }),
  completedAt: dateTime({ readOnly: true }),

  broker: belongsTo('broker'),
  /** If this is blank, the scenario covers all customers of the branch. */
  customer: belongsTo('customer'),
  lineupScenarios: hasMany('lineup-scenario', { inverse: 'generator' }),
}) {
  get isSolving(): boolean {
    return !this.completedAt;
  }

  get isSolvingChild(): boolean {
    return this.lineupScenarios.some((scenario) =>
      scenario.lineupScenarioSolutions.some((solution) => solution.isSolving),
    );
  }
}
