import { saveValues } from '@data/persistence/save-values';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { LineupTruckers } from './lineup-truckers';

test('two panels share one load, in which an unmanaged trucker is not taken for a managed one', async () => {
  const { app, demo } = await startServices({
    prepare: ({ db }) => db.get('truckers', 1).set({ 'is-managed': false }),
  });
  const { fetchTruckersForBroker } = app.use(LineupTruckers);
  const before = demo.requests.length;

  const [first, second] = await Promise.all([
    fetchTruckersForBroker.perform('1'),
    fetchTruckersForBroker.perform('1'),
  ]);

  expect(second).toEqual(first);
  expect(demo.requests).toHaveLength(before + 2);
  expect(first?.brokerTruckers.find(({ id }) => id === '1')?.isManaged).toBe(false);
});

test('a trucker that the dispatcher has just added can be given a shift at once', async () => {
  const { app, store, demo } = await startServices();
  const { fetchTruckersForBroker } = app.use(LineupTruckers);
  await fetchTruckersForBroker.perform('1');

  const application = demo.db.add('trucker-applications', { 'company-name': 'Zinnia Hauling', broker: 1 });
  const approval = await saveValues(store.create('trucker-application-approval'), {
    truckerApplicationId: application.id,
  });

  const branchTruckers = await fetchTruckersForBroker.perform('1');
  expect(branchTruckers?.brokerTruckers.map(({ id }) => id)).toContain(approval.truckerId);
});
