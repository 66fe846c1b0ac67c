import { belongsTo } from '@core/store/fields';
import type { ResourceData } from '@core/store/resource-data';
import { record } from '@data/records/record';
import { liteReference } from './lite-reference';

export interface Estimate {
  mean?: number | null;
}

/** An estimate's links to its set and to that set's light copy, both of which list it as `inverse`. */
export function estimateSetFields(inverse: string) {
  return {
    projectEstimateSet: belongsTo('project-estimate-set', { inverse }),
    liteProjectEstimateSet: belongsTo('project-estimate-set-lite', { inverse, clientOnly: true }),
  };
}

/** A quantity, a price or dates of one of a project's items, according to one estimate set. */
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
