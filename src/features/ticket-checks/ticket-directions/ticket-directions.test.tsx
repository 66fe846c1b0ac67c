import type { Row } from '@demo/database/row';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('loads that left a material site are told from those that came to one', async () => {
  const tickets: Row[] = [];
  const { user } = await startApp({
    as: 'operations',
    at: '/browse/branches/1/material-transaction-directions',
    prepare({ db }) {
      tickets.push(addLiveTicket(db, 'accepted'), addLiveTicket(db, 'accepted'));
      const trip = tickets[1]?.one('trip');
      trip?.set({ origin: trip.one('destination'), destination: trip.one('origin') });
    },
  });
  const [outbound = '', inbound = ''] = tickets.map((ticket) => ticket.text('ticket-number'));

  await screen.findByText(outbound);
  await user.click(screen.getByRole('radio', { name: 'Inbound' }));
  await waitFor(() => expect(screen.queryByText(outbound)).toBeNull());
  screen.getByText(inbound);
});

test('a page whose address has no choices can narrow its tickets, and hides corrections without dropping them', async () => {
  const tickets: Row[] = [];
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/material-transaction-directions',
    prepare: ({ db }) => tickets.push(addLiveTicket(db, 'submitted'), addLiveTicket(db, 'rejected')),
  });
  const [submitted = '', rejected = ''] = tickets.map((ticket) => ticket.text('ticket-number'));

  await user.click(await screen.findByRole('button', { name: `Details of ticket ${submitted}` }));
  await user.type(await screen.findByLabelText('Ticket number'), '9');
  await user.click(screen.getByRole('button', { name: 'Narrow' }));
  await pickOption(user, 'Status', 'Rejected');
  expect([screen.queryByText('Not saved'), screen.queryByText(rejected)]).toEqual([null, expect.anything()]);

  await pickOption(user, 'Sales customer', 'Buyer');
  await pickOption(user, 'Status', 'Submitted');
  await screen.findByText('Not saved');
});
