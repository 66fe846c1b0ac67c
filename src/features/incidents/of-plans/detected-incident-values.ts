import { isSameInstant } from '@lib/dates/compare-dates';
import type { Maybe } from '@lib/values/presence';
import type { DetectedIncident } from '@records/incidents/production-incident-detector';

/** Returns the values for a production incident, from a gap that the server has found. */
export function detectedIncidentValues({ start_at, end_at, impact_minutes }: DetectedIncident) {
  return {
    startAt: new Date(start_at),
    endAt: end_at ? new Date(end_at) : null,
    netImpactMinutes: 0 - impact_minutes,
    description: 'Created from detected production incident.',
  };
}

/** Returns true if one of the incidents records this gap. A second one would count the lost time twice. */
export function isRecorded(
  { start_at }: DetectedIncident,
  incidents: readonly { startAt: Maybe<Date> }[],
): boolean {
  return incidents.some(({ startAt }) => isSameInstant(startAt, start_at));
}
