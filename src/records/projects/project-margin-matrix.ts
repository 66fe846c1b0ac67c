import { cached } from '@core/reactive/cached';
import { belongsTo, dateTime, list } from '@core/store/fields';
import { record } from '@data/records/record';
import { type Scenario, type ScenarioKind, type TotaledScenario, withTotals } from './margin-scenario';

/** Saving one asks the server to compare a project's actual result with its three estimate sets. */
export class ProjectMarginMatrix extends record(
  'project-margin-matrix',
  {
    /** Empty until the server has calculated the scenarios. */
    scenarios: list<Scenario>({ readOnly: true }),
    project: belongsTo('project', { inverse: 'projectMarginMatrix' }),
    updatedAt: dateTime({ readOnly: true }),
  },
  { isInquiry: true },
) {
  @cached get parsedScenarios(): TotaledScenario[] {
    return this.scenarios.map(withTotals);
  }

  get isReady(): boolean {
    return this.scenarios.length > 0;
  }

  /** Returns the revenue, cost, profit and margin of one scenario. */
  scenario(kind: ScenarioKind): TotaledScenario | undefined {
    return this.parsedScenarios.find((scenario) => scenario.kind === kind);
  }
}
