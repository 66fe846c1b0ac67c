import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';

const [BID, FORECAST] = ['1', '2'];

test('the light copy follows every load of the full set, and links to light copies', async () => {
  const { store, demo } = await startServices();
  const project = await store.find('project', '1', { include: 'project-estimate-sets' });
  const lite = store.peek('project-estimate-set-lite', FORECAST);

  expect(lite?.backupEstimateSet).toBe(store.peek('project-estimate-set-lite', BID));
  expect(store.peek('project-estimate-set', FORECAST)?.backupEstimateSet).toBe(project.bidEstimateSet);
  expect(project.liteProjectEstimateSets.map(({ name }) => name)).toEqual(['Bid', 'Forecast', 'Best Case']);

  demo.db.get('project-estimate-sets', FORECAST).set({ name: 'June Forecast' });
  await store.find('project-estimate-set', FORECAST, { reload: true });
  expect(lite?.name).toBe('June Forecast');
});

test('light copies load alone, and list the estimates that are loaded later', async () => {
  const { store } = await startServices();
  const [bid] = await store.query('project-estimate-set-lite', {
    filter: { project: '1' },
    include: 'project',
  });
  expect(store.peekAll('project-estimate-set')).toEqual([]);

  const estimate = await store.find('project-revenue-item-price-estimate', '1');
  expect(estimate.liteProjectEstimateSet).toBe(bid);
  expect(bid?.projectRevenueItemPriceEstimates).toContain(estimate);
});

test('a price as a multiple of cost reads like any estimate, and the rest comes from the backup', async () => {
  const { store } = await startServices();
  const price = await store
    .create('project-revenue-item-price-estimate', {
      projectRevenueItemId: '1',
      projectEstimateSetId: FORECAST,
      kind: 'cost_multiplier',
      costMultiplier: 1.2,
    })
    .save();
  const [milling] = (await store.find('project-estimate-set', FORECAST)).effectiveEstimates;

  // The forecast has 9.75 for trucking, and the bid has 10.50 for labor. The price is 1.2 times their sum.
  expect(price.estimate).toEqual({ mean: 24.3 });
  expect(milling).toMatchObject({
    project_revenue_item_price_estimate_price_per_unit: 24.3,
    project_revenue_item_quantity_estimate_estimate: { mean: 2900 },
  });
});
