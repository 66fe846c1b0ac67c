import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A user who is notified about a project. */
export class ProjectSubscription extends record('project-subscription', {
  contactMethod: string,
  calculatedContactMethod: string({ readOnly: true }),
  project: belongsTo('project'),
  user: belongsTo('user'),
}) {}
