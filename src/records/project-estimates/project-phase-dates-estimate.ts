import { belongsTo, day } from '@core/store/fields';
import { record } from '@data/records/record';
import { estimateSetFields, ProjectEstimate } from './project-estimate';

export class ProjectPhaseDatesEstimate extends record(
  'project-phase-dates-estimate',
  {
    startDate: day,
    endDate: day,
    projectPhase: belongsTo('project-phase', { inverse: 'projectPhaseDatesEstimates' }),
    ...estimateSetFields('projectPhaseDatesEstimates'),
  },
  { extends: ProjectEstimate },
) {}
