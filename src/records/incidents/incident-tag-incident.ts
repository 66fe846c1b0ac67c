import { belongsTo } from '@core/store/fields';
import { record } from '@data/records/record';

export class IncidentTagIncident extends record('incident-tag-incident', {
  incident: belongsTo('incident', { polymorphic: true }),
  incidentTag: belongsTo('incident-tag'),
}) {}
