import type { Row } from '@demo/database/row';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { screen, waitFor } from '@testing-library/react';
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
