import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** Notifies a user of one incident, or of all incidents of one kind in an organization. */
export class IncidentSubscription extends record('incident-subscription', {
  kind: string,
  user: belongsTo('user'),
  broker: belongsTo('broker'),
  customer: belongsTo('customer'),
  materialSupplier: belongsTo('material-supplier'),
  incident: belongsTo('incident', { polymorphic: true }),
}) {
  /** The incident's type, such as "safety-incident". */
  get incidentType(): Maybe<string> {
    return this.incidentModelName;
  }

  set incidentType(type: Maybe<string>) {
    this.incidentModelName = type ?? null;
  }
}
