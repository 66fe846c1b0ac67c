import { belongsTo, hasMany, json, meta, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class ProjectPhase extends record(
  'project-phase',
  {
    name: string,
    description: string,
    sequence: number({ readOnly: true }),
    /** Save this to move the phase in its list. */
    sequencePosition: json<number | string>({ sent: 'whenSet' }),
    meta: meta<{ sequence_index: number | null }>(),

    project: belongsTo('project', { inverse: 'projectPhases' }),
    projectPhaseRevenueItems: hasMany('project-phase-revenue-item', { inverse: 'projectPhase' }),
    projectPhaseDatesEstimates: hasMany('project-phase-dates-estimate', { inverse: 'projectPhase' }),
  },
  { is: ['has-actual-amounts'] },
) {
  get sequenceIndex(): Maybe<number> {
    return this.meta.sequence_index;
  }
}
