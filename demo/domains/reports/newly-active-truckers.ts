import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const DAYS_AHEAD = 2;

/** Returns when a trucker first accepted work in the past year. The demo says that this was two days before the work began. */
function firstAcceptanceOf(trucker: Row): string | null {
  const { db } = trucker;
  const yearAgo = db.calendar.minutesAfter(-365 * 24 * 60, db.calendar.now);

  const accepted = db
    .where('broker-tenders', { seller: trucker, status: 'accepted' })
    .flatMap((tender) => tender.many('tender-job-schedule-shifts'))
    .map((shift) => db.calendar.minutesAfter(-DAYS_AHEAD * 24 * 60, shift.text('start-at')))
    .filter((at) => at >= yearAgo && at <= db.calendar.now);

  return accepted.toSorted()[0] ?? null;
}

export const newlyActiveTruckers = resource('truckers', {
  meta: { earliest_tender_accepted_at_within_previous_year: firstAcceptanceOf },
  sorts: { 'earliest-tender-accepted-at-within-previous-year': firstAcceptanceOf },
  filters: {
    'earliest-tender-accepted-at-within-previous-year-min': (trucker, { text }) =>
      (firstAcceptanceOf(trucker) ?? '') >= text,
  },
});
