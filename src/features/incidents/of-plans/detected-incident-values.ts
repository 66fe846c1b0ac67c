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
