import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import { PseudoTransaction } from '@features/driver-movement/chart/editing/pseudo-transaction';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { TripMoves } from '@features/tickets/trips/trip-moves';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';
import { changeTicketStatus } from './change-ticket-status';

const change = (status: 'rejected' | 'accepted') => (ticket: Ticket) =>
  spawn(ticket, () => changeTicketStatus(ticket, status));

test.each([
  ['rejects a load', 'accepted', change('rejected')],
  ['accepts a load late', 'submitted', change('accepted')],
  ['deletes a load', 'submitted', (ticket: Ticket) => ticket.use(TripMoves).deleteTransaction(ticket)],
  [
    'invalidates a load on a chart',
    'submitted',
    (ticket: Ticket) => new PseudoTransaction(ticket, () => {}).invalidateTransactionTask.perform(),
  ],
] as const)('whoever %s is told of the invoices on which its shift is billed', async (_, before, act) => {
  const { app, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/invoices' });
  const invoice = demo.db.all('trucker-invoices')[0];
  const row = invoice?.one('time-cards.tender-job-schedule-shift.material-transactions');
  const unit = demo.db
    .all('service-type-unit-of-measures')
    .find((each) => each.text('name') === 'Transportation Ton');
  assert(row);
  row.set({ status: before });
  invoice
    ?.one('time-cards.service-type-unit-of-measure-quantities')
    ?.set({ 'service-type-unit-of-measure': unit });

  const ticket = await app.use(Store).find('material-transaction', row.id);
  await act(ticket);

  await waitFor(() =>
    expect(flashTexts(app)).toContainEqual(
      expect.stringMatching(new RegExp(`billed on .*invoice #${invoice?.id}\\b`)),
    ),
  );
});
