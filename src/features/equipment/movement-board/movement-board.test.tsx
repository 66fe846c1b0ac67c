import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { addMove, addTrip, placeOf, stopsOf } from '@demo/domains/equipment-moves/add-trip';
import { driversOf } from '@demo/domains/people/members';
import { addPlan } from '@demo/domains/plans/add-plan';
import type { DemoServer } from '@demo/server/demo-server';
import { MovementSettings } from '@features/equipment/dispatching/movement-settings';
import { formatDay } from '@lib/dates/format-in-zone';
import { act, screen, waitFor, within } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';
import { dragByKeys } from '@testing/drag-by-keys';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { assert, expect, test, vi } from 'vitest';
import { copyMovement } from './copy-movement';

const BOARD = '/browse/branches/1/equipment-movement-requirements';

const tripOf = ({ db }: DemoServer, machine: string, isDispatched: boolean) => {
  const trip = db
    .all('equipment-movement-trips')
    .findLast(
      (row) =>
        !!row.one('job-production-plan') === isDispatched &&
        row
          .many('stops.stop-requirements.requirement.equipment')
          .some((piece) => piece.text('nickname') === machine),
    );
  if (!trip) throw new Error(`No trip moves ${machine}`);

  return trip;
};

/** The board also has a menu for each plan's need of that machine. */
async function openMenuOfMove(user: UserEvent, machine: string) {
  const handle = await screen.findByRole('button', { name: `Pick up ${machine}` });

  await user.click(
    within(handle.parentElement as HTMLElement).getByRole('button', { name: `Actions for ${machine}` }),
  );
}

test('a move that is dropped on a trip shares its stops, and one on a day starts a trip of its own', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: BOARD });
  const trip = tripOf(demo, 'Paver 1', false);
  const trips = demo.db.all('equipment-movement-trips').length;

  await dragByKeys(user, 'Roller 1 | RL-101', 'Add to this trip');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Pick up Roller 1 | RL-101' })).toBeNull());
  expect(stopsOf(trip).map((stop) => stop.many('stop-requirements').length)).toEqual([2, 2]);

  await dragByKeys(user, 'Paver 2 | PV-102', 'Start a new trip');
  await waitFor(() => expect(demo.db.all('equipment-movement-trips')).toHaveLength(trips + 1));
  await waitFor(() => expect(screen.queryByText('Working…')).toBeNull());
});

test('what a colleague has deleted leaves the board, also when it shows other days than before', async () => {
  const { app, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), { 'job-name': 'Elm Lane', 'start-on': db.calendar.today });
  const paver = db.where('equipment-classifications', { name: 'Paver' })[0];
  db.add('equipment-requirements', { 'job-production-plan': plan, 'resource-classification': paver });

  await visit(BOARD);
  await screen.findByRole('region', { name: /Elm Lane/ });
  await screen.findByRole('button', { name: 'Pick up Roller 1 | RL-101' });
  for (const type of ['equipment-movement-trips', 'equipment-movement-requirements'])
    for (const row of db.all(type)) row.remove();
  plan.remove();

  await visit(`${BOARD}?startOn=${db.calendar.day(-2)}`);
  await waitFor(() => expect(screen.queryByRole('region', { name: /Elm Lane/ })).toBeNull());
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Pick up/ })).toBeNull());
  await waitFor(() => expect(app.use(Store).peekAll('equipment-movement-trip')).toEqual([]));
});

test('the board says when the machines of a plan are needed, and not when its first truck starts', async () => {
  await startApp({
    as: 'planner',
    at: BOARD,
    prepare({ db }) {
      db.add('equipment-requirements', {
        'job-production-plan': addPlan(db.get('job-sites', 1), {
          'job-name': 'Elm Lane',
          'start-time': '07:00',
          'explicit-job-site-start-time': '05:30',
        }),
        'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
      });
    },
  });

  expect(await screen.findByRole('region', { name: /Elm Lane/ })).toHaveTextContent(/Needed at 5:30 AM/);
});

test('the board names the driver, the truck and the machine that will not come, and shows without these texts if they are refused', async () => {
  const { demo, user, networkIdle } = await startApp({
    as: 'planner',
    at: BOARD,
    prepare({ db, faults }) {
      const { calendar } = db;
      const trip = db
        .all('equipment-movement-trips')
        .find((row) => row.one('job-production-plan')?.get('start-on') === calendar.day(1));
      const shift = trip?.one(
        'job-production-plan.job-schedule-shifts.accepted-broker-tender-job-schedule-shift',
      );
      const machine = trip?.many('stops.stop-requirements.requirement.equipment')[0];
      shift?.one('trailer')?.set({ 'in-service': false });
      shift?.set({ tractor: shift.one('tender.seller')?.many('tractors')[0]?.set({ 'in-service': false }) });
      for (const [resource, description] of [
        [shift?.one('seller-operations-contact'), 'Flu'],
        [machine, 'New track'],
      ] as const)
        db.add('resource-unavailabilities', {
          resource,
          description,
          'start-at': calendar.now,
          'end-at': calendar.at(3, '12:00'),
        });
      faults.add({ path: '/v1/resource-unavailabilities', status: 400, times: 1 });
    },
  });

  await screen.findByText('Trailer out of service');
  await networkIdle();
  expect(screen.queryByText(/away/)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Reload' }));
  await screen.findByText('Driver away: Flu');
  screen.getAllByText(/^Paver \d \| PV-\d+ away: New track$/);
  screen.getByText('Tractor out of service');
  const asked = demo.requests.filter(({ address }) => address.includes('resource-unavailabilities'));
  expect(asked).toHaveLength(2);
});

test('a board that stays open shows the stops that drivers complete', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  const { demo } = await startApp({ as: 'planner', at: BOARD });
  const [, stop] = stopsOf(tripOf(demo, 'Paver 2', true));
  await screen.findByText(/1 of 2 stops done/);

  demo.db.add('equipment-movement-stop-completions', { stop, 'completed-at': demo.db.calendar.now });
  await act(() => vi.advanceTimersByTimeAsync(5 * 60_000));
  await waitFor(() => expect(screen.queryByText(/1 of 2 stops done/)).toBeNull());
});

test("a day's plans stand by their start, in whatever order their pages come", async () => {
  const { app, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const planAt = (start: string | null, name: string) => {
    const plan = addPlan(db.get('job-sites', 1), {
      'job-name': name,
      'start-on': db.calendar.today,
      'start-time': start,
    });
    const paver = db.where('equipment-classifications', { name: 'Paver' })[0];
    db.add('equipment-requirements', { 'job-production-plan': plan, 'resource-classification': paver });
    return plan;
  };
  planAt(null, 'Open Lane');
  planAt('06:00', 'Early Lane');
  const late = planAt('15:00', 'Late Lane');
  const release = demo.faults.hold({ path: 'has_equipment_requirements' });
  await visit(BOARD);

  await app.use(Store).find('job-production-plan', late.id, { include: 'equipment-requirements' });
  await screen.findByRole('region', { name: /Late Lane/ });
  release();
  await screen.findByRole('region', { name: /Early Lane/ });

  const lanes = screen.getAllByRole('region', { name: / Lane/ });
  expect(lanes.map((lane) => lane.getAttribute('aria-label'))).toEqual([
    expect.stringContaining('Open'),
    expect.stringContaining('Early'),
    expect.stringContaining('Late'),
  ]);
});

test('on a phone yesterday is folded away above today, but open where only yesterday is looked at', async () => {
  vi.spyOn(window, 'matchMedia').mockImplementation(
    (query) => ({ matches: query.includes('max-width: 576px') }) as MediaQueryList,
  );
  const { demo, visit } = await startApp({ as: 'planner', at: BOARD });
  const yesterday = demo.db.calendar.day(-1);
  const moves = async () =>
    within(await screen.findByRole('region', { name: formatDay(yesterday, 'dddd, MMM D') })).queryByRole(
      'button',
      { name: 'New Move' },
    );

  expect(await moves()).toBeNull();
  await visit(`${BOARD}?startOn=${yesterday}&endOn=${yesterday}`);
  await waitFor(async () => expect(await moves()).toBeVisible());
});

test('a dispatched trip whose machines are put off stays on the day of its driver, and says so', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const [move] = tripOf(demo, 'Paver 2', true).many('stops.stop-requirements.requirement');
  const later = demo.db.calendar.day(9);
  move?.set({ 'origin-at-min': `${later}T12:00:00Z`, 'destination-at-max': `${later}T17:00:00Z` });

  await visit(BOARD);
  expect(await screen.findByText(`Its machines are due on ${formatDay(later, 'ddd, MMM D')}`)).toBeVisible();
});

test('the moves of last week that no trip took are one press away', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const {
    db,
    db: { calendar },
  } = demo;
  const day = calendar.day(-4);
  const [move] = db
    .all('equipment-movement-requirements')
    .filter((row) => row.many('stop-requirements').length === 0);
  move?.set({ 'origin-at-min': calendar.at(day, '12:00'), 'destination-at-max': calendar.at(day, '17:00') });

  await visit(BOARD);
  await screen.findByText(/^1 earlier move still waits for a trip/);
  await user.click(screen.getByRole('button', { name: 'Show' }));
  await screen.findByRole('region', { name: formatDay(day, 'dddd, MMM D') });
});

test('of one machine, the board names only its own earlier moves, and does not say that nothing is to be moved', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const moves = db
    .all('equipment-movement-requirements')
    .filter((row) => row.many('stop-requirements').length === 0);
  for (const move of moves) move.set({ 'origin-at-min': db.calendar.at(-4, '12:00') });
  const idle = db.add('equipments', { nickname: 'Idle Roller', organization: 'Broker|1', 'is-active': true });

  await visit(`${BOARD}?equipment=${idle.id}`);
  await screen.findByText('Nothing matches these filters');
  expect(screen.queryByText(/earlier moves? still/)).toBeNull();

  const machine = moves[0]?.one('equipment')?.id;
  const own = moves.filter((move) => move.one('equipment')?.id === machine);
  expect(own.length).toBeLessThan(moves.length);
  await visit(`${BOARD}?equipment=${machine}`);
  await screen.findByText(new RegExp(`^${own.length} earlier moves? still`));
});

test('a move whose plan has another machine now is given that one', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const move = db
    .all('equipment-movement-requirements')
    .find(
      (row) =>
        row.many('stop-requirements').length === 0 && row.one('equipment')?.text('nickname') === 'Paver 2',
    );
  const other = db.where('equipments', { nickname: 'Paver 3' })[0];
  move?.one('inbound-requirement')?.set({ resource: other });

  await visit(BOARD);
  await screen.findByText(/now has Paver 3/);
  await user.click(screen.getByRole('button', { name: 'Move That One' }));
  const dialog = within(await screen.findByRole('dialog', { name: 'Edit Equipment Move' }));
  expect(await dialog.findByRole('combobox', { name: /^Equipment/ })).toHaveTextContent('Paver 3');
});

test('a move to a plan that awaits any such machine says that this one is not assigned yet', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const [move] = tripOf(demo, 'Paver 1', false).many('stops.stop-requirements.requirement');
  const need = move?.one('inbound-requirement');
  need?.one('job-production-plan')?.set({ 'job-name': 'Elm Lane' });
  need?.set({ resource: null });

  await visit(BOARD);
  expect(await screen.findByText(/^Not assigned to Elm Lane .*yet$/)).toBeVisible();
});

test('the board says which jobs are on hold, so that no machine is brought to them', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const [move] = tripOf(demo, 'Paver 1', false).many('stops.stop-requirements.requirement');
  move?.one('inbound-requirement.job-production-plan')?.set({ 'job-name': 'Elm Lane', 'is-on-hold': true });
  db.add('equipment-requirements', {
    'job-production-plan': addPlan(db.get('job-sites', 1), { 'job-name': 'Oak Lane', 'is-on-hold': true }),
    'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
  });

  await visit(BOARD);
  expect(await screen.findAllByText(/^Elm Lane .*is on hold$/)).not.toHaveLength(0);
  expect(await screen.findByRole('region', { name: /Oak Lane/ })).toHaveTextContent(/On hold/);
});

test('a way back says that its plan is cancelled, unless a lowboy has brought the machine there before', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const moveTo = (jobName: string) => {
    const need = db.add('equipment-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', 1), { 'job-name': jobName, status: 'cancelled' }),
      resource: 1,
    });
    db.add('equipment-movement-requirements', {
      broker: 1,
      equipment: 1,
      'outbound-requirement': need,
      'origin-at-min': db.calendar.at(0, '17:00'),
    });
    const move = addMove(need, db.calendar.at(-3, '07:00'));
    move.set({ 'destination-at-max': db.calendar.at(-1, '16:00') });
    return move;
  };
  moveTo('Elm Lane');
  addTrip([moveTo('Oak Lane')]);

  await visit(BOARD);
  await screen.findByText(/^Elm Lane .*is cancelled$/);
  await waitFor(() => expect(screen.queryByText(/^Oak Lane .*is cancelled$/)).toBeNull());
  expect(screen.getByText(/^Elm Lane .*is cancelled$/)).toBeVisible();
});

test('a trip says that one of its machines is now to be dropped elsewhere', async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const [move] = tripOf(demo, 'Paver 1', false).many('stops.stop-requirements.requirement');
  const formerPlace = move?.one('destination')?.text('name');
  move?.set({ destination: placeOf(demo.db, 'North Gate', '41.9', '-88.3') });

  await visit(BOARD);
  await screen.findByText(`Now to be dropped at North Gate, but the trip goes to ${formerPlace}`);
});

test('a double booking is accepted for one machine only, and the next has to be free', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: BOARD,
    prepare: ({ db }) =>
      db.add('equipment-requirements', {
        'job-production-plan': addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.today }),
        'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
        resource: db.add('equipments', { nickname: 'Lane Paver', organization: 'Broker|1' }),
        'is-validating-overlapping': false,
      }),
  });
  const need = demo.db.all('equipment-requirements').at(-1);

  await user.click(await screen.findByRole('button', { name: 'Actions for Lane Paver' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Unassign Equipment' }));
  await waitFor(() => expect(need?.one('resource')).toBeUndefined());
  expect(need?.flag('is-validating-overlapping')).toBe(true);
});

test('neither a machine with hours is taken off its plan, nor a move deleted whose lowboy was dispatched', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), { 'job-name': 'Elm Lane', 'start-on': db.calendar.today });
  const machine = db.add('equipments', { nickname: 'Lane Paver', organization: 'Broker|1' });
  const need = db.add('equipment-requirements', {
    'job-production-plan': plan,
    'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
    resource: machine,
  });
  db.add('time-sheets', { subject: need, status: 'approved' });
  const [move] = db
    .where('equipment-movement-requirements', {
      equipment: db.where('equipments', { nickname: 'Roller 1' })[0],
    })
    .filter((row) => row.many('stop-requirements').length === 0);
  assert(move);

  await visit(BOARD);
  await user.click(await screen.findByRole('button', { name: 'Actions for Lane Paver' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Unassign Equipment' }));
  await screen.findByText('The position is now closed by its time sheet. Nothing was changed.');
  await user.click(await screen.findByRole('button', { name: 'Actions for Lane Paver' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete Need' }));
  await user.click(await screen.findByRole('button', { name: 'Delete' }));
  await waitFor(() => expect(screen.getAllByText(/closed by its time sheet/)).toHaveLength(2));
  expect(need.one('resource')).toBe(machine);

  await openMenuOfMove(user, 'Roller 1 | RL-101');
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  addTrip([move]).set({ 'job-production-plan': addPlan(db.get('job-sites', 1)) });
  await user.click(await screen.findByRole('button', { name: 'Delete' }));
  await screen.findByText('The move is now on a trip that was dispatched. Nothing was changed.');
  expect(db.all('equipment-movement-requirements')).toContain(move);
});

test('a move can go on the trip of another machine, named with its start, although the board shows only its own', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const roller = demo.db.where('equipments', { nickname: 'Roller 1' })[0];

  await visit(`${BOARD}?equipment=${roller?.id}`);
  await openMenuOfMove(user, 'Roller 1 | RL-101');
  await user.click(await screen.findByRole('menuitem', { name: 'Place on Trip…' }));
  await user.click(await screen.findByRole('combobox', { name: /^Trip/ }));
  const [trip] = await screen.findAllByRole('option', { name: /^PV-101 from/ });
  expect(trip).toHaveTextContent(/Thu, Jun 11, 4:00 AM/);
});

test.each([
  ['', 'seller-operations-contact'],
  [', as a draft', 'seller-operations-contact-draft'],
])('a trip is given to another driver by keys%s', async (outcome, field) => {
  const { app, user, demo } = await startApp({ as: 'planner', at: BOARD });
  app.use(MovementSettings).set('isDraftAssigning', outcome !== '');
  const trip = tripOf(demo, 'Paver 2', true);
  const [other] = tripOf(demo, 'Milling Machine 1', true).many(
    'job-production-plan.tender-job-schedule-shifts.seller-operations-contact',
  );
  const name = other?.text('name') ?? '';

  await dragByKeys(user, 'PV-102 from Main Yard to Ridge Road Widening', `Give to ${name}${outcome}`);

  const drivers = () => trip.many(`job-production-plan.tender-job-schedule-shifts.${field}`);
  await waitFor(() => expect(drivers()).toEqual([other]));
  await waitFor(() => expect(screen.queryByText('Working…')).toBeNull());
  const card = within(screen.getByRole('region', { name: 'Drivers' }));
  expect(card.getByText(name)).toBeVisible();
});

test('a trip that goes to a trucker without a driver offers neither a trailer nor a draft, which would be lost', async () => {
  const { user } = await startApp({ as: 'planner', at: BOARD });
  const choose = async (name: string) => {
    await user.click(await screen.findByRole('combobox', { name }));
    await user.click((await screen.findAllByRole('option'))[0] as HTMLElement);
  };

  await openMenuOfMove(user, 'Roller 1 | RL-101');
  await user.click(await screen.findByRole('menuitem', { name: 'Place on Trip…' }));
  await choose('Trucker');
  await screen.findByRole('combobox', { name: 'Driver' });
  expect(screen.queryByRole('combobox', { name: 'Trailer' })).toBeNull();
  expect(screen.queryByRole('checkbox', { name: 'As a draft' })).toBeNull();

  await choose('Driver');
  await screen.findByRole('combobox', { name: 'Trailer' });
  await screen.findByRole('checkbox', { name: 'As a draft' });
});

test('the choices for another driver stay if the user keeps the driver under way', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const shift = tripOf(demo, 'Paver 2', true)
    .many('job-production-plan.tender-job-schedule-shifts')
    .find((row) => row.one('seller-operations-contact'));
  const driver = shift?.one('seller-operations-contact');
  shift?.set({ 'start-at': demo.db.calendar.now });
  demo.db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });

  await visit(BOARD);
  await user.click(
    await screen.findByRole('button', { name: /^Actions for PV-102 from Main Yard to Ridge/ }),
  );
  await user.click(await screen.findByRole('menuitem', { name: 'Change Driver…' }));
  await user.click(await screen.findByRole('checkbox', { name: 'As a draft' }));
  await user.click(screen.getByRole('button', { name: 'Assign' }));
  await user.click(await screen.findByRole('button', { name: 'Keep Driver' }));

  expect(await screen.findByRole('checkbox', { name: 'As a draft' })).toBeChecked();
  await user.click(await screen.findByRole('button', { name: 'Assign' }));
  await user.click(await screen.findByRole('button', { name: 'Remove Driver' }));
  await waitFor(() => expect(shift?.one('seller-operations-contact-draft')).toBe(driver));
  await waitFor(() => expect(screen.queryByText('Working…')).toBeNull());
  expect(screen.queryByRole('dialog')).toBeNull();
});

test.each([
  ['confirmed', 'seller-operations-contact', true],
  ['only proposed', 'seller-operations-contact-draft', false],
])('a driver who is %s stays so if only the trailer changes', async (_, key, assignsDrafts) => {
  const { app, user, demo, visit } = await startApp({ as: 'planner' });
  app.use(MovementSettings).set('isDraftAssigning', assignsDrafts);
  const shift = tripOf(demo, 'Paver 2', true)
    .many('job-production-plan.tender-job-schedule-shifts')
    .find((row) => row.one('seller-operations-contact'));
  const driver = shift?.one('seller-operations-contact');
  const other = driversOf(shift?.one('tender.seller') as Row).find((row) => row !== driver);
  shift?.set({ 'seller-operations-contact': null, trailer: null, [key]: driver });

  await visit(BOARD);
  await user.click(
    await screen.findByRole('button', { name: /^Actions for PV-102 from Main Yard to Ridge/ }),
  );
  await user.click(await screen.findByRole('menuitem', { name: 'Change Driver…' }));
  const isDraft = () => screen.getByRole<HTMLInputElement>('checkbox', { name: 'As a draft' }).checked;
  await pickOption(user, 'Driver', other?.text('name') ?? '');
  expect(isDraft()).toBe(assignsDrafts);
  await pickOption(user, 'Driver', driver?.text('name') ?? '');
  await pickOption(user, 'Trailer', /Lowboy/);
  await user.click(screen.getByRole('button', { name: 'Assign' }));

  await waitFor(() => expect(shift?.one('trailer')).toBeDefined());
  expect(shift?.one(key)).toBe(driver);
  await waitFor(() => expect(screen.queryByText('Working…')).toBeNull());
});

test.each([
  ['12:00', '2031-05-15T03:00-05:00', '2031-06-02T12:00-05:00', '2031-06-03T03:00-05:00'],
  ['12:00', '2031-05-14T20:00-05:00', '2031-06-02T12:00-05:00', '2031-06-02T20:00-05:00'],
  ['03:00', '2031-05-15T01:00-05:00', '2031-06-02T03:00-05:00', '2031-06-03T01:00-05:00'],
  // The clocks go back in that night.
  ['22:00', '2031-05-15T04:00-05:00', '2031-11-01T22:00-05:00', '2031-11-02T04:00-06:00'],
])('a move from %s to %s keeps its times by the branch’s clock', async (from, to, start, end) => {
  const { store, demo } = await startServices();
  const { id } = demo.db.add('equipment-movement-requirements', {
    broker: 1,
    equipment: 1,
    'origin-at-min': `2031-05-14T${from}:00-05:00`,
    'destination-at-max': to,
  });
  const movement = await store.find('equipment-movement-requirement', id);

  await spawn(store, () => copyMovement(movement, start.slice(0, 10)));
  const copy = demo.db.all('equipment-movement-requirements').at(-1);
  expect(
    [copy?.text('origin-at-min'), copy?.text('destination-at-max')].map((at) => Date.parse(at ?? '')),
  ).toEqual([start, end].map((at) => Date.parse(at)));
});

test('the old beta address leads to the board, and is reported', async () => {
  const { router, errorReports } = await startApp({ as: 'planner', at: `${BOARD}/beta` });

  await waitFor(() => expect(router.current?.path).toBe(BOARD));
  expect(JSON.stringify(errorReports)).toContain('beta route');
});
