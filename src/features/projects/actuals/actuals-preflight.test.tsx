import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { ActualsPreflight } from './actuals-preflight';

test('a plan that was called off is listed, but what it was to produce does not count', async () => {
  const { demo, store, show } = await startPiece();
  const { db } = demo;
  const item = db.add('project-phase-revenue-items', {});
  for (const [status, quantity] of [
    ['approved', 0.25],
    ['cancelled', 0.5],
    ['scrapped', 0.5],
  ])
    db.add('job-production-plan-project-phase-revenue-items', {
      'project-phase-revenue-item': item,
      'job-production-plan': db.add('job-production-plans', { status }),
      quantity,
    });

  show(<ActualsPreflight item={await store.find('project-phase-revenue-item', item.id)} />);
  const table = await screen.findByRole('table', { name: 'Plans with this item' });

  expect(table.querySelectorAll('tbody tr')).toHaveLength(3);
  expect(table.querySelector('tfoot')?.textContent).toBe('Total0.250');
});
