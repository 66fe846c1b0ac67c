import { screen } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('every table of trucking volume heeds the filters above it', async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/trucking-volume?customerId=1',
  });
  await screen.findByRole('table', { name: 'Driver Days by Contractor' });

  const asked = demo.db.all('shift-summaries').map((summary) => summary.get('filters'));
  expect(asked).toHaveLength(3);
  for (const filters of asked)
    expect(filters).toEqual({ is_stockpiling: 'false', broker: '1', customer: '1' });
});
