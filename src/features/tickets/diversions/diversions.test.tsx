import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

test('a load that a colleague has diverted meanwhile gets no second diversion', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const { db } = demo;
  const ticket = addLiveTicket(db, 'submitted');
  const site = db.get('job-sites', 2);

  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
  );
  await user.click(await screen.findByRole('button', { name: 'Divert Load' }));
  await pickOption(user, 'Customer', site.one('customer')?.text('company-name') ?? '');
  await pickOption(user, 'New job site', new RegExp(site.text('name')));

  const theirs = db.add('material-transaction-diversions', {
    'material-transaction': ticket,
    'new-job-site': 1,
    'new-delivery-date': db.calendar.day(1),
    'driver-instructions': 'Ask for the key at gate 3',
    'diverted-tons-explicit': 1,
  });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByText(/Somebody else has diverted this load meanwhile/);
  expect(theirs.one('new-job-site')?.id).toBe('1');

  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(theirs.one('new-job-site')).toBe(site));
  expect([theirs.get('driver-instructions'), theirs.get('diverted-tons-explicit')]).toEqual([null, null]);
  expect(db.where('material-transaction-diversions', { 'material-transaction': ticket.id })).toEqual([
    theirs,
  ]);
});
