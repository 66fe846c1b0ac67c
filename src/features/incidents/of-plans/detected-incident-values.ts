import type { DetectedIncident } from '@records/incidents/production-incident-detector';

/** The values of the production incident that records a gap which the server found. */
export function detectedIncidentValues({ start_at, end_at, impact_minutes }: DetectedIncident) {
  return {
    startAt: new Date(start_at),
    endAt: end_at ? new Date(end_at) : null,
    netImpactMinutes: 0 - impact_minutes,
    description: 'Created from detected production incident.',
  };
}
