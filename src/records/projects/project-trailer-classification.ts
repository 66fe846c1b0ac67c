import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

/** A trailer class that can work on a project, with the wages of its drivers. */
export class ProjectTrailerClassification extends record('project-trailer-classification', {
  project: belongsTo('project', { inverse: 'projectTrailerClassifications' }),
  projectLaborClassification: belongsTo('project-labor-classification', {
    inverse: 'projectTrailerClassifications',
  }),
  trailerClassification: belongsTo('trailer-classification'),
}) {}
