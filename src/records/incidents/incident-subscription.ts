import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

/** Has a user notified of one incident, or of an organization's incidents of one kind. */
export class IncidentSubscription extends record('incident-subscription', {
  kind: string,
  user: belongsTo('user'),
  broker: belongsTo('broker'),
  customer: belongsTo('customer'),
  materialSupplier: belongsTo('material-supplier'),
  incident: belongsTo('incident', { polymorphic: true }),
}) {
  /** The incident's record type: "safety-incident". */
  get incidentType(): Maybe<string> {
    return this.incidentModelName;
  }

  set incidentType(type: Maybe<string>) {
    this.incidentModelName = type ?? null;
  }
}
