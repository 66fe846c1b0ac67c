import { spawn } from '@core/tasks/spawn';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { CloseOuts } from './dashboard/close-out-lists';

test.each([
  { process: null, site: null, byDriver: false, expects: true },
  { process: null, site: 'admin', byDriver: false, expects: false },
  { process: 'admin', site: null, byDriver: false, expects: false },
  { process: 'field', site: 'admin', byDriver: true, expects: false },
])(
  'under a customer that approves in the field, the process of a plan or its job site counts: %o',
  async ({ process, site, byDriver, expects }) => {
    const { store, demo } = await startServices();
    const { plan, shift: row } = addWorkingShift(demo.db, demo.db.calendar.now);
    plan.set({
      'default-time-card-approval-process': process,
      'is-expecting-driver-field-approval-time-card': byDriver,
    });
    plan.one('job-site')?.set({ 'default-time-card-approval-process': site });
    demo.db.get('customer-settings', 1).set({ 'default-time-card-approval-process': 'field' });

    const shift = await store.find('time-card.status.tender-job-schedule-shift', row.id, {
      include:
        'job-schedule-shift.customer,job-schedule-shift.job-site,job-schedule-shift.job.job-production-plan',
    });

    expect(shift.isExpectingTimeCardPreApproval).toBe(expects);
  },
);

test('without an organization or days, the lists have all open work until days are chosen', async () => {
  const { app, demo } = await startSession({ as: 'planner' });
  const { calendar } = demo.db;
  const old = demo.db.add('time-cards', {
    status: 'editing',
    'start-at': calendar.at(-40, '07:00'),
    'end-at': calendar.at(-40, '15:00'),
  });
  const lists = app.use(CloseOuts).for({ loadWithoutDatesInitially: true });
  const hasOld = () => lists.timeCardsRequiringSubmission.some(({ id }) => id === old.id);

  await spawn(lists, () => lists.load());
  expect([hasOld(), JSON.stringify(demo.requests).includes('shift-date-min')]).toEqual([true, false]);

  lists.chosenDays = { startOn: lists.today, endOn: lists.today };
  expect(hasOld()).toBe(false);
});

test('a shift that got its card and a card that got its audit leave the lists, also when those are shown again', async () => {
  const { app, demo } = await startSession({ as: 'planner' });
  const { db } = demo;
  const { shift } = addWorkingShift(db, db.calendar.at(-1, '07:00'), { 'is-expecting-time-card': true });
  shift.one('job-schedule-shift')?.set({ 'is-managed': true });
  const card = db
    .all('time-cards')
    .findLast((each) => each.one('broker')?.id === '1' && each.text('start-at') > db.calendar.at(-6));
  card?.set({ status: 'approved' }).one('time-card-approval-audit')?.remove();
  db.get('broker-settings', 1).set({ 'is-auditing-time-card-approvals': true });

  const scope = { organizationModelName: 'broker', organizationId: '1' } as const;
  const open = () => {
    const { shiftsWithoutTimeCards, timeCardsRequiringAudit } = app.use(CloseOuts).for(scope);

    return [
      shiftsWithoutTimeCards.some(({ id }) => id === shift.id),
      timeCardsRequiringAudit.some(({ id }) => id === card?.id),
    ];
  };
  const lists = app.use(CloseOuts).for(scope);

  await spawn(lists, () => lists.load());
  expect(open()).toEqual([true, true]);

  db.add('time-cards', { 'tender-job-schedule-shift': shift, status: 'editing' });
  db.add('time-card-approval-audits', { 'time-card': card, user: 2 });
  await spawn(lists, () => lists.load());
  expect(open()).toEqual([false, false]);
});
