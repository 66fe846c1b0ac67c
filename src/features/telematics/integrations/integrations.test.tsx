import { act, screen, waitFor, within } from '@testing-library/react';
import { dragByKeys } from '@testing/drag-by-keys';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const BRANCH = '/browse/branches/1';
const INTEGRATIONS = `${BRANCH}/integrations`;

test.each([
  ['geotab-vehicle-matcher', 'geotab-vehicle-matcher'],
  ['site-events', 'site-events'],
  ['keep-truckin', 'keep-truckin/vehicle-matcher'],
  ['keep-truckin/user-matcher', 'keep-truckin/user-matcher'],
])('the former address %s leads to its own screen', async (former, current) => {
  const { router } = await startApp({ as: 'planner', at: `${BRANCH}/${former}` });

  expect(router.current?.path).toBe(`${INTEGRATIONS}/${current}`);
});

test('a branch is offered the services that are open to it, and nobody else is let in', async () => {
  const configuration = { vehicleMatchers: { geotabVehicles: ['1', '2'], keepTruckin: ['2'] } };
  await startApp({ as: 'planner', at: INTEGRATIONS, configuration });

  expect(await screen.findByRole('link', { name: /Geotab/ })).toBeVisible();
  expect(screen.queryByRole('link', { name: /Keep Truckin/ })).toBeNull();
});

test('a trucker is turned away from the integrations', async () => {
  const { app, router } = await startApp({ as: 'trucker', at: INTEGRATIONS });

  await waitFor(() => expect(router.current?.path).toBe('/browse'));
  expect(flashTexts(app)).toContain('You do not have permission to view that screen.');
});

test('a trailer is matched by a drag and by the list, and a refused match is undone', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: `${INTEGRATIONS}/geotab-vehicle-matcher`,
    prepare({ db }) {
      for (const row of db.all('geotab-vehicles')) row.remove();
      db.add('geotab-vehicles', { broker: 1, trucker: 1, 'vehicle-number': 'G-7', tractor: 1 });
      db.get('trailers', 1).set({ number: 'ab-1' });
      db.get('trailers', 2).set({ number: 'ab-2' });
      db.get('trailers', 3).set({ number: 'ab-2', 'in-service': false });
    },
  });
  const [vehicle] = demo.db.all('geotab-vehicles');
  const record = within(await screen.findByRole('list', { name: 'Geotab' }));

  await user.type(screen.getByRole('searchbox', { name: 'Number or name' }), 'AB');
  const open = within(screen.getByRole('list', { name: 'Not matched yet' }));
  await waitFor(() => expect(open.getAllByRole('listitem')).toHaveLength(2));

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'The provider is busy', times: 1 });
  await dragByKeys(user, 'ab-1', 'Match with G-7');
  await act(networkIdle);
  expect(open.getByText('ab-1')).toBeVisible();
  expect(vehicle?.one('trailer')).toBeUndefined();

  await dragByKeys(user, 'ab-2', 'Match with G-7');
  await record.findByText('Trailer ab-2');
  expect(vehicle?.one('trailer')?.id).toBe('2');
  expect(open.queryByText('ab-2')).toBeNull();

  await user.click(record.getByRole('button', { name: 'Unmatch trailer ab-2 from G-7' }));
  await open.findByText('ab-2');
  expect(vehicle?.one('trailer')).toBeUndefined();
  expect(vehicle?.one('tractor')?.id).toBe('1');
});

test('a refused switch of a supplier’s integration goes back', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: `${BRANCH}/material-suppliers/1/integrations`,
    prepare: ({ db }) => db.get('material-suppliers', 1).set({ 'material-transaction-integration': false }),
  });
  const integration = await screen.findByRole('switch', { name: 'Ticket integration' });
  const supplier = demo.db.get('material-suppliers', 1);

  await user.click(integration);
  await act(networkIdle);
  expect(supplier.flag('material-transaction-integration')).toBe(true);

  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Not now', times: 1 });
  await user.click(integration);
  await screen.findByText(/Not now/);
  expect(supplier.flag('material-transaction-integration')).toBe(true);
});
