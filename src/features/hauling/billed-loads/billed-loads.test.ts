import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { PseudoTransaction } from '@features/driver-movement/chart/editing/pseudo-transaction';
import type { Ticket } from '@features/tickets/statuses/ticket-status';
import { TripMoves } from '@features/tickets/trips/trip-moves';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { assert, expect, test } from 'vitest';
import { changeTicketStatus } from './change-ticket-status';

/** Bills a load of an invoiced time card by this unit, and returns it. */
function billedBy(name: 'Ton' | 'Load', invoice: Row | undefined, quantity = 1000): Row {
  const row = invoice?.one('time-cards.tender-job-schedule-shift.material-transactions');
  const unit = invoice?.db
    .all('service-type-unit-of-measures')
    .find((each) => each.text('name') === `Transportation ${name}`);
  assert(row);
  invoice
    ?.one('time-cards.service-type-unit-of-measure-quantities')
    ?.set({ 'service-type-unit-of-measure': unit, quantity });

  return row;
}

const change = (status: 'rejected' | 'submitted' | 'accepted') => (ticket: Ticket) =>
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
  const row = billedBy('Ton', invoice).set({ status: before });

  const ticket = await app.use(Store).find('material-transaction', row.id);
  await act(ticket);

  await waitFor(() =>
    expect(flashTexts(app)).toContainEqual(
      expect.stringMatching(new RegExp(`billed on .*invoice #${invoice?.id}\\b`)),
    ),
  );
});

test('whoever takes a load off an approved time card is told of the card, before it is invoiced', async () => {
  const { app, demo, networkIdle } = await startApp({ as: 'planner', at: '/browse/branches/1/invoices' });
  const card = demo.db.all('trucker-invoices')[0]?.one('time-cards');
  const row = billedBy('Ton', card?.one('invoices')).set({ status: 'rejected' });
  for (const invoice of card?.many('invoices') ?? []) invoice.set({ status: 'voided' });
  const ticket = await app.use(Store).find('material-transaction', row.id);

  await change('submitted')(ticket);
  await change('accepted')(ticket);
  await networkIdle();
  expect(flashTexts(app)).toEqual([]);

  await change('rejected')(ticket);
  await waitFor(() =>
    expect(flashTexts(app)).toEqual([expect.stringMatching(`billed on time card #${card?.id}\\.`)]),
  );
});

test.each(['Ton', 'Load'] as const)(
  'whoever accepts a load that an approved time card by the %s lacks is told of the card',
  async (unit) => {
    const { app, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/invoices' });
    const card = demo.db.all('trucker-invoices')[0]?.one('time-cards');
    const row = billedBy(unit, card?.one('invoices'), 1).set({ status: 'submitted' });
    for (const invoice of card?.many('invoices') ?? []) invoice.set({ status: 'voided' });

    await change('accepted')(await app.use(Store).find('material-transaction', row.id));
    await waitFor(() =>
      expect(flashTexts(app)).toEqual([expect.stringMatching(`billed on time card #${card?.id}\\.`)]),
    );
  },
);
