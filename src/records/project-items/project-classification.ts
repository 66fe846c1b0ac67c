import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A node of one of a branch's trees of revenue, cost and resource classes. */
export class ProjectClassification extends record(
  'project-classification',
  {
    name: string,
    broker: belongsTo('broker'),
  },
  { abstract: true },
) {
  get fullClassificationName(): string {
    return this.name ?? '';
  }
}
