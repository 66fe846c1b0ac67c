import { hasMany, string, set } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';

export class IncidentTag extends record('incident-tag', {
  slug: string,
  name: string,
  description: string,
  kinds: set<string>(),
  incidentTagIncidents: hasMany('incident-tag-incident', { inverse: 'incidentTag' }),
  incidents: hasMany('incident'),
}) {
  /** Whether the tag can be used for an incident. Some tags are only for certain kinds. */
  suits({ kind }: RecordOf<'incident'>): boolean {
    return this.kinds.length === 0 || this.kinds.includes(kind ?? '');
  }
}
