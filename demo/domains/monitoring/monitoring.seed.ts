import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { addDays } from '@lib/dates/day';
import { instantAt } from '@lib/dates/time-of-day';
import { lineupsSeed } from '../lineups/lineups.seed';
import { minutes, type Leg, roundsOf } from '../truck-movements/itinerary';
import { livePlanOf } from '../truck-movements/live-plan';
import { livePlanSeed } from '../truck-movements/live-plan.seed';

const STAY_WITHOUT_WAIT_MS = minutes(6);

/** When plans are submitted and approved: so many days before their start, at these times. Most customers call the last one late. */
const LEAD_TIMES = [
  { days: 2, submitted: '10:20', approved: '14:05' },
  { days: 1, submitted: '09:40', approved: '11:15' },
  { days: 1, submitted: '16:35', approved: '17:10' },
];

const PLANNED = new Set(['submitted', 'approved', 'complete']);

const HOURS_FROM_DISPATCH = [9, 14, 20];

/** The cycle times that the server has observed on the live plan, and the lead times of other plans' trucks. */
export const monitoringSeed = seed('monitoring', [livePlanSeed, lineupsSeed], ({ db, calendar }) => {
  const livePlan = livePlanOf(db);
  const [cubicYard] = db.where('unit-of-measures', { name: 'Cubic Yard' });

  livePlan.set({
    'observed-possible-cycle-minutes': 52,
    'material-site-waiting-minutes-mean': 9,
    'job-site-waiting-minutes-mean': 12,
  });
  db.add('job-production-plan-display-unit-of-measures', {
    'job-production-plan': livePlan,
    'unit-of-measure': cubicYard,
    importance: 1,
  });
  for (const shift of livePlan.many('job-schedule-shifts.tender-job-schedule-shifts')) addWaits(shift);

  for (const plan of db.all('job-production-plans')) {
    const isPlanned = PLANNED.has(plan.text('status')) && plan.text('start-on') <= calendar.today;
    if (isPlanned && plan.get('start-at') && plan !== livePlan) spreadLeadTimes(plan);
  }
});

/** Adds the measured waiting times to every other ticket. The others use the day's averages. */
function addWaits(shift: Row): void {
  for (const [index, { ticket, loading, unloading }] of roundsOf(shift).entries()) {
    if (index % 2 === 0)
      ticket.set({
        'material-site-waiting-segments': waitIn(loading),
        'job-site-waiting-segments': waitIn(unloading),
      });
  }
}

function waitIn({ start, end }: Leg) {
  const until = end - STAY_WITHOUT_WAIT_MS;

  return until > start
    ? [{ start_at: new Date(start).toISOString(), end_at: new Date(until).toISOString() }]
    : [];
}

function spreadLeadTimes(plan: Row): void {
  const { calendar } = plan.db;
  // Leaves out plans that were made less than two days before their start.
  if (plan.text('created-at') > calendar.minutesAfter(-48 * 60, plan.text('start-at'))) return;

  const index = Number(plan.id) % LEAD_TIMES.length;
  const lead = LEAD_TIMES[index];
  const hours = HOURS_FROM_DISPATCH[index];
  if (!lead || !hours) return;

  for (const change of plan.many('job-production-plan-status-changes')) {
    const time = { submitted: lead.submitted, approved: lead.approved }[change.text('status')];
    if (time)
      change.set({
        'changed-at': instantAt(
          addDays(plan.text('start-on'), -lead.days),
          time,
          calendar.zone,
        ).toISOString(),
      });
  }

  for (const dispatched of plan.many('job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift')) {
    dispatched.set({ 'created-at': calendar.minutesAfter(-60 * hours, plan.text('start-at')) });
  }
}
