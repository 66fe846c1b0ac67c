import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, it } from 'vitest';
import { DispatchTickets } from './dispatch-tickets';

it("finds a report's tickets with one query for each site and local day, and sums up those that count", async () => {
  const { demo, store, show } = await startPiece();
  const { db } = demo;
  const rows = [db.calendar.at(-1, '22:30'), db.calendar.at(0, '06:00'), db.calendar.at(-1, '08:00')].map(
    (time, index) => {
      const ticket = addLiveTicket(db, index === 0 ? 'rejected' : 'accepted', { 'transaction-at': time });
      return [time, ticket.text('ticket-number'), ticket.one('material-site')?.id];
    },
  );
  const report = db.add('ticket-reports', {
    'transform-result': {
      headers: ['time', 'ticket_number', 'material_site_id'],
      rows: [...rows, ['', '700000', '']],
    },
  });

  show(
    <DispatchTickets
      dispatch={await store.find(
        'ticket-report-dispatch',
        db.add('ticket-report-dispatches', { 'ticket-report': report }).id,
      )}
    />,
  );

  const numbers = await screen.findAllByText(/^7\d{5}$/);
  expect(numbers.map(({ textContent }) => textContent)).toEqual([rows[2]?.[1], rows[0]?.[1], rows[1]?.[1]]);
  screen.getByText('Found 3 tickets for 4 rows of the report.');
  expect(screen.getByRole('row', { name: /^Total/ })).toHaveTextContent('Total40.00');
  expect(demo.requests.filter(({ address }) => address.includes('transaction-date'))).toHaveLength(2);
});
