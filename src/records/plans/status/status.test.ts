import { addPlan } from '@demo/domains/plans/add-plan';
import { addTender } from '@demo/domains/tenders/add-tender';
import { FlashMessages } from '@platform/flash/flash-messages';
import { flashTexts } from '@testing/flash-texts';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { statuses } from './plan-statuses';
import { newStatusOptionsOf } from './plan-transitions';
import { setbackOf } from './setback-of';
import { statusOptions } from './status-options';

async function planThatIs(status: string) {
  const services = await startServices({ as: 'planner' });
  const { id } = addPlan(services.demo.db.get('job-sites', 1), { status });

  return { ...services, plan: await services.store.find('job-production-plan', id) };
}

test.each(
  statuses.flatMap((status) => newStatusOptionsOf(status).map(({ label }) => [status, label] as const)),
)('the server lets a plan that is %s be %s', async (status, newStatus) => {
  const { plan } = await planThatIs(status);
  await plan.changeStatusTask.perform({ newStatus });

  expect(statuses.filter((other) => other !== status)).toContain(plan.status);
});

test('a cancellation is kept in the history with its reason, and says what else it did', async () => {
  const { app, store, plan } = await planThatIs('approved');
  const reason = await store.find('job-production-plan-cancellation-reason-type', '1');

  await plan.changeStatusTask.perform({
    newStatus: 'cancelled',
    comment: 'Rain',
    jobProductionPlanCancellationReasonType: reason,
  });

  const change = plan.jobProductionPlanStatusChanges.at(-1);
  expect([
    change?.comment,
    change?.changedBy?.name,
    change?.jobProductionPlanCancellationReasonTypeId,
  ]).toEqual(['Rain', 'Paula Okafor', '1']);
  expect(flashTexts(app)).toEqual([expect.stringContaining('Related tenders and shifts were cancelled')]);
});

test('the shifts of a cancelled plan show at once that they are cancelled too, and their releases are free again', async () => {
  const { demo, store, plan } = await planThatIs('approved');
  const row = demo.db.get('job-production-plans', plan.id);
  const shift = demo.db.add('job-schedule-shifts', {
    job: row.one('zombie-job'),
    'start-at': demo.db.calendar.minutesAfter(60 * 24),
  });
  const release = demo.db.add('material-purchase-order-releases', {
    'purchase-order': 1,
    status: 'approved',
    'tender-job-schedule-shift': addTender([shift], {
      seller: demo.db.get('truckers', 1),
      status: 'accepted',
    })[0],
  });
  await store.find('job-production-plan', plan.id, { include: 'job-schedule-shifts', reload: true });
  expect(plan.jobScheduleShifts.map(({ cancelledAt }) => !!cancelledAt)).toEqual([false]);

  await plan.changeStatusTask.perform({ newStatus: 'cancelled' });

  expect(plan.jobScheduleShifts.map(({ cancelledAt }) => !!cancelledAt)).toEqual([true]);
  expect(release.one('tender-job-schedule-shift')?.id).toBeUndefined();
});

test('a refused change leaves nothing behind', async () => {
  const { app, store, plan } = await planThatIs('editing');

  await expect(plan.changeStatusTask.perform({ newStatus: 'cancelled' })).rejects.toThrow();
  expect([
    plan.status,
    store.peekAll('job-production-plan-cancellation'),
    app.use(FlashMessages).queue,
  ]).toEqual(['editing', [], []]);
});

test('a change counts as made although the plan cannot be loaded again', async () => {
  const { app, demo, plan } = await planThatIs('editing');

  demo.faults.add({ method: 'GET', status: 502 });
  await plan.changeStatusTask.perform({ newStatus: 'submitted' });

  expect(demo.db.get('job-production-plans', plan.id).text('status')).toBe('submitted');
  expect(flashTexts(app)).toEqual([expect.stringMatching(/^The status was changed, but/)]);
});

test.each([
  ['editing', {}, ['abandoned']],
  ['editing', { userId: '7' }, ['submitted', 'abandoned']],
  ['approved', { userId: '7' }, ['cancelled', 'scrapped']],
  ['submitted', { isManagerOfCustomer: true }, ['approved', 'rejected', 'abandoned']],
  ['complete', { isManagerOfCustomer: true }, []],
  ['complete', { isMemberOfBranch: true }, ['uncomplete']],
  ['scrapped', { isMemberOfBranch: true }, []],
])('a plan that is %s offers %o: %j', (status, rights, offered) => {
  const nobody = { userId: null, isMemberOfBranch: false, isManagerOfCustomer: false };
  const options = statusOptions({ status, plannerId: '7', createdById: null }, { ...nobody, ...rights });

  expect(options.map(({ label }) => label)).toEqual(offered);
});

test.each([
  ['approved', 'On hold'],
  ['cancelled', 'Cancelled'],
  ['complete', undefined],
] as const)('if a plan is %s and nobody has ended its hold, its crew reads: %s', (status, text) => {
  expect(setbackOf({ status, isOnHold: true })).toBe(text);
});
