import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class CustomerIncidentDefaultAssignee extends record('customer-incident-default-assignee', {
  /** The kind of incident, such as "near_miss". */
  kind: string,
  customer: belongsTo('customer'),
  defaultAssignee: belongsTo('user'),
}) {}
