import { PageRefresh } from '@data/polling/page-refresh';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BrowserGeolocation } from '@platform/geolocation/browser-geolocation';
import { Internet, type NetworkState } from '@platform/network/internet';
import type { InspectableTicket } from '@records/plans/readouts/job-production-plan-inspectable-summary';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { expect, it, vi } from 'vitest';
import { InspectedPlan } from './inspected-plan';
import { loadsOf, tonsByMaterial } from './loads';

const ticket = (id: number, time: string, values: Partial<InspectableTicket> = {}): InspectableTicket => ({
  material_transaction_id: id,
  transaction_at: `2030-05-14T${time}Z`,
  status: 'accepted',
  is_voided: false,
  trucker_company_name: 'Some Hauling',
  trailer_number: '4',
  tractor_number: null,
  origin_type: 'MaterialSite',
  origin_name: 'North Plant',
  material_type_display_name: 'Binder',
  tons: '20',
  ...values,
});

it('measures the whole minutes between the loads of one truck from one place', () => {
  const loads = loadsOf([
    ticket(3, '09:40:00'),
    ticket(2, '08:47:30'),
    ticket(1, '08:00:00'),
    ticket(4, '08:20:00', { is_voided: true }),
    ticket(5, '08:30:00', { status: 'submitted' }),
    ticket(6, '08:50:00', { origin_name: 'South Plant' }),
  ]);

  expect(loads.map((load) => [load.material_transaction_id, load.cycleMinutes])).toEqual([
    [1, undefined],
    [2, 47],
    [6, undefined],
    [3, 52],
  ]);
});

it('adds up what was delivered, inspected and rejected of each material', () => {
  const loads = [ticket(1, '08:00:00'), ticket(2, '09:00:00', { material_type_display_name: 'Surface' })];
  const verdict = { tonsAccepted: 18, tonsRejected: 2 };

  expect(
    tonsByMaterial(loads, [
      { materialTransactionId: '1', ...verdict },
      { materialTransactionId: '99', ...verdict },
    ]),
  ).toEqual([
    { displayName: 'Binder', tons: 20, tonsInspected: 20, tonsRejected: 2 },
    { displayName: 'Surface', tons: 20, tonsInspected: 0, tonsRejected: 0 },
  ]);
});

it('has the verdict on every load, and a refresh that fails does not make the loads newer', async () => {
  const { demo, app, store } = await startSession({ as: 'developer' });
  const plan = livePlanOf(demo.db).set({ developer: 1 });
  const tickets = plan.many('material-transactions').filter((each) => each.text('status') === 'accepted');
  for (const load of tickets)
    if (load.many('material-transaction-inspections').length === 0)
      demo.db.add('material-transaction-inspections', { 'material-transaction': load });
  demo.pageCap = { rows: 3 };

  const inspected = new InspectedPlan(app, { planId: plan.id });
  await inspected.loading.wait();
  expect(tickets.length).toBeGreaterThan(3);
  expect(store.peekAll('material-transaction-inspection')).toHaveLength(tickets.length);

  const { lastUpdatedAt } = inspected;
  demo.faults.add({ path: '/v1/job-production-plan-inspectable-summaries', status: 503 });
  inspected.loading.retry();
  await inspected.loading.wait();
  expect(lastUpdatedAt).toBeInstanceOf(Date);
  expect(inspected.lastUpdatedAt).toBe(lastUpdatedAt);
});

it('follows the inspector with each refresh, and does not repeat that the position is blocked', async () => {
  const { demo, app } = await startSession({ as: 'developer' });
  const browser = app.use(BrowserGeolocation);
  vi.spyOn(browser, 'isAvailable', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(true);
  const permission = vi.spyOn(browser, 'permissionState').mockResolvedValue('granted');
  const position = vi.spyOn(browser, 'getCurrent');
  const inspected = new InspectedPlan(app, { planId: livePlanOf(demo.db).set({ developer: 1 }).id });
  const refresh = () => {
    inspected.loading.retry();
    return inspected.loading.wait();
  };

  for (const latitude of [41, 42]) {
    position.mockResolvedValue({ latitude, longitude: -88 });
    await refresh();
    await waitFor(() => expect(inspected.position).toEqual({ lat: latitude, lng: -88 }));
  }

  permission.mockResolvedValue('denied');
  for (const _ of [1, 2]) {
    await refresh();
    await waitFor(() => expect(app.use(FlashMessages).queue).toHaveLength(1));
  }

  // The inspector allows the position later, and then asks for it with the button.
  expect(inspected.isPositionBlocked).toBe(true);
  permission.mockResolvedValue('granted');
  await inspected.locateTask.perform();
  expect(inspected.isPositionBlocked).toBe(false);
});

it('shows no other load while it looks for one by its ticket number', async () => {
  const { demo, visit } = await startApp({ as: 'developer' });
  const plan = livePlanOf(demo.db).set({ developer: 1 });
  const number = addLiveTicket(demo.db, 'accepted').text('ticket-number');
  addLiveTicket(demo.db, 'accepted');
  const release = demo.faults.hold({ path: '/v1/material-transactions' });

  await visit(`/browse/branches/1/developers/1/eticketing/${plan.id}?ticketNumber=${number}`);
  await screen.findByText(/^Last updated at/);
  expect(screen.queryByRole('button', { name: 'Accept' })).toBeNull();

  release();
  expect(await screen.findAllByRole('button', { name: 'Accept' })).toHaveLength(1);
});

it('shows a load whose ticket arrives after the inspector has searched for its number', async () => {
  const { demo, app, clock, visit } = await startApp({ as: 'developer' });
  const plan = livePlanOf(demo.db).set({ developer: 1 });

  await visit(`/browse/branches/1/developers/1/eticketing/${plan.id}?ticketNumber=SOON-1`);
  await screen.findByText('No accepted loads with this ticket number');

  addLiveTicket(demo.db, 'accepted', { 'ticket-number': 'SOON-1' });
  clock.advance(60_000);
  act(() => app.use(PageRefresh).trigger());
  await screen.findByRole('button', { name: 'Accept' });
});

it('finds a load by its ticket number, whatever material is chosen', async () => {
  const { demo, user, visit } = await startApp({ as: 'developer' });
  const plan = livePlanOf(demo.db).set({ developer: 1 });
  const number = addLiveTicket(demo.db, 'accepted').text('ticket-number');

  await visit(`/browse/branches/1/developers/1/eticketing/${plan.id}`);
  await pickOption(user, 'Material', 'N50 Surface 9.5 mm');
  await user.type(screen.getByPlaceholderText('Ticket number'), number);
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Accept' })).toHaveLength(1));
});

it('loads every event of a plan, and shows what it has when the connection is gone', async () => {
  const { demo, app, user, visit, networkIdle } = await startApp({ as: 'developer' });
  const plan = livePlanOf(demo.db).set({ developer: 1 });
  const [load] = plan.many('material-transactions').filter((each) => each.text('status') === 'accepted');
  demo.pageCap = { rows: 3 };
  for (let index = 0; index < 8; index++)
    demo.db.add('site-events', {
      'material-transaction': load,
      'event-type': 'start_work',
      'event-kind': 'unload',
      'event-at': demo.db.calendar.minutesAfter(-index),
    });
  const setNetwork = (state: NetworkState) => act(() => app.use(Internet).changes.emit(state));
  const inspections = '/v1/material-transaction-inspections';

  demo.faults.add({ method: 'GET', path: inspections, status: 500, times: 1 });
  await visit(`/browse/branches/1/developers/1/eticketing/${plan.id}`);
  await screen.findByText('Inspections and events may be missing');
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  const events = await screen.findAllByRole('list', { name: 'Events' });
  expect(
    events.flatMap((list) => within(list).queryAllByText(/Start work · Unload/i)).length,
  ).toBeGreaterThan(7);

  await networkIdle();
  const requests = demo.requests.length;
  setNetwork('OFFLINE');
  await user.click((await screen.findAllByRole('button', { name: 'Accept' }))[0] as HTMLElement);
  await screen.findByText('Not yet sent');
  expect(demo.requests).toHaveLength(requests);

  setNetwork('ONLINE');
  await waitFor(() => expect(screen.queryByText('Not yet sent')).toBeNull());

  setNetwork('OFFLINE');
  await visit('/browse/branches/1/developers/1/eticketing/1');
  await screen.findByText(/has not been opened on this device before/);
});
