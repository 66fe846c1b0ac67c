import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const TRACTORS = '/browse/branches/1/truckers/1/equipment/tractors';
const button = (name: string) => screen.getByRole('button', { name });
const field = (row: number, name: string) =>
  within(screen.getByRole('group', { name: `Tractor ${row}` })).getByRole('textbox', { name });

test('a batch trims what it splits, keeps an invalid and a refused row, and a retry doubles nothing', async () => {
  const { user, demo } = await startApp({ as: 'trucker', at: TRACTORS });
  const added = () =>
    demo.db
      .all('tractors')
      .filter((row) => row.text('number').includes('T-'))
      .map((row) => `${row.text('number')}/${row.text('plate-number')}`);

  await user.click(await screen.findByRole('button', { name: 'Add Tractors' }));
  await user.type(field(1, 'Number'), 'T-1, T-2, T-3');
  await user.type(field(1, 'Plate number'), 'A, B');
  await user.click(button('Add Another'));
  await user.type(field(2, 'Plate number'), 'D');
  demo.faults.add({ method: 'POST', path: '/v1/tractors', status: 422, detail: 'Not today', times: 1 });
  await user.click(button('Create'));

  await screen.findByText('2 rows were not saved.');
  expect(screen.getByText('Not today')).toBeVisible();
  expect(field(2, 'Number')).toBeInvalid();
  expect(added()).toEqual(['T-2/B', 'T-3/']);

  await user.type(field(2, 'Number'), 'T-4');
  await user.click(button('Create'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(added()).toEqual(['T-2/B', 'T-3/', 'T-1/A', 'T-4/D']);
  expect(screen.getByRole('link', { name: 'T-4' })).toBeVisible();
});

test("a batch adds neither a number of the trucker's nor one twice", async () => {
  const { user, demo } = await startApp({ as: 'trucker', at: TRACTORS });
  const taken = demo.db.get('truckers', 1).many('tractors')[0]?.text('number');

  await user.click(await screen.findByRole('button', { name: 'Add Tractors' }));
  await user.type(field(1, 'Number'), `${taken}, T-7, T-7`);
  await user.click(button('Create'));

  await screen.findByText('2 rows were not saved.');
  expect(screen.getAllByText(/already exists for this trucker/)).toHaveLength(2);
  expect(demo.db.where('tractors', { number: 'T-7' })).toHaveLength(1);
  expect(demo.db.where('tractors', { number: taken, trucker: 1 })).toHaveLength(1);
});

test('a tractor can stand for one of a brokered trucker, also if another trucker has the same number', async () => {
  const { user, demo, router } = await startApp({
    as: 'trucker',
    at: `${TRACTORS}/1/edit`,
    prepare(server) {
      server.namesOnlyIncluded = true;
      for (const id of [2, 3]) {
        const trucker = server.db.get('truckers', id);
        trucker.many('tractors')[0]?.set({ number: '1' });
        server.db.add('trucker-brokerages', { trucker: 1, 'brokered-trucker': trucker });
      }
    },
  });
  const trucker = demo.db.get('truckers', 3);

  await pickOption(user, /^Brokered tractor/, new RegExp(`^#1\\b.*${trucker.text('company-name')}`));
  await user.click(button('Update'));
  await waitFor(() => expect(router.current?.path).toBe(`${TRACTORS}/1`));
  expect(demo.db.get('tractors', 1).one('brokered-tractor')).toBe(trucker.many('tractors')[0]);
});

test('a tractor on a shift cannot be deleted', async () => {
  const { router } = await startApp({ as: 'trucker', at: `${TRACTORS}/1/destroy` });

  expect(await screen.findByText('That tractor cannot be deleted.')).toBeVisible();
  await waitFor(() => expect(router.current?.path).toBe(`${TRACTORS}/1`));
});

test('a driver is denied the fleet', async () => {
  const { router, networkIdle } = await startApp({ as: 'driver', at: TRACTORS });
  await networkIdle();

  await waitFor(() => expect(router.current?.path).not.toBe(TRACTORS));
});
