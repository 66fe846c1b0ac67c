import { PlanParts } from '@features/plans/editor/plan-parts';
import { CustomerOptions } from '@records/option-lists/customer-options';
import { TruckerOptions } from '@records/option-lists/trucker-options';
import { startServices } from '@testing/start-services';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';

/** Loads a branch's truckers as light copies. Then a colleague adds one. */
async function start() {
  const services = await startServices();
  const list = services.app.use(TruckerOptions).forBranch('1');
  await list.load();
  const added = services.demo.db.add('truckers', { 'company-name': 'Newcomer Hauling', broker: 1 });

  async function showsAdded() {
    const stop = autorun(() => list.value);
    await services.networkIdle();
    stop();
    return list.value?.some(({ id }) => id === added.id);
  }

  return { ...services, list, added, showsAdded };
}

type Started = Awaited<ReturnType<typeof start>>;

test.each<[string, boolean, (started: Started) => unknown]>([
  ['four minutes', false, ({ clock }) => clock.advance(4 * 60_000)],
  ['six minutes', true, ({ clock }) => clock.advance(6 * 60_000)],
  ['a save of its resource', true, async ({ store }) => (await store.find('trucker', '1')).save()],
  ['a save of another resource', false, async ({ store }) => (await store.find('customer', '1')).save()],
  ['a load of another list', false, ({ app }) => app.use(CustomerOptions).forBranch('1').load()],
])('after %s, a list that opens again reloads: %s', async (_, loadsAgain, happen) => {
  const started = await start();
  await happen(started);

  expect(await started.showsAdded()).toBe(loadsAgain);
});

test('during an outage, a task gets the stale list, and afterwards the new one', async () => {
  const { list, added, clock, demo } = await start();
  clock.advance(6 * 60_000);

  demo.faults.add({ drop: true, times: 1 });
  const stale = await list.load();
  const fresh = await list.load();

  expect(fresh.filter((trucker) => !stale.includes(trucker)).map(({ id }) => id)).toEqual([added.id]);
});

test('a record that a colleague has deleted is not listed, although another page had loaded it', async () => {
  const { app, demo, store } = await startServices();
  const [row] = demo.db.where('job-production-plans', { customer: 1 });
  const add = () =>
    demo.db.add('job-production-plan-cost-codes', { 'job-production-plan': row, 'cost-code': 1 }).id;
  const deletedId = add();
  const plan = await store.find('job-production-plan', row?.id ?? '');
  await plan.load('jobProductionPlanCostCodes');
  demo.db.get('job-production-plan-cost-codes', deletedId).remove();
  const list = app.use(PlanParts).costCodes(plan.id);
  const listedIds = async () => (await list.load()).map(({ id }) => id);

  expect(await listedIds()).not.toContain(deletedId);

  const addedId = add();
  await store.find('job-production-plan-cost-code', addedId, { include: 'job-production-plan' });
  expect(await listedIds()).toContain(addedId);
});
