import { hasMany, string, set } from '@core/store/fields';
import { record } from '@data/records/record';

export class IncidentTag extends record('incident-tag', {
  slug: string,
  name: string,
  description: string,
  kinds: set<string>(),
  incidentTagIncidents: hasMany('incident-tag-incident', { inverse: 'incidentTag' }),
  incidents: hasMany('incident'),
}) {}
