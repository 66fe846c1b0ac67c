import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('every table of trucking volume heeds the filters above it', async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/trucking-volume?customerId=1',
  });
  const asked = () => demo.db.all('shift-summaries').map((summary) => summary.get('filters'));
  await waitFor(() => expect(asked()).toHaveLength(3));
  for (const filters of asked())
    expect(filters).toEqual({ is_stockpiling: 'false', broker: '1', customer: '1' });
});

test('a driver who works for two contractors on a day counts once in the total', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/monitor/trucking-volume?startOn=2026-06-10&endOn=2026-06-10',
  });

  const figure = await screen.findByText('Driver Days', { selector: 'dt' });
  const table = await screen.findByRole('table', { name: 'Driver Days by Contractor' });
  within(table).getByRole('row', { name: new RegExp(`^Total ${figure.nextSibling?.textContent} `) });
});

test.each([
  ['trucking-volume', '/v1/shift-summaries', 'Driver Days by Contractor'],
  ['driver-utilization', '/v1/driver-day-summaries', 'Driver Days by Cost'],
])('%s shows a table of its own request although the others are refused', async (page, path, table) => {
  const { demo, visit } = await startApp({ as: 'planner', at: '/browse/branches/1' });
  // The table sends its request before the page around it does.
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'Too many shifts', after: 1 });

  await visit(`/browse/branches/1/monitor/${page}`);

  await screen.findAllByText(/Too many shifts/);
  await screen.findByRole('table', { name: table });
});

test.each(['trucking-volume', 'truck-days-distribution', 'trucker-volume'])(
  "a customer's %s shows the days that its address names",
  async (page) => {
    const { demo } = await startApp({
      as: 'customer',
      at: `/browse/branches/1/customers/1/monitor/volume/${page}?start-on=2026-05-04&end-on=2026-05-08`,
    });

    await waitFor(() => expect(demo.db.all('shift-summaries')).not.toEqual([]));
    expect(demo.db.all('shift-summaries')[0]?.text('start-on')).toBe('2026-05-04');
  },
);
