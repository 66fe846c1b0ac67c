import { addLiveTicket, liveShiftOf } from '@demo/domains/tickets/add-live-ticket';
import { screen, within } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { ShiftTickets } from './shift-tickets';

test('lists a voided ticket, but leaves it out of the tons of the shift', async () => {
  const { demo, store, show } = await startPiece({ as: 'planner' });
  const row = liveShiftOf(demo.db);
  for (const ticket of row.many('material-transactions')) ticket.remove();
  for (const isVoided of [true, false]) addLiveTicket(demo.db, 'accepted', { 'is-voided': isVoided });

  const shift = await store.find('tender-job-schedule-shift', row.id);
  show(<ShiftTickets shift={shift} brokerId="1" canEdit />);

  await screen.findByText('1 ticket · 20.00 tons');
  expect(screen.getAllByRole('listitem')).toHaveLength(2);
  screen.getByText('Voided');
});

test('marks a load that is there twice, since its tons are billed by this list', async () => {
  const { demo, store, show } = await startPiece({ as: 'trucker' });
  const row = liveShiftOf(demo.db);
  for (const number of ['4711', '4711', '4712'])
    addLiveTicket(demo.db, 'accepted', { 'ticket-number': number });

  show(<ShiftTickets shift={await store.find('tender-job-schedule-shift', row.id)} brokerId="1" canEdit />);

  const marked = (await screen.findAllByText('Same number')).map((badge) => badge.closest('li')?.textContent);
  expect(marked).toEqual([expect.stringMatching(/^4711/), expect.stringMatching(/^4711/)]);
});

test('a load that nobody has weighed shows no tons', async () => {
  const { demo, store, show } = await startPiece({ as: 'planner' });
  const row = liveShiftOf(demo.db);
  for (const ticket of row.many('material-transactions')) ticket.remove();
  const ticket = addLiveTicket(demo.db, 'accepted', { 'ticket-number': '4711' });
  for (const line of ticket.many('material-unit-of-measure-quantities')) line.set({ quantity: null });

  show(<ShiftTickets shift={await store.find('tender-job-schedule-shift', row.id)} brokerId="1" canEdit />);

  expect(await screen.findByText(/^4711/)).toHaveTextContent(/^4711$/);
});

test('a driver can edit a ticket only until the office has accepted it', async () => {
  const { demo, store, show, user } = await startPiece({ as: 'driver' });
  const row = liveShiftOf(demo.db);
  for (const ticket of row.many('material-transactions')) ticket.remove();
  for (const status of ['submitted', 'accepted']) addLiveTicket(demo.db, status, { 'ticket-number': status });
  show(<ShiftTickets shift={await store.find('tender-job-schedule-shift', row.id)} brokerId="1" canEdit />);

  for (const [status, edits] of [
    ['submitted', 1],
    ['accepted', 0],
  ] as const) {
    await user.click(await screen.findByRole('button', { name: new RegExp(`^More actions for ${status}`) }));
    const menu = within(await screen.findByRole('menu'));
    expect(menu.queryAllByRole('menuitem', { name: 'Edit' })).toHaveLength(edits);
    await user.keyboard('{Escape}');
  }
});
