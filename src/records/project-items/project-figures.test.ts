import { spawn } from '@core/tasks/spawn';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';
import { getProjectPhaseRevenueItemEstimates } from '../project-estimates/effective-estimates';
import { fetchActualsMeta } from './actual-amounts';
import { sortProjectPhaseRevenueItems, sortProjectRevenueItems } from './item-order';

it('orders revenue items by their numbers, part by part', () => {
  const items = ['1.10', '1.2', '1.a', '', '2.1', '2'].map((id) => ({ externalDeveloperRevenueItemId: id }));

  expect(sortProjectRevenueItems(items).map((item) => item.externalDeveloperRevenueItemId)).toEqual([
    '',
    '1.2',
    '1.10',
    '1.a',
    '2',
    '2.1',
  ]);
});

it('orders phases by their place as a number', () => {
  const entries = [10, 2, 0].map((index) => ({ project_phase_sequence_index: index }));

  expect(sortProjectPhaseRevenueItems(entries).map((entry) => entry.project_phase_sequence_index)).toEqual([
    0, 2, 10,
  ]);
});

it('finds a phase item’s estimates, and fetches its actual amounts once', async () => {
  const { store, demo } = await startServices();
  const item = await store.find('project-phase-revenue-item', '1', { include: 'project-revenue-item' });
  const [estimateSet] = await store.query('project-estimate-set', { filter: { project: '1' } });

  expect(String(getProjectPhaseRevenueItemEstimates(item, estimateSet)?.project_phase_revenue_item_id)).toBe(
    '1',
  );

  const before = demo.requests.length;
  await spawn(item, () => fetchActualsMeta(item));
  await spawn(item, () => fetchActualsMeta(item));
  expect(demo.requests).toHaveLength(before + 1);
});
