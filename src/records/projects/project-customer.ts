import { belongsTo, meta } from '@core/store/fields';
import { record } from '@data/records/record';

/** A customer who can work on a project. */
export class ProjectCustomer extends record('project-customer', {
  project: belongsTo('project', { inverse: 'projectCustomers' }),
  customer: belongsTo('customer'),
  meta: meta<{ current_user_can_destroy: boolean }>(),
}) {
  get currentUserCanDestroy(): boolean {
    return this.meta.current_user_can_destroy ?? false;
  }
}
