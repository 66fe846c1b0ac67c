import type { RecordOf } from '@core/store/record-types';

/** Returns the incident if its type has natures and a severity. */
export function gradedIncident(incident: RecordOf<'incident'>) {
  return incident.isA('safety-incident') || incident.isA('liability-incident') ? incident : undefined;
}
