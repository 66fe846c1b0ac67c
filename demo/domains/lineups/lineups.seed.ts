import type { Row } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { type DayPart, TIMES } from '@lib/dates/day-parts';
import { lineupWindow } from '@records/lineups/lineup-window';
import { membersOf } from '../people/members';
import { shiftsSeed } from '../shifts/shifts.seed';

const DAYS = [0, 1, -1];
const CUSTOMER_IDS = [1, 2, 3];
const STATUSES = new Set(['submitted', 'approved', 'complete']);

const OWN_HIRER_ID = 2;

/**
 * Three customers line up their plans from yesterday to tomorrow, and one of them hires its truckers itself. Shifts that were tendered
 * count as dispatched.
 */
export const lineupsSeed = seed('lineups', [shiftsSeed], ({ db, calendar }) => {
  db.get('customers', OWN_HIRER_ID).set({ '_brokers-lineup-shifts': false });

  for (const customer of CUSTOMER_IDS.map((id) => db.get('customers', id))) {
    const plans = db
      .where('job-production-plans', { customer })
      .filter((plan) => STATUSES.has(plan.text('status')));

    for (const day of DAYS) {
      for (const { label } of TIMES) addLineup(customer, calendar.day(day), label, plans);
    }
  }
});

function addLineup(customer: Row, day: string, part: DayPart, candidates: readonly Row[]): void {
  const { db } = customer;
  const { startAtMin, startAtMax } = lineupWindow(day, part, db.calendar.zone);
  const [first, last] = [startAtMin.toISOString(), startAtMax.toISOString()];

  const plans = candidates.filter(
    (plan) =>
      plan.text('start-on') === day && first <= plan.text('start-at') && plan.text('start-at') <= last,
  );
  if (plans.length === 0) return;

  const lineup = db.add('lineups', {
    customer,
    name: part === 'day' ? 'Day Crews' : 'Night Crews',
    'start-at-min': first,
    'start-at-max': last,
  });

  for (const plan of plans) {
    db.add('lineup-job-production-plans', { lineup, 'job-production-plan': plan });
    for (const shift of plan.many('job-schedule-shifts')) addShift(lineup, shift);
  }
}

function addShift(lineup: Row, shift: Row): void {
  const { db } = lineup;
  const tender = shift
    .many('tender-job-schedule-shifts.broker-tender')
    .find((row) => row.text('status') !== 'rejected');

  const lineupShift = db.add('lineup-job-schedule-shifts', {
    lineup,
    'job-schedule-shift': shift,
    'trailer-classification': shift.one('trailer-classification'),
    trucker: tender?.one('seller'),
    driver: shift.one('accepted-driver'),
    'is-expecting-time-card': true,
    'is-ready-to-dispatch': !!tender,
  });
  if (!tender) return;

  db.add('lineup-dispatch-shifts', {
    'lineup-dispatch': lineup.one('lineup-dispatches') ?? addDispatch(lineup, tender),
    'lineup-job-schedule-shift': lineupShift,
    'created-at': tender.get('created-at'),
  });
}

function addDispatch(lineup: Row, tender: Row): Row {
  return lineup.db.add('lineup-dispatches', {
    lineup,
    'auto-accept-trucker-tenders': false,
    'is-fulfilled': true,
    'fulfilled-with-auto-offer': true,
    'fulfillment-count': 1,
    'fulfillment-result': 'success',
    'created-at': tender.get('created-at'),
    'created-by': tender.many('buyer').flatMap((branch) => membersOf(branch))[0],
  });
}
