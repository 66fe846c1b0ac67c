import type { RecordOf } from '@core/store/record-types';

type Incident = RecordOf<'incident'>;

/** Returns the incident if its type has a number of lost minutes. */
export function timedIncident(incident: Incident) {
  return incident.isA('production-incident') || incident.isA('liability-incident') ? incident : undefined;
}

/** Returns the incident if its type has a cost. */
export function pricedIncident(incident: Incident) {
  return incident.isA('administrative-incident') ? incident : timedIncident(incident);
}
