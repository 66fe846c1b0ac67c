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
  /** A tag can be meant for some kinds only. */
  suits({ kind }: RecordOf<'incident'>): boolean {
    return this.kinds.length === 0 || this.kinds.includes(kind ?? '');
  }
}
