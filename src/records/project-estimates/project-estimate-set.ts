import { belongsTo, list } from '@core/store/fields';
import type { ResourceData } from '@core/store/resource-data';
import type { LoadContext } from '@data/codec/load-hooks';
import { record } from '@data/records/record';
import type { RevenueItemEstimates } from './effective-estimates';
import { estimateSetContents } from './estimate-set-contents';
import { liteReference } from './lite-reference';

/** A group of estimates for a project, such as its bid. */
export class ProjectEstimateSet extends record('project-estimate-set', {
  ...estimateSetContents,
  effectiveEstimates: list<RevenueItemEstimates>({ readOnly: true }),
  project: belongsTo('project', { inverse: 'projectEstimateSets' }),
  /** If an estimate is missing in this set, the one in the backup set applies. */
  backupEstimateSet: belongsTo('project-estimate-set'),
}) {
  /** Updates the light copy whenever the full set is loaded. */
  static override afterLoad(resource: ResourceData, { add }: LoadContext): void {
    const backupEstimateSet = liteReference(resource.relationships.backupEstimateSet);

    add({
      ...resource,
      type: 'project-estimate-set-lite',
      relationships: { ...resource.relationships, backupEstimateSet },
    });
  }
}
