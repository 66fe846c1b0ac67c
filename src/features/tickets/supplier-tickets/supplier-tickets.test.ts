import type { Row } from '@demo/database/row';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a supplier’s tickets are asked for from the start of the first chosen day to the end of the last', async () => {
  const { demo } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-transactions?transaction-at-min=2026-06-09&transaction-at-max=2026-06-10',
  });

  await waitFor(() =>
    expect(demo.requests.map(({ address }) => address)).toContainEqual(
      expect.stringMatching(
        /filter\[transaction-at-min\]=2026-06-09T05:00:00.000Z.*filter\[transaction-at-max\]=2026-06-11T04:59:59.999Z/,
      ),
    ),
  );
});

test('the loads of jobs that have no plan here can be hidden', async () => {
  const tickets: Row[] = [];
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/material-suppliers/1/material-transactions',
    prepare: ({ db }) => tickets.push(addLiveTicket(db, 'accepted'), addLiveTicket(db, 'unmatched')),
  });
  const [planned, foreign] = tickets.map((ticket) => ticket.text('ticket-number'));
  await screen.findByRole('link', { name: foreign });

  await user.click(screen.getByRole('button', { name: /More filters/ }));
  await pickOption(user, 'Jobs', 'With a plan');
  await waitFor(() => expect(screen.queryByRole('link', { name: foreign })).toBeNull());
  expect(screen.getByRole('link', { name: planned })).toBeVisible();
});

test('a supplier’s tickets are filtered by its own sites', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/material-suppliers/1/material-transactions',
  });

  await user.click(await screen.findByRole('combobox', { name: 'Material Site' }));
  await screen.findByRole('option', { name: /Elgin Asphalt Plant/ });
  expect(screen.queryByRole('option', { name: /Batavia Quarry/ })).toBeNull();
});

test('a load that the scale has voided does not read as accepted in its supplier’s list', async () => {
  const tickets: Row[] = [];
  await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-transactions',
    prepare: ({ db }) => tickets.push(addLiveTicket(db, 'accepted', { 'is-voided': true })),
  });

  const link = await screen.findByRole('link', { name: tickets[0]?.text('ticket-number') });
  expect(link.closest('tr')).toHaveTextContent('Voided');
});
