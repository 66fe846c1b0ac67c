import type { RecordOf } from '@core/store/record-types';

type Incident = RecordOf<'incident'>;

/** The incident, if it is of a type that says how much time was lost. */
export function timedIncident(incident: Incident) {
  return incident.isA('production-incident') || incident.isA('liability-incident') ? incident : undefined;
}

/** The incident, if it is of a type that says what it cost. */
export function pricedIncident(incident: Incident) {
  return incident.isA('administrative-incident') ? incident : timedIncident(incident);
}
