import { seedDemoCompany } from '@demo/demo-company';
import { DEMO_USERS } from '@demo/demo-users';
import { expect, test } from 'vitest';
import { livePlanOf } from './live-plan';
import { workingShiftsOf } from './observations';

test.each(['2026-06-10T15:00:00Z', '2026-11-01T07:40:00Z'])('a plan is live at %s', (now) => {
  const { db } = seedDemoCompany({ now: new Date(now) });
  const plan = livePlanOf(db);
  const tickets = plan.many('material-transactions');

  expect(plan.flag('is-live')).toBe(true);
  expect(workingShiftsOf(plan).filter((shift) => shift.many('site-events').length > 8)).toHaveLength(6);
  expect(new Set(tickets.map((ticket) => ticket.one('material-type'))).size).toBe(2);
  expect(new Set(tickets.map((ticket) => ticket.one('material-site'))).size).toBe(1);

  const underWay = db
    .where('tender-job-schedule-shifts', { 'seller-operations-contact': DEMO_USERS.driver.id })
    .filter((shift) => shift.text('start-at') <= db.calendar.now && db.calendar.now < shift.text('end-at'));
  expect(underWay.map((shift) => shift.one('job-schedule-shift.job-production-plan')?.id)).toEqual([plan.id]);
});
