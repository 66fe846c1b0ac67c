import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';
import { estimateSetContents } from './estimate-set-contents';

/** The light copy of an estimate set, without its large `effectiveEstimates`. */
export class ProjectEstimateSetLite extends record(
  'project-estimate-set-lite',
  {
    ...estimateSetContents,
    project: belongsTo('project', { inverse: 'liteProjectEstimateSets' }),
    backupEstimateSet: belongsTo('project-estimate-set-lite'),
  },
  { resource: 'project-estimate-set', fieldSet: 'own' },
) {}
