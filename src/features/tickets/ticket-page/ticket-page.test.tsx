import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, it } from 'vitest';

it.each([
  ['deletes its trip with it', false],
  ['keeps a trip that carries another ticket', true],
])('deleting a ticket %s', async (_, isShared) => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const ticket = addLiveTicket(demo.db, 'submitted');
  const trip = ticket.one('trip');
  if (isShared) addLiveTicket(demo.db, 'submitted', { trip });

  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}/edit/destroy`,
  );
  await user.click(await screen.findByRole('button', { name: 'Delete Ticket' }));
  await screen.findByRole('table', { name: 'Tickets' });

  expect(demo.db.find('material-transactions', ticket.id)).toBeUndefined();
  expect(demo.db.find('trips', trip?.id ?? '') !== undefined).toBe(isShared);
});

it('shows the weight that was accepted, if the driver has corrected it since the page was opened', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const ticket = addLiveTicket(demo.db, 'submitted');
  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
  );
  await screen.findByText('20.00');
  ticket.one('material-unit-of-measure-quantities')?.set({ quantity: 21.6 });

  await user.click(await screen.findByRole('button', { name: 'Accept' }));
  await user.click(await screen.findByRole('button', { name: 'Accept Ticket' }));
  await screen.findByText('21.60');
});

it('offers for a trip the tickets that the driver has entered since another page was opened', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const open = (ticket: Row) =>
    visit(
      `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
    );
  const [first, second] = [1, 2].map(() => addLiveTicket(demo.db, 'submitted')) as [Row, Row];

  await open(first);
  await screen.findByRole('combobox', { name: 'Ticket to add to the trip' });
  const added = addLiveTicket(demo.db, 'submitted');
  await open(second);
  await screen.findByRole('heading', { name: `Ticket ${second.text('ticket-number')}` });

  await pickOption(user, 'Ticket to add to the trip', new RegExp(added.text('ticket-number')));
  await user.click(await screen.findByRole('button', { name: 'Add' }));
  await waitFor(() => expect(added.one('trip')).toBe(second.one('trip')));
});

it('a ticket whose move to a trip is refused half-way stays chosen, so that the user can try again', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const ticket = addLiveTicket(demo.db, 'submitted');
  const added = addLiveTicket(demo.db, 'accepted');
  demo.faults.add({ path: '/v1/material-transaction-submissions', status: 422, detail: 'Locked', times: 1 });

  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
  );
  await pickOption(user, 'Ticket to add to the trip', new RegExp(added.text('ticket-number')));
  await user.click(await screen.findByRole('button', { name: 'Add' }));
  await screen.findByText(/Locked/);
  expect(screen.getByRole('combobox', { name: 'Ticket to add to the trip' })).toHaveTextContent(
    added.text('ticket-number'),
  );

  await user.click(screen.getByRole('button', { name: 'Add' }));
  await waitFor(() => expect(added.text('status')).toBe('accepted'));
});

it('leads a supplier from a link to its ticket, but turns it away from deleting', async () => {
  const { demo, visit, router } = await startApp({ as: 'supplier' });
  const ticket = addLiveTicket(demo.db, 'submitted', { 'material-supplier': 1 });

  await visit(`/browse/jump-to?toResource=material-transaction&toResourceId=${ticket.id}`);
  await screen.findByRole('heading', { name: `Ticket ${ticket.text('ticket-number')}` });

  await visit(`${router.current?.address}/edit/destroy`);
  await waitFor(() => expect(router.current?.address).not.toContain('destroy'));
  expect(screen.queryByRole('button', { name: 'Delete Ticket' })).toBeNull();
});

it('shows no dash for a plan that is still on its way', async () => {
  const { demo, visit } = await startApp({ as: 'operations' });
  const plan = addPlan(demo.db.get('job-sites', 1), {
    'job-name': 'Elm Court',
    'start-on': demo.db.calendar.day(-30),
  });
  const ticket = addLiveTicket(demo.db, 'submitted', { 'job-production-plan': plan });
  const release = demo.faults.hold({ path: /job-production-plan/ });

  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
  );
  const row = (await screen.findByText('Plan', { selector: 'dt' })).parentElement;
  expect(row?.textContent).toBe('Plan');

  release();
  await waitFor(() => expect(row?.textContent).toContain('Elm Court'));
});

it('offers the mix designs of its material', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const ticket = addLiveTicket(demo.db, 'submitted');
  const plant = demo.db.get('material-sites', 1);
  const design = demo.db.add('material-mix-designs', {
    'material-type': ticket.one('material-type'),
    description: 'Winter mix',
    'material-site-ids': [Number(plant.id)],
  });

  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
  );
  await user.click(await screen.findByRole('button', { name: /^Edit Mix design/ }));
  await pickOption(user, 'Mix design', new RegExp(`^Winter mix.*${plant.text('name')}`));
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(ticket.one('material-mix-design')?.id).toBe(design.id));

  // Its description is optional.
  design.set({ description: null, 'end-at': demo.db.calendar.at(1, '12:00') });
  await user.click(await screen.findByRole('button', { name: /^Edit Mix design/ }));
  await user.click(screen.getByRole('combobox', { name: 'Mix design' }));
  await screen.findByRole('option', { name: /^Unnamed mix design.*Until Thu, Jun 11/ });
  await user.keyboard('{Escape}');
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  await screen.findByRole('button', { name: 'Edit Mix design: Unnamed mix design' });

  await user.click(screen.getByRole('link', { name: 'All Designs' }));
  expect(await screen.findByRole('button', { name: 'New Mix Design' })).toBeInTheDocument();
});

it('marks a load as preloaded once, also if a colleague has just done so', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const ticket = addLiveTicket(demo.db, 'submitted');
  const trailer = ticket.one('trip.tender-job-schedule-shift.trailer');

  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
  );
  await user.click(await screen.findByRole('button', { name: 'Mark as Preloaded' }));
  const dialog = await screen.findByRole('dialog');
  await waitFor(() => expect(dialog).toHaveTextContent(trailer?.text('number') ?? ''));
  const preload = demo.db.add('material-transaction-preloads', {
    'material-transaction': ticket,
    trailer: demo.db.all('trailers').find((each) => each !== trailer),
  });

  await user.click(screen.getByRole('button', { name: 'Create' }));
  expect(await screen.findByText(/Somebody else has marked this load as preloaded/)).toBeVisible();

  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(preload.one('trailer')).toBe(trailer));
  expect(demo.db.where('material-transaction-preloads', { 'material-transaction': ticket })).toEqual([
    preload,
  ]);
});

it('shows the trailer of a preload, also if the branch no longer works with its trucker', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const { db } = demo;
  const ticket = addLiveTicket(db, 'submitted');
  const trucker = db.add('truckers', { 'company-name': 'Elm Hauling', broker: db.add('brokers', {}) });
  db.add('material-transaction-preloads', {
    'material-transaction': ticket,
    trailer: db.add('trailers', { number: 'ELM-1', trucker }),
  });

  await visit(
    `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions/${ticket.id}`,
  );
  await user.click(await screen.findByRole('button', { name: 'Edit Preload' }));
  const dialog = within(await screen.findByRole('dialog'));
  await dialog.findByText('ELM-1');
  await dialog.findByText('Elm Hauling');
});

it('calls a ticket missing only when the server knows none, and not while it cannot tell', async () => {
  const { user, demo, visit, router } = await startApp({ as: 'operations' });
  const ticket = addLiveTicket(demo.db, 'submitted');
  const list = `/browse/branches/1/material-suppliers/${ticket.one('material-supplier')?.id}/material-transactions`;

  demo.faults.add({
    path: `/v1/material-transactions/${ticket.id}`,
    status: 500,
    detail: 'Out of order',
    times: 1,
  });
  await visit(`${list}/${ticket.id}`);
  await user.click(await screen.findByRole('button', { name: 'Try again' }));
  await screen.findByRole('heading', { name: `Ticket ${ticket.text('ticket-number')}` });

  await visit(`${list}/999999`);
  await screen.findByText(/# 999999\) is not found/);
  await waitFor(() => expect(router.current?.path).toBe(list));
});

it.each([
  ['truckers', true],
  ['customers', false],
])('under %s, its menu shows (%s) only where a ticket can be deleted', async (side, hasMenu) => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const ticket = addLiveTicket(demo.db, 'submitted');
  const shift = liveShiftOf(demo.db);
  const offer =
    side === 'truckers' ? shift : shift.one('job-schedule-shift.accepted-customer-tender-job-schedule-shift');
  const party =
    side === 'truckers' ? shift.one('accepted-trucker') : shift.one('job-schedule-shift.job.customer');

  await visit(
    `/browse/branches/1/${side}/${party?.id}/shifts/${offer?.id}/material-transactions/${ticket.id}`,
  );
  await screen.findByRole('button', { name: 'Accept' });
  expect(screen.queryByRole('button', { name: 'More actions' }) !== null).toBe(hasMenu);
});
