import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class LineupScenarioLineup extends record('lineup-scenario-lineup', {
  lineupScenario: belongsTo('lineup-scenario', { inverse: 'lineupScenarioLineups' }),
  lineup: belongsTo('lineup'),
}) {}
