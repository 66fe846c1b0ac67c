import type { RecordOf } from '@core/store/record-types';
import type { Row } from '@demo/database/row';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { workingShiftsOf } from '@demo/domains/truck-movements/observations';
import { formatInZone } from '@lib/dates/format-in-zone';
import { addMinutes } from '@lib/dates/instant';
import { timeOf } from '@lib/dates/time-of-day';
import { UnitOptions } from '@records/option-lists/unit-options';
import { fireEvent, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { ShiftDriverMovement } from '../shift-movement/shift-driver-movement';
import { nearestTicket } from './editing/likely-ticket';
import { OneClickTicketCreator } from './editing/one-click-ticket-creator';

async function openChart(prepare?: (shift: Row) => void) {
  const session = await startPiece({ as: 'planner' });
  const { db } = session.demo;
  const plan = livePlanOf(db);
  const shift = workingShiftsOf(plan)[1];
  const ticket = shift?.one('material-transactions');
  if (!shift || !ticket) throw new Error('The live plan has no loads');
  prepare?.(shift);

  const driverId = shift.one('seller-operations-contact')?.id;
  session.show(
    <ShiftDriverMovement planId={plan.id} driverId={driverId} tenderJobScheduleShiftId={shift.id} />,
  );
  const dot = await screen.findByRole('slider', { name: `Ticket ${ticket.text('ticket-number')}` });

  return { ...session, db, plan, shift, ticket, dot };
}

const press = (element: Element, key: string, times = 1) => {
  for (let count = 0; count < times; count++) fireEvent.keyDown(element, { key });
};

const after = (minutes: number, instant: string) => addMinutes(instant, minutes).toISOString();

function addCard(shift: Row, status: string): Row {
  const startAt = shift.text('start-at');
  const times = { 'start-at': startAt, 'end-at': after(20, startAt) };

  return shift.db.add('time-cards', { 'tender-job-schedule-shift': shift, status, ...times });
}

test('a moved ticket is saved once; a refused move jumps back and says why', async () => {
  const { app, demo, ticket, dot } = await openChart();
  const [madeAt, shown] = [ticket.text('transaction-at'), dot.getAttribute('aria-valuetext')];

  demo.faults.add({
    method: 'PATCH',
    path: '/v1/material-transactions',
    status: 422,
    detail: 'Is invoiced',
    times: 1,
  });
  press(dot, 'ArrowRight');
  await screen.findByText('Is invoiced');
  expect(dot.getAttribute('aria-valuetext')).toBe(shown);
  expect(flashTexts(app)).toEqual([]);

  press(dot, 'ArrowRight', 3);
  // Scrolls the page.
  press(dot, 'PageDown');
  await waitFor(() => expect(ticket.text('transaction-at')).toBe(after(3, madeAt)));
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toHaveLength(2);
});

test('a driver cannot move or invalidate a ticket that the office has accepted', async () => {
  const { demo, show } = await startPiece({ as: 'driver' });
  const plan = livePlanOf(demo.db);
  const shift = workingShiftsOf(plan)[1] as Row;
  const [accepted, submitted] = shift.many('material-transactions');
  accepted?.set({ status: 'accepted' });
  submitted?.set({ status: 'submitted' });
  const driverId = shift.one('seller-operations-contact')?.id;
  show(<ShiftDriverMovement planId={plan.id} driverId={driverId} tenderJobScheduleShiftId={shift.id} />);

  const dotOf = (role: string, ticket?: Row) =>
    screen.findByRole(role, { name: new RegExp(`^Ticket ${ticket?.text('ticket-number') ?? ''}`) });
  await dotOf('slider', submitted);
  await dotOf('button', accepted);
});

test('an invalidated ticket leaves the chart, and its visit to the plant offers a new one', async () => {
  const { app, user, db, shift, ticket, dot, plan } = await openChart();
  const material = ticket.one('material-type');

  press(dot, 'Delete');
  await user.click(await screen.findByRole('button', { name: 'Invalidate' }));
  await waitFor(() => expect(dot.isConnected).toBe(false));
  expect(ticket.text('status')).toBe('invalidated');
  await waitFor(() =>
    expect(flashTexts(app)).toEqual([`Ticket ${ticket.text('ticket-number')}: Invalidated`]),
  );

  await user.click(screen.getByRole('button', { name: 'Add Tickets' }));
  await pickOption(user, 'Material', material?.text('name') ?? '');
  const [offer = dot] = screen.getAllByRole('button', { name: /^Add a ticket at/ });
  const label = offer.getAttribute('aria-label');
  await user.click(offer);
  await screen.findByRole('slider', { name: 'Ticket' });

  const made = db.all('material-transactions').at(-1);
  expect(made?.one('tender-job-schedule-shift')).toBe(shift);
  expect(made?.one('material-type')).toBe(material);
  expect(label).toContain(
    formatInZone(after(1, made?.text('transaction-at') ?? ''), 'h:mm A', db.calendar.zone),
  );
  expect(made?.one('material-unit-of-measure-quantities')?.number('quantity')).toBe(
    plan.number('tons-per-cycle'),
  );
});

test('a visit for which the driver has just entered the ticket does not offer another one', async () => {
  const { user, ticket, dot } = await openChart((shift) =>
    shift.many('material-transactions')[1]?.set({ status: 'invalidated' }),
  );
  ticket
    .one('trip.tender-job-schedule-shift')
    ?.many('material-transactions')[1]
    ?.set({ status: 'submitted' });
  expect(screen.getAllByRole('slider', { name: /^Ticket / })).toContain(dot);

  await user.click(screen.getByRole('button', { name: 'Add Tickets' }));
  await pickOption(user, 'Material', ticket.one('material-type')?.text('name') ?? '');
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Add a ticket at/ })).toBeNull());
});

test('a ticket whose quantity is refused leaves neither itself nor its trip', async () => {
  const { app, user, demo, db, ticket } = await openChart();
  const counts = () => ['trips', 'material-transactions'].map((type) => db.all(type).length);
  const before = counts();
  demo.faults.add({
    method: 'POST',
    path: '/v1/material-unit-of-measure-quantities',
    status: 422,
    detail: 'Too much',
  });

  await user.click(await screen.findByRole('button', { name: 'Add Tickets' }));
  await pickOption(user, 'Material', ticket.one('material-type')?.text('name') ?? '');
  const time = screen.getByRole('slider', { name: 'Time' });
  press(time, 'ArrowRight', 40);
  press(time, 'Enter');

  await waitFor(() => expect(flashTexts(app)).toEqual(['Too much']));
  await waitFor(() => expect(counts()).toEqual(before));
});

test('a ticket whose responses get lost is made once, on its trip and with its tons', async () => {
  const { app, store, demo, db, plan, shift, ticket } = await openChart();
  const load = {
    jobSite: await store.find('job-site', plan.one('job-site')?.id ?? ''),
    materialSite: await store.find('material-site', ticket.one('material-site')?.id ?? ''),
    materialType: await store.find('material-type', ticket.one('material-type')?.id ?? ''),
    unitOfMeasure: (await app.use(UnitOptions).loadTon()) as RecordOf<'unit-of-measure'>,
    shiftId: shift.id,
    quantity: 987,
  };
  const click = () =>
    app.use(OneClickTicketCreator).createOneClickTicketTask.perform({
      ...load,
      transactionAt: addMinutes(ticket.text('transaction-at'), 2),
    });
  const made = () => db.where('material-unit-of-measure-quantities', { quantity: 987 }).length;
  const counts = () => [...['trips', 'material-transactions'].map((type) => db.all(type).length), made()];
  const [trips = 0, tickets = 0] = counts();

  demo.faults.add({ method: 'POST', drop: 'response', times: 3 });
  expect(await click()).toBeDefined();
  expect(counts()).toEqual([trips + 1, tickets + 1, 1]);
});

test("a card's end is saved, but not when it is moved before the start", async () => {
  const { demo, shift } = await openChart((each) => addCard(each, 'editing'));
  const end = await screen.findByRole('slider', { name: 'Time card end' });
  const shown = end.getAttribute('aria-valuetext');

  press(end, 'ArrowLeft', 30);
  expect(end.getAttribute('aria-valuetext')).not.toBe(shown);
  await waitFor(() => expect(end.getAttribute('aria-valuetext')).toBe(shown));
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);

  press(end, 'ArrowRight', 15);
  await waitFor(() =>
    expect(shift.one('time-cards')?.text('end-at')).toBe(after(35, shift.text('start-at'))),
  );
});

test('a submitted card cannot be moved', async () => {
  await openChart((shift) => addCard(shift, 'submitted'));

  await screen.findByText(/^Time card, /);
  expect(screen.queryByRole('slider', { name: /Time card/ })).toBeNull();
});

test("a trip's typed arrival is saved with the next trip's start, in the plan's zone, but not before its departure", async () => {
  const { user, shift, ticket, db } = await openChart();
  const [loaded, empty] = [ticket.one('trip'), shift.many('trips').find((trip) => trip.flag('is-unloaded'))];
  const arrival = after(7, loaded?.text('destination-at') ?? '');

  await user.click((await screen.findAllByRole('button', { name: /Plant to / }))[0] ?? document.body);
  expect(screen.queryByLabelText('Left at')).toBeNull();

  const type = async (time: string) => {
    await user.clear(screen.getByLabelText('Arrived at'));
    await user.type(screen.getByLabelText('Arrived at'), `${timeOf(time, db.calendar.zone)}a{Tab}`);
  };

  await type(after(-1, loaded?.text('origin-at') ?? ''));
  await screen.findByText('A trip would end before it starts');
  expect(screen.getByRole('button', { name: 'Save' })).toHaveProperty('disabled', true);
  await type(arrival);
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(empty?.text('origin-at')).toBe(arrival));
  expect(loaded?.text('destination-at')).toBe(arrival);
});

test("a trip's typed arrival is saved by Enter, because the chart shows it at once", async () => {
  const { user, ticket, db } = await openChart();
  const trip = ticket.one('trip');
  const arrival = after(7, trip?.text('destination-at') ?? '');

  await user.click((await screen.findAllByRole('button', { name: /Plant to / }))[0] ?? document.body);
  await user.clear(screen.getByLabelText('Arrived at'));
  await user.type(screen.getByLabelText('Arrived at'), `${timeOf(arrival, db.calendar.zone)}a{Enter}`);

  await waitFor(() => expect(trip?.text('destination-at')).toBe(arrival));
});

test.each([
  ['23:50', 1, '00:10'],
  ['18:10', 0, '12:10'],
])('an arrival at %s that is corrected to "12:10" is on day %i at %s', async (from, day, meant) => {
  const { user, ticket, db } = await openChart((shift) => {
    const [loaded, ...others] = shift.many('trips');
    for (const trip of others) trip.remove();
    loaded?.set({ 'destination-at': shift.db.calendar.at(0, from) });
  });

  await user.click((await screen.findAllByRole('button', { name: /Plant to / }))[0] ?? document.body);
  await user.clear(screen.getByLabelText('Arrived at'));
  await user.type(screen.getByLabelText('Arrived at'), '12:10{Enter}');

  await waitFor(() => expect(ticket.one('trip')?.text('destination-at')).toBe(db.calendar.at(day, meant)));
});

test("a trip goes back when its neighbour's move is refused, so that the two do not overlap", async () => {
  const { user, shift, ticket, demo, db } = await openChart();
  const [loaded, empty] = [ticket.one('trip'), shift.many('trips').find((trip) => trip.flag('is-unloaded'))];
  const arrival = loaded?.text('destination-at') ?? '';
  const typed = timeOf(after(7, arrival), db.calendar.zone);

  demo.faults.add({
    method: 'PATCH',
    path: `/v1/trips/${empty?.id}`,
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  await user.click((await screen.findAllByRole('button', { name: /Plant to / }))[0] ?? document.body);
  await user.clear(screen.getByLabelText('Arrived at'));
  await user.type(screen.getByLabelText('Arrived at'), `${typed}a{Tab}`);
  await user.click(screen.getByRole('button', { name: 'Save' }));

  const saves = () => demo.requests.filter(({ method }) => method === 'PATCH');
  await waitFor(() => expect(saves()).toHaveLength(3));
  await waitFor(() => expect(loaded?.text('destination-at')).toBe(arrival));
});

test('a trip that another starts within cannot be edited', async () => {
  const { user } = await openChart((shift) => {
    const loaded = shift.one('trips');
    const empty = shift.many('trips').find((trip) => trip.flag('is-unloaded'));
    empty?.set({ 'origin-at': after(2, loaded?.text('origin-at') ?? '') });
  });

  await user.click((await screen.findAllByRole('button', { name: /Plant to / }))[0] ?? document.body);

  expect(screen.getByText(/Another trip overlaps/)).toBeTruthy();
  expect(screen.queryByRole('slider', { name: 'Arrived' })).toBeNull();
});

test('a clicked incident is selected until the next click', async () => {
  const { user } = await openChart((shift) => {
    const startAt = shift.text('start-at');
    const values = { kind: 'trucking', 'start-at': startAt, 'end-at': after(25, startAt) };
    shift.db.add('production-incidents', { ...values, 'tender-job-schedule-shift': shift });
  });
  const tab = await screen.findByRole('button', { name: /^Incident, / });

  await user.click(tab);
  const selection = screen.getByRole('region', { name: 'Selection' });
  expect(selection.textContent).toMatch(/^Incident: Trucking.* 25min/);

  await user.click(tab);
  expect(selection.isConnected).toBe(false);
});

test("the user's own job site time can be edited once it is clicked", async () => {
  const { user, db } = await openChart((shift) => {
    const startAt = shift.text('start-at');
    const times = { 'start-at': startAt, 'end-at': after(25, startAt) };
    shift.db.add('job-site-times', { ...times, 'job-production-plan': livePlanOf(shift.db), user: 2 });
  });

  await user.click(await screen.findByRole('button', { name: 'Job site time of Paula Okafor' }));
  await user.click(screen.getByRole('button', { name: 'Edit' }));
  await user.type(await screen.findByRole('textbox', { name: /Description/ }), 'Flagging');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(db.all('job-site-times').at(-1)?.text('description')).toBe('Flagging'));
});

test('a point of the track becomes a location of the plan', async () => {
  const { user, plan, ticket } = await openChart();

  await user.click(screen.getByRole('button', { name: 'Add Location' }));
  press(screen.getByRole('slider', { name: 'Time' }), 'Home');
  press(screen.getByRole('slider', { name: 'Time' }), 'Enter');
  await user.type(await screen.findByRole('textbox', { name: /Location Name/ }), 'Silo 2{Enter}');

  await waitFor(() => expect(plan.one('job-production-plan-locations')?.text('name')).toBe('Silo 2'));
  expect(plan.one('job-production-plan-locations')?.number('address-latitude')).toBe(
    ticket.one('material-site')?.number('address-latitude'),
  );
});

test.each([
  [30, 55],
  [20, undefined],
  [undefined, undefined],
])('with a loaded drive of %s minutes, a visit takes the ticket of minute %s', (halfCycleTime, minute) => {
  const at = (minutes: number) => addMinutes('2026-06-10T09:00:00Z', minutes);
  const tickets = [-40, 55].map((each) => ({ minute: each, transactionAt: at(each) }));

  expect(nearestTicket({ startAt: at(0), endAt: at(20) }, tickets, halfCycleTime)?.minute).toBe(minute);
});
