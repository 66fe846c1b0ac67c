import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { TruckersList } from './truckers-list';

test("a trucker's shifts on another customer's lineup of the same night count too", async () => {
  const { user, demo, store, show } = await startPiece({ as: 'operations' });
  const { db } = demo;
  const { calendar } = db;
  const trucker = db.get('truckers', 1);
  // The other customer's lineup follows a time zone further east, so it starts and ends an hour earlier.
  const [own] = [1, 2].map((customer) => {
    const lineup = db.add('lineups', {
      customer,
      'start-at-min': calendar.at(20, customer === 1 ? '15:00' : '14:00'),
      'start-at-max': calendar.at(21, customer === 1 ? '03:59' : '02:59'),
    });
    db.add('lineup-job-schedule-shifts', { lineup, trucker });
    return lineup;
  });

  const lineup = await store.find('lineup-view-only.lineup', own?.id ?? '', { include: 'customer' });
  show(<TruckersList lineup={lineup} branchId="1" />);

  const row = await screen.findByRole('row', { name: new RegExp(trucker.text('company-name')) });
  await waitFor(() => expect(within(row).getAllByRole('cell').at(-1)?.textContent).toBe('2'));

  await user.click(screen.getByRole('switch', { name: 'Grades and workload' }));
  expect(screen.getAllByRole('columnheader').map(({ textContent }) => textContent)).toEqual([
    'Trucker',
    'Color',
  ]);
});

test('truckers show, and none seems idle, while it cannot be read how much work they get', async () => {
  const { demo, store, show } = await startPiece({ as: 'operations' });
  const { id } = demo.db.all('lineups')[0] ?? {};
  const lineup = await store.find('lineup-view-only.lineup', id ?? '', { include: 'customer' });
  demo.faults.add({ method: 'GET', path: 'trucker_assignment_statistics', status: 500 });
  show(<TruckersList lineup={lineup} branchId="1" />);

  const name = new RegExp(demo.db.get('truckers', 1).text('company-name'));
  const row = await screen.findByRole('row', { name });
  await screen.findByText('How much work they get could not be loaded');
  expect(within(row).getAllByRole('cell').at(-1)?.textContent).not.toBe('0');
});
