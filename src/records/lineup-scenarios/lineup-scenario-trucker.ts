import { belongsTo, number, set } from '@core/store/fields';
import { record } from '@data/records/record';

export interface MaterialTypeConstraint {
  lineup_scenario_trucker_id: string | number;
  material_type_base_qualified_name: string;
  maximum_assignment_count: number | null;
}

export interface TrailerClassificationConstraint {
  trailer_classification_id: string | number;
  /** With 0, the trucker gets no shifts that need this trailer class. */
  maximum_assignment_count: number | null;
}

/** A trucker in a scenario, with limits for its shifts. To change a constraint, assign a new list. */
export class LineupScenarioTrucker extends record('lineup-scenario-trucker', {
  maximumAssignmentCount: number,
  minimumAssignmentCount: number,
  maximumMinutesToStartSite: number,
  materialTypeConstraints: set<MaterialTypeConstraint>({ by: 'material_type_base_qualified_name' }),
  trailerClassificationConstraints: set<TrailerClassificationConstraint>({ by: 'trailer_classification_id' }),

  lineupScenario: belongsTo('lineup-scenario', { inverse: 'lineupScenarioTruckers' }),
  trucker: belongsTo('trucker'),
}) {}
