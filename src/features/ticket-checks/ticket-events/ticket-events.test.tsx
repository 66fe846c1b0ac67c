import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import type { DemoServer } from '@demo/server/demo-server';
import { TICKET_TYPE } from '@features/ticket-checks/review/listed-ticket';
import { IdleDetector } from '@platform/idle/idle-detector';
import { QUERY_OPTIONS } from '@records/user-sourced-tickets/query-options';
import { act, screen, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startServices } from '@testing/start-services';
import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { SiteEventsInView } from './site-events-in-view';
import { TicketEventsTable } from './ticket-events-table';

const openMonitoring = (prepare?: (demo: DemoServer) => void) =>
  startApp({
    as: 'admin',
    at: '/browse/branches/1/monitor/material-transaction-monitoring',
    prepare(demo) {
      for (const event of demo.db.all('site-events')) event.set({ 'event-type': 'start_work' });
      prepare?.(demo);
    },
  });

const findTable = () => screen.findByRole('table', { name: 'Tickets and their site events' });

test('the site events of the tickets in view are asked for together, and show with them', async () => {
  const { demo } = await openMonitoring();

  const table = await findTable();
  expect((await within(table).findAllByText(/Start Work/)).length).toBeGreaterThan(10);

  const asked = demo.requests.filter(({ address }) => address.startsWith('/v1/site-events'));
  expect(asked.length).toBeLessThan(within(table).getAllByRole('row').length / 5);
});

test.each([
  '/browse/branches/1/monitor/material-transaction-monitoring',
  '/browse/branches/1/customers/1/proof-of-delivery',
])('whoever returns to %s finds the loads since, and the trucks that have arrived', async (at) => {
  const { app, demo, visit } = await startApp({ as: 'admin', at: '/browse' });
  const { db } = demo;
  const first = addLiveTicket(db, 'accepted');
  const record = (type: string, time: string) =>
    db.add('site-events', {
      'material-transaction': first,
      'event-type': type,
      'event-kind': 'unload',
      'event-at': db.calendar.at(0, time),
    });
  record('start_work', '02:11');
  await visit(`${at}?selectedPlanId=${first.one('job-production-plan')?.id}`);
  const table = within(await findTable());
  await table.findByText(/2:11 AM/);

  const next = addLiveTicket(db, 'accepted');
  record('stop_work', '03:17');
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await table.findByText(next.text('ticket-number'));
  await table.findByText(/3:17 AM/);
});

test('site events that could not be loaded are no empty cells, and are asked for again', async () => {
  const { user } = await openMonitoring(({ faults }) =>
    faults.add({ path: '/v1/site-events', status: 500, detail: 'Out of order', times: 1 }),
  );

  const again = await screen.findByRole('button', { name: 'Try again' });
  const table = await findTable();
  expect(table.querySelector('[data-loading]')).toBeInTheDocument();

  await user.click(again);
  expect((await within(table).findAllByText(/Start Work/)).length).toBeGreaterThan(10);
  expect(table.querySelector('[data-loading]')).not.toBeInTheDocument();
});

test('site events that are refused while others are awaited come with those', async () => {
  const { app, demo } = await startServices();
  const refuse = demo.faults.hold({ path: '/v1/site-events', status: 500, times: 1 });
  const events = new SiteEventsInView(app, {});
  const stopShowing = autorun(() => events.hasLoaded('1'));

  events.see('1');
  await expect.poll(() => demo.requests.length).toBe(1);
  events.see('2');
  refuse();

  await expect.poll(() => ['1', '2'].map((id) => events.hasLoaded(id))).toEqual([true, true]);
  stopShowing();
});

test('rejected and voided loads say so, and are not among the tons', async () => {
  const { demo, store, show } = await startPiece({ as: 'planner' });
  const tickets = [
    addLiveTicket(demo.db, 'accepted'),
    addLiveTicket(demo.db, 'rejected'),
    addLiveTicket(demo.db, 'accepted', { 'is-voided': true }),
  ];
  const filter = { id: tickets.map(({ id }) => id).join(',') };
  await store.query(TICKET_TYPE, { ...QUERY_OPTIONS, filter });
  show(<TicketEventsTable tickets={store.peekAll(TICKET_TYPE)} />);

  const table = await findTable();
  for (const status of ['Rejected', 'Voided']) expect(within(table).getByText(status)).toBeVisible();
  expect(within(table).getByRole('row', { name: /^Total/ })).toHaveTextContent('Total20.00');
});
