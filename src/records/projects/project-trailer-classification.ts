import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** A trailer class that is allowed on a project, and the wages of those who drive it. */
export class ProjectTrailerClassification extends record('project-trailer-classification', {
  project: belongsTo('project', { inverse: 'projectTrailerClassifications' }),
  projectLaborClassification: belongsTo('project-labor-classification', {
    inverse: 'projectTrailerClassifications',
  }),
  trailerClassification: belongsTo('trailer-classification'),
}) {}
