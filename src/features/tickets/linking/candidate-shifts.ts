import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import type { Shift } from '@features/shifts/frame/shift';
import { sortByDate } from '@lib/dates/compare-dates';
import { addDays, dayOf } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';

const DAYS_BACK = 5;
const DAYS_AHEAD = 2;

const PLAN_SHIFTS = [
  'seller-operations-contact',
  'material-transactions',
  'accepted-trucker',
  'trailer',
  'tractor',
  { 'job-schedule-shift': [{ job: ['job-production-plan'] }] },
  'tender',
];

/** Loads the shifts that the server proposes for a ticket. */
export function* fetchSuggestedShifts(app: App, ticketId: string): Flow<readonly Shift[]> {
  const scope = yield* app.use(Store).find('material-transaction-field-scope', ticketId, {
    include: [
      {
        'tender-job-schedule-shifts': [
          'seller-operations-contact',
          'accepted-trucker',
          'job-schedule-shift.job.job-production-plan',
        ],
      },
    ],
    reload: true,
  });

  return scope.tenderJobScheduleShifts;
}

/**
 * Loads the other shifts of a shift's driver. The period begins five days before today, or before the shift if it is older. It
 * ends two days after the shift.
 */
export function* fetchDriverShifts(app: App, shiftId: string): Flow<readonly Shift[]> {
  const shift = yield* app.use(Store).find('tender-job-schedule-shift', shiftId);
  const { sellerOperationsContactId, startAt } = shift;
  if (!sellerOperationsContactId || !startAt) return [];

  const day = dayOf(startAt, zoneOf(shift));
  const firstDay = addDays(app.use(DateTimeFormatter).today(zoneOf(shift)), -DAYS_BACK);

  return yield* app.use(QueryAll).perform('tender-job-schedule-shift', {
    filter: {
      cancelled: 'false',
      'related-tender-status': 'accepted',
      'seller-operations-contact': sellerOperationsContactId,
      'shift-starts-before': addDays(day, DAYS_AHEAD),
      'shift-starts-after': day > firstDay ? firstDay : addDays(day, -DAYS_BACK),
      'not-id': shiftId,
    },
    sort: '-start-at,-updated_at',
    include:
      'tender.seller,tender.buyer,job-schedule-shift,job-schedule-shift.job,job-schedule-shift.job.job-production-plan,material-transactions',
  });
}

/** A plan's working shifts, earliest first. */
export function* fetchJobShifts(app: App, planId: string): Flow<readonly Shift[]> {
  const [plan] = yield* app.use(Store).query('job-production-plan', {
    filter: { id: planId },
    include: [{ 'tender-job-schedule-shifts': PLAN_SHIFTS }],
  });

  const shifts = (plan?.tenderJobScheduleShifts ?? []).filter(
    (shift) => shift.isBrokerShift && !shift.cancelledAt && shift.tender?.status === 'accepted',
  );

  return sortByDate(shifts, 'startAt');
}
