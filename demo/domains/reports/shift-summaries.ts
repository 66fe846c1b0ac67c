import type { Row } from '@demo/database/row';
import { Random } from '@demo/engine/random';
import { resource } from '@demo/engine/resource';
import { isCounted, tonsOfTickets } from '../tickets/tickets';
import {
  calendarLevels,
  count,
  entity,
  fillIn,
  hoursBetween,
  idAndName,
  isInPeriod,
  type Level,
  medianOf,
  type Metric,
  ratioOf,
  shareOf,
  type Summary,
  sumOf,
} from './summary';

const PLAN = 'job-schedule-shift.job-production-plan';

/** Returns the shifts that truckers have accepted for these planned shifts, without the cancelled ones. */
export function workingShiftsOf(planned: readonly Row[]): Row[] {
  return planned
    .filter((shift) => !shift.get('cancelled-at'))
    .flatMap((shift) => shift.many('accepted-broker-tender-job-schedule-shift'));
}

/** Returns the hours on the shift's time card, or the scheduled hours if it has no card yet. */
export function hoursOfShift(shift: Row): number {
  return (
    cardOf(shift)?.number('total-hours') ?? hoursBetween(shift.text('start-at'), shift.text('end-at')) ?? 0
  );
}

export const contractorOf = (plan: Row | undefined): Row | undefined =>
  plan?.one('contractor') ?? plan?.one('customer.default-contractor');

/** A plan without a contractor counts for its customer. */
export function contractorLevel(planOf: (row: Row) => Row | undefined): Level {
  return entity((row) => {
    const plan = planOf(row);
    const contractor = contractorOf(plan);

    return contractor ? idAndName(contractor) : [null, plan?.one('customer')?.text('company-name') ?? null];
  });
}

const cardOf = (shift: Row) => shift.one('time-cards');
const dayOf = (shift: Row) => shift.db.calendar.dayOf(shift.text('start-at'));
const hasStatus = (shift: Row, ...statuses: string[]) =>
  statuses.includes(cardOf(shift)?.text('status') ?? '');

const changedTo = (shift: Row, status: string) =>
  shift
    .many('time-cards.time-card-status-changes')
    .find((change) => change.text('status') === status)
    ?.text('changed-at');

const ofThoseExpectingCards =
  (metric: Metric): Metric =>
  (shifts) =>
    metric(shifts.filter((shift) => shift.flag('is-expecting-time-card')));

const cardShare = (test: (shift: Row) => unknown) => ofThoseExpectingCards(shareOf(test));

const hours = sumOf(hoursOfShift);

const driverDays: Metric = (shifts) =>
  new Set(
    shifts.flatMap((shift) => shift.many('seller-operations-contact').map(({ id }) => id + dayOf(shift))),
  ).size;

/** Invents the share of a shift during which its truck was tracked, because the demo keeps no past positions. */
const trackedShareOf = (shift: Row) =>
  shift.one('ready-to-work') ? new Random(shift.handle).decimal(0.7, 1) : 0;

function isOnTime(shift: Row): boolean {
  const checkIn = shift.one('ready-to-work');

  return !!checkIn && checkIn.text('occurred-at') <= shift.text('start-at');
}

const SHIFTS: Summary = {
  hasTotal: true,
  levels: {
    ...calendarLevels(dayOf),
    broker: 'tender.buyer',
    trucker: 'tender.seller',
    driver: 'seller-operations-contact',
    customer: 'job-schedule-shift.customer',
    trailer_classification: 'job-schedule-shift.trailer-classification',
    planner: `${PLAN}.planner`,
    business_unit: `${PLAN}.business-unit`,
    contractor: contractorLevel((shift) => shift.one(PLAN)),
    job_number: (shift) => shift.one(PLAN)?.text('job-number'),
    managed: (shift) => shift.flag('is-managed'),
    expects_time_cards: (shift) => shift.flag('is-expecting-time-card'),
    is_stockpiling: (shift) => shift.one('job-schedule-shift.job-site')?.flag('is-stockpiling') ?? false,
  },
  metrics: {
    shift_count: count,
    driver_days: driverDays,
    hours_sum: hours,
    hours_per_driver_day: ratioOf(hours, driverDays),
    tons_sum: sumOf((shift) => tonsOfTickets(shift.many('material-transactions').filter(isCounted))),
    revenue_sum: sumOf((shift) => cardOf(shift)?.number('revenue-amount')),
    cost_sum: sumOf((shift) => cardOf(shift)?.number('cost-amount')),

    check_in_pct: shareOf((shift) => shift.one('ready-to-work')),
    on_time_check_in_pct: shareOf(isOnTime),
    gps_tracked_hours_pct: ratioOf(
      sumOf((shift) => hoursOfShift(shift) * trackedShareOf(shift)),
      hours,
    ),

    time_card_creation_pct: cardShare(cardOf),
    time_card_submission_pct: cardShare((shift) => hasStatus(shift, 'submitted', 'approved')),
    time_card_overall_approval_pct: cardShare((shift) => hasStatus(shift, 'approved')),
    time_card_audit_pct: cardShare((shift) => cardOf(shift)?.one('time-card-approval-audit')),
    time_card_pre_approval_pct: cardShare((shift) => shift.one('time-card-pre-approval')),
    approved_via_pre_approval_pct: cardShare(
      (shift) => shift.one('time-card-pre-approval') && hasStatus(shift, 'approved'),
    ),
    time_card_submission_latency_median: medianOf((shift) =>
      hoursBetween(cardOf(shift)?.text('end-at'), changedTo(shift, 'submitted')),
    ),
    time_card_approval_latency_median: medianOf((shift) =>
      hoursBetween(changedTo(shift, 'submitted'), changedTo(shift, 'approved')),
    ),
    time_card_pre_approval_latency_median: medianOf((shift) =>
      hoursBetween(shift.text('start-at'), shift.one('time-card-pre-approval')?.text('created-at')),
    ),
  },
};

export const shiftSummaries = resource('shift-summaries', {
  required: ['start-on', 'end-on'],
  onCreate(request, { db }) {
    const latestStart = request.text('start-at-max');
    const planned = db
      .all('job-schedule-shifts')
      .filter((shift) => isInPeriod(request, shift.text('start-date')))
      .filter((shift) => !latestStart || Date.parse(shift.text('start-at')) <= Date.parse(latestStart));

    fillIn(request, workingShiftsOf(planned), SHIFTS);
  },
});
