import { belongsTo } from '@core/store/fields';
import type { ResourceData } from '@core/store/resource-data';
import { record } from '@data/records/record';
import { liteReference } from './lite-reference';

export interface Estimate {
  mean?: number | null;
}

/**
 * Declares the links from an estimate to its set and to the set's light copy. In both, `inverse` is the list of such estimates.
 */
export function estimateSetFields(inverse: string) {
  return {
    projectEstimateSet: belongsTo('project-estimate-set', { inverse }),
    liteProjectEstimateSet: belongsTo('project-estimate-set-lite', { inverse, clientOnly: true }),
  };
}

/** The estimated quantity, price or dates of an item of a project. */
export class ProjectEstimate extends record(
  'project-estimate',
  { createdBy: belongsTo('user', { readOnly: true }) },
  { abstract: true },
) {
  static override afterLoad({ relationships }: ResourceData): void {
    const set = liteReference(relationships.projectEstimateSet);
    if (set) relationships.liteProjectEstimateSet = set;
  }
}
