import { screen, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { TruckersList } from './truckers-list';

test("a trucker's shifts on another customer's lineup of the same night count too", async () => {
  const { demo, store, show } = await startPiece({ as: 'operations' });
  const { db } = demo;
  const { calendar } = db;
  const trucker = db.get('truckers', 1);
  // The other customer's is cut by the clock of a place further east.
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
  expect(within(row).getAllByRole('cell').at(-1)?.textContent).toBe('2');
});
