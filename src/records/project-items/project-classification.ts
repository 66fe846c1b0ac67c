import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A node in a branch's tree of revenue, cost or resource classifications. */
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
