import type { Row } from '@demo/database/row';
import { type SeedTools, seed } from '@demo/engine/seed';
import { clamp } from '@lib/numbers/arithmetic';
import { sumBy } from '@lib/numbers/statistics';
import { plansSeed } from '../plans/plans.seed';
import { trailerClassificationsSeed } from '../units/trailer-classifications.seed';
import { Dispatch } from './dispatch';

const SMALL_COMPANY_PLAN_COUNT = 60;
const TEMPLATE_DAY = -400;
const LOADS_PER_SHIFT = 7;
const MINUTES_BETWEEN_TRUCKS = 10;

/** Every live plan and every template has its shifts. An approved one has them tendered, mostly accepted, with drivers who checked in. */
export const shiftsSeed = seed('shifts', [plansSeed, trailerClassificationsSeed], (tools) => {
  const dispatch = new Dispatch(tools);

  for (const plan of tools.db.all('job-production-plans')) {
    const job = plan.one('zombie-job');
    const status = plan.text('status');
    if (!job || status === 'abandoned' || status === 'scrapped') continue;

    const isLean = tools.scale === 'large' && Number(plan.id) > SMALL_COMPANY_PLAN_COUNT;
    const shifts = addShifts(plan, job, isLean ? 2 : truckCountOf(plan), tools);

    if (status === 'approved' || status === 'complete') dispatch.tender(job, shifts, { isLean });
    if (status === 'cancelled')
      for (const shift of shifts) shift.set({ 'cancelled-at': tools.calendar.at(-8, '15:00') });
  }
});

const tonsOf = (plan: Row) =>
  sumBy(plan.many('job-production-plan-segments'), (segment) => segment.number('quantity'));
const loadsOf = (plan: Row) => tonsOf(plan) / (plan.number('tons-per-cycle') || 22);
const truckCountOf = (plan: Row) =>
  tonsOf(plan) > 0 ? clamp(Math.ceil(loadsOf(plan) / LOADS_PER_SHIFT), 2, 7) : 0;

function addShifts(plan: Row, job: Row, count: number, { db, calendar }: SeedTools): Row[] {
  // A template has no day, so its shifts get a date long past.
  const startAt = plan.text('start-at') || calendar.at(TEMPLATE_DAY, plan.text('start-time'));
  const shared = {
    job,
    'end-at': plan.text('end-at') || calendar.minutesAfter(8 * 60, startAt),
    'start-site': plan.one('start-site') ?? plan.one('job-site'),
    'trailer-classification':
      plan.one('job-production-plan-trailer-classifications.trailer-classification') ?? 1,
    'is-managed': true,
    'expected-material-transaction-count': Math.ceil(loadsOf(plan) / count),
    'expected-material-transaction-tons': Math.round(tonsOf(plan) / count),
  };

  return Array.from({ length: count }, (_, index) =>
    db.add('job-schedule-shifts', {
      ...shared,
      'start-at': calendar.minutesAfter(index * MINUTES_BETWEEN_TRUCKS, startAt),
    }),
  );
}
