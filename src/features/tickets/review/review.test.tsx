import { spawn } from '@core/tasks/spawn';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { readingOf } from '@demo/domains/tickets/readings';
import { tonsOfTickets } from '@demo/domains/tickets/tickets';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { screen, waitFor } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, it } from 'vitest';
import { ticketColumns } from './table/ticket-columns';
import { TicketLoader } from './ticket-loader';

it('corrects a quantity against its photo before accepting, and sends no quantity that is not a number', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const ticket = addLiveTicket(db, 'submitted', { source: liveShiftOf(db).one('seller-operations-contact') });
  db.add('file-attachments', {
    'attached-to': ticket,
    'file-name': 'a.jpg',
    'object-key': 'a',
    _reading: readingOf(ticket, 21),
  });
  const name = `Details of ticket ${ticket.text('ticket-number')}`;

  await visit(`/browse/branches/1/customers/${livePlanOf(db).one('customer')?.id}/material-transactions`);
  await user.click(await screen.findByRole('button', { name }));
  await screen.findByText('The photo reads 21.00');

  const quantity = screen.getByLabelText('Quantity (ton)');
  await user.clear(quantity);
  await user.type(quantity, 'abc');
  await user.click(await screen.findByRole('button', { name: 'Accept' }));
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);

  await user.clear(quantity);
  await user.type(quantity, '21');
  await user.click(screen.getByRole('button', { name: 'Accept' }));

  await waitFor(() => expect(screen.queryByRole('button', { name })).toBeNull());
  expect([ticket.text('status'), tonsOfTickets([ticket])]).toEqual(['accepted', 21]);
});

it('learns that someone else accepted a listed ticket, and exports the name of its site', async () => {
  const { app, demo } = await startServices({ as: 'planner' });
  const loader = app.use(TicketLoader);
  const row = addLiveTicket(demo.db, 'submitted');
  const listed = await spawn(loader, () => loader.query({ id: row.id }));
  const fetchSubmitted = () => spawn(loader, () => loader.fetchChanges({ status: 'submitted' }, listed));

  await fetchSubmitted();
  row.set({ status: 'accepted', 'updated-at': demo.db.calendar.minutesAfter(1) });
  await fetchSubmitted();

  const cells = listed.map((ticket) =>
    Object.fromEntries(ticketColumns([]).map(({ title, text }) => [title, text(ticket)])),
  );
  expect(cells).toMatchObject([
    { Status: 'accepted', Quantity: 20, 'Material Site': row.one('material-site')?.text('name') },
  ]);
});
