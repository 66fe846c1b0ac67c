import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { assert, expect, test } from 'vitest';
import { TicketReallocation } from './ticket-reallocation';

test('a ticket that a colleague has charged elsewhere meanwhile is left out', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const [plan, material] = [
    db.add('job-production-plans', { customer: 1, 'start-on': db.calendar.today }),
    db.all('material-types')[0],
  ];
  const tickets = [901, 902].map((id) =>
    db.add('material-transactions', { id, 'job-production-plan': plan, 'material-type': material }),
  );
  const [mine, theirs] = db.all('cost-codes');
  assert(material && mine && theirs);
  const chargedTo = () =>
    tickets.map((ticket) => ticket.one('material-transaction-cost-code-allocation')?.get('details'));

  show(<TicketReallocation planId={plan.id} materialTypeId={material.id} costCodeId={mine.id} />);
  await screen.findByText(/2 of 2 tickets/);
  const details = [{ cost_code_id: Number(theirs.id), percentage: 1 }];
  db.add('material-transaction-cost-code-allocations', { 'material-transaction': 902, details });
  await user.click(screen.getByRole('button', { name: 'Allocate All' }));

  await screen.findByText('1 of 2 tickets left out: now charged to another cost code.');
  await waitFor(() =>
    expect(chargedTo()).toEqual([[{ cost_code_id: Number(mine.id), percentage: 1 }], details]),
  );
});
