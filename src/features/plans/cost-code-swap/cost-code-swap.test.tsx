import type { Row } from '@demo/database/row';
import { screen, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { CostCodeSwap } from './cost-code-swap';

const sharesOf = (...shares: [code: Row, share: number][]) =>
  shares.map(([code, percentage]) => ({ cost_code_id: Number(code.id), percentage }));

/** A worked plan whose first segment, time card and ticket use the source. Its second ticket has no allocation. */
async function showSwap() {
  const piece = await startPiece();
  const { demo, store, show } = piece;

  const row = demo.db.all('time-card-cost-code-allocations')[0]?.one('time-card.job-production-plan') as Row;
  const [source, target, third] = ['700', '710', '720'].map((code) =>
    demo.db.add('cost-codes', { customer: row.one('customer'), code }),
  ) as [Row, Row, Row];
  const link = demo.db.add('job-production-plan-cost-codes', {
    'job-production-plan': row,
    'cost-code': source,
  });

  const segment = row.one('job-production-plan-segments')?.set({ 'cost-code': source });
  const card = row
    .one('tender-job-schedule-shifts.time-cards.time-card-cost-code-allocation')
    ?.set({ details: sharesOf([source, 0.6], [third, 0.4]) });
  const [ticket, bareTicket] = row.many('material-transactions') as [Row, Row];
  const allocationOf = (each: Row) => each.one('material-transaction-cost-code-allocation');
  allocationOf(ticket)?.set({ details: sharesOf([source, 0.6], [target, 0.4]) });
  allocationOf(bareTicket)?.remove();

  show(
    <CostCodeSwap
      plan={await store.find('job-production-plan', row.id)}
      source={await store.find('job-production-plan-cost-code', link.id, { include: 'cost-code' })}
      costCodes={await store.query('cost-code', { filter: { id: target.id } })}
      targetId={target.id}
      onClose={() => {}}
    />,
  );
  await piece.user.click(within(await screen.findByRole('group', { name: 'Tickets' })).getByRole('button'));

  const isSourceListed = () => row.many('job-production-plan-cost-codes.cost-code').includes(source);
  return { ...piece, target, third, segment, card, ticket, bareTicket, allocationOf, isSourceListed };
}

test('the chosen work is rebooked, and the old code leaves the plan only when all of it was', async () => {
  const { demo, user, target, third, segment, card, ticket, bareTicket, allocationOf, isSourceListed } =
    await showSwap();

  await user.click(screen.getByRole('checkbox', { name: bareTicket.text('ticket-number') }));
  await user.click(screen.getByRole('checkbox', { name: /Remove the old cost code/ }));

  const path = '/v1/time-card-cost-code-allocations';
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Invoiced already', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await screen.findByText(/Invoiced already/);
  expect(isSourceListed()).toBe(true);

  // The swap counts as done, even if the tickets cannot be loaded again.
  demo.faults.add({ method: 'GET', path: '/v1/material-transactions', status: 403 });
  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await screen.findByText('The cost code was swapped.');

  expect(segment?.one('cost-code')).toBe(target);
  expect(card?.get('details')).toEqual(sharesOf([target, 0.6], [third, 0.4]));
  expect(allocationOf(ticket)?.get('details')).toEqual(sharesOf([target, 1]));
  expect(allocationOf(bareTicket)?.get('details')).toEqual(sharesOf([target, 1]));
  expect(demo.requests.filter(({ method }) => method === 'POST')).toHaveLength(1);
  expect(isSourceListed()).toBe(false);
});

test('cost codes that a colleague has given to a ticket meanwhile are replaced only knowingly, and never doubled', async () => {
  const { demo, user, target, third, bareTicket } = await showSwap();
  await user.click(screen.getByRole('checkbox', { name: bareTicket.text('ticket-number') }));
  const theirs = demo.db.add('material-transaction-cost-code-allocations', {
    'material-transaction': bareTicket,
    details: sharesOf([third, 1]),
  });

  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await screen.findByText(/Somebody else has changed this/);
  expect(theirs.get('details')).toEqual(sharesOf([third, 1]));

  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await screen.findByText('The cost code was swapped.');
  expect(theirs.get('details')).toEqual(sharesOf([target, 1]));
  expect(
    demo.db.where('material-transaction-cost-code-allocations', { 'material-transaction': bareTicket }),
  ).toEqual([theirs]);
});

test('a code that some work keeps cannot be removed', async () => {
  const { user, ticket } = await showSwap();

  await user.click(screen.getByRole('checkbox', { name: ticket.text('ticket-number') }));

  expect(screen.getByRole('checkbox', { name: /Remove the old cost code/ })).toHaveProperty('disabled', true);
});
