import { act, screen, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const UTILIZATION = '/browse/branches/1/monitor/driver-utilization';

test('the operations staff are turned away to their branch', async () => {
  const { app, router, visit, networkIdle } = await startApp({ as: 'operations', at: '/browse/branches/1' });
  await act(networkIdle);
  await visit(UTILIZATION);

  expect(router.current?.path).toBe('/browse/branches/1');
  expect(flashTexts(app)).toContain('You do not have permission to view that screen.');
});

test('a manager sees the driver days by cost, of the usual trailer and the trucker in the address first', async () => {
  const { demo } = await startApp({ as: 'planner', at: `${UTILIZATION}?trucker=1` });
  const table = await screen.findByRole('table', { name: 'Driver Days by Cost' });
  await screen.findByText('Worth of Driver Days');

  expect(within(table).getByRole('columnheader', { name: 'This Much or Less' })).toBeVisible();
  expect(demo.db.all('driver-day-summaries').map((row) => row.get('filters'))).toContainEqual({
    broker: '1',
    is_managed: true,
    is_timecarded: true,
    is_driver_assigned: true,
    year: expect.any(Number) as number,
    trailer_classification: expect.any(String) as string,
    trucker: '1',
  });
});

test('the table by trailer can be limited to some trailers and figures', async () => {
  const { user } = await startApp({ as: 'planner', at: UTILIZATION });
  const table = within(await screen.findByRole('table', { name: 'Driver Days by Trailer' }));

  await pickOption(user, 'Trailers', 'Quad Axle');
  await user.keyboard('{Escape}');
  expect(table.getAllByRole('row')).toHaveLength(2);

  await user.click(screen.getAllByRole('combobox', { name: 'Figures' })[0] as HTMLElement);
  await user.click(await screen.findByRole('option', { name: 'Days' }));
  expect(table.queryByRole('columnheader', { name: /Cost per Day/ })).toBeNull();
});
