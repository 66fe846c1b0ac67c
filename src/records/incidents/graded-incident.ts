import type { RecordOf } from '@core/store/record-types';

/** The incident, if it is of a type that has natures and a severity. */
export function gradedIncident(incident: RecordOf<'incident'>) {
  return incident.isA('safety-incident') || incident.isA('liability-incident') ? incident : undefined;
}
