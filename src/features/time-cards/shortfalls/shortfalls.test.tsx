import { screen, waitFor, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { DriverDayShortfallStatus } from './driver-day-shortfall-status';

test("an allocated shortfall lifts the trucker's pay to the minimum, until it is deleted", async () => {
  const { show, user, demo } = await startPiece();
  const card = demo.db
    .all('time-cards')
    .find(
      (row) =>
        row.one('trucker')?.id === '2' &&
        row.many('invoices').length === 0 &&
        row.many('tender-job-schedule-shift.trucker-shift-set.tender-job-schedule-shifts').length === 1,
    );
  const earned = card?.number('broker-amount');

  demo.db
    .where('shift-set-time-card-constraints', { name: 'Daily guarantee' })[0]
    ?.set({ 'constrained-amount': 5000 });
  show(
    <DriverDayShortfallStatus
      shiftId={card?.one('tender-job-schedule-shift')?.id ?? ''}
      perspective="trucker"
    />,
  );
  await screen.findByText('1 pending');
  await screen.findByText(/Minimum of \$5,000/);

  await user.click(screen.getByRole('button', { name: 'Allocate' }));
  await user.click(within(await screen.findByRole('dialog')).getByRole('button', { name: 'Allocate' }));
  await user.click(await screen.findByRole('button', { name: 'Change Shares' }));
  const dialog = within(await screen.findByRole('dialog'));
  expect(dialog.getByRole('textbox', { name: /Time card/ })).toHaveProperty('value', '100');
  await user.click(dialog.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  await user.click(await screen.findByRole('button', { name: /Delete/ }));
  expect(card?.number('broker-amount')).toBe(5000);

  await user.click(await screen.findByRole('button', { name: /Confirm/ }));
  await screen.findByText('1 pending');
  expect(card?.number('broker-amount')).toBe(earned);
});
