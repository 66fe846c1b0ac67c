import { resource } from '@demo/engine/resource';
import { wholeMinutesBetween } from '@lib/dates/instant';

/** A gap of up to this length between two loads is normal, and no incident. */
const USUAL_GAP_MINUTES = 35;

export const incidentDetectors = resource('production-incident-detectors', {
  required: ['job-production-plan'],
  onCreate(detector) {
    const tickets = detector.many('job-production-plan.material-transactions');
    const times = tickets
      .map((ticket) => ticket.text('transaction-at'))
      .filter(Boolean)
      .toSorted();

    const incidents = times.slice(1).flatMap((endAt, index) => {
      const startAt = times[index] ?? endAt;
      const lostMinutes = wholeMinutesBetween(startAt, endAt) - USUAL_GAP_MINUTES;

      return lostMinutes > 0 ? { start_at: startAt, end_at: endAt, impact_minutes: -lostMinutes } : [];
    });

    detector.set({ incidents });
  },
});
