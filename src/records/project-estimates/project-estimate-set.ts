import { belongsTo, list } from '@core/store/fields';
import type { ResourceData } from '@core/store/resource-data';
import type { LoadContext } from '@data/codec/load-hooks';
import { record } from '@data/records/record';
import type { RevenueItemEstimates } from './effective-estimates';
import { estimateSetContents } from './estimate-set-contents';
import { liteReference } from './lite-reference';

/** A named set of a project's estimates, such as its bid. */
export class ProjectEstimateSet extends record('project-estimate-set', {
  ...estimateSetContents,
  effectiveEstimates: list<RevenueItemEstimates>({ readOnly: true }),
  project: belongsTo('project', { inverse: 'projectEstimateSets' }),
  /** Supplies the estimates that this one lacks. */
  backupEstimateSet: belongsTo('project-estimate-set'),
}) {
  /** The light copy follows every load of the full set. */
  static override afterLoad(resource: ResourceData, { add }: LoadContext): void {
    const backupEstimateSet = liteReference(resource.relationships.backupEstimateSet);

    add({
      ...resource,
      type: 'project-estimate-set-lite',
      relationships: { ...resource.relationships, backupEstimateSet },
    });
  }
}
