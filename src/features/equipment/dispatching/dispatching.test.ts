import type { Run } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import type { Row } from '@demo/database/row';
import { addMove, addTrip, stopsOf } from '@demo/domains/equipment-moves/add-trip';
import { driversOf } from '@demo/domains/people/members';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addTender } from '@demo/domains/tenders/add-tender';
import type { Movement } from '@features/plan-crew/movements/equipment-movement-requirement-form';
import { flashTexts } from '@testing/flash-texts';
import { startSession } from '@testing/start-session';
import { Confirm } from '@ui/overlays/confirm';
import { afterEach, expect, test, vi } from 'vitest';
import { EquipmentMovementTasks } from './equipment-movement-tasks';
import { MovementSettings } from './movement-settings';
import type { Trip } from './trip-plan';
import { DISPATCH_INCLUDES } from './trip-query';
import type { Assignment } from './trip-tenders';

const TRUCKER = '2';

afterEach(() => {
  vi.useRealTimers();
});

/** Two plans of one day need the same roller. The trip takes it to the first. */
async function startWithTrip() {
  const session = await startSession({ as: 'planner' });
  const { app, store, demo } = session;
  const { db } = demo;

  const needs = [1, 2].map((site) =>
    db.add('equipment-requirements', {
      'job-production-plan': addPlan(db.get('job-sites', site), {
        'start-on': '2031-05-14',
        status: 'approved',
      }),
      'resource-classification': 4,
      resource: 'Equipment|5',
    }),
  );
  const row = addTrip([addMove(needs[0] as Row, '2031-05-14T10:00:00Z')]);
  const trip = await store.find('equipment-movement-trip', row.id, {
    include: 'broker,stops.location,stops.stop-requirements.requirement.equipment',
  });

  const trucker = db.get('truckers', TRUCKER);
  const [lowboy] = trucker
    .many('trailers')
    .filter((trailer) => trailer.one('trailer-classification')?.text('name') === 'Lowboy');
  const assignment = {
    truckerId: TRUCKER,
    driverId: driversOf(trucker)[0]?.id,
    trailerId: lowboy?.id,
  };

  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });

  /** Lets time pass until the run asks the user something. */
  async function question(run: Run<unknown>) {
    while (!run.isFinished && !app.use(Confirm).current) await vi.advanceTimersByTimeAsync(1000);
  }

  async function finish(run: Run<unknown>) {
    while (!run.isFinished) {
      await vi.advanceTimersByTimeAsync(1000);
      demo.finishWork();
    }
  }

  return {
    ...session,
    db,
    needs,
    row,
    trip,
    assignment,
    question,
    finish,
    tasks: app.use(EquipmentMovementTasks),
    flashes: () => flashTexts(app),
    plan: () => row.one('job-production-plan'),
    workingShifts: () =>
      row
        .many('job-production-plan.tender-job-schedule-shifts')
        .filter((shift) => shift.text('tender-type') === 'BrokerTender'),
  };
}

test('a dispatch gives the trip a plan, a lineup and a driver, and another one doubles none of them', async () => {
  const { tasks, trip, assignment, finish, db, plan, workingShifts, flashes } = await startWithTrip();
  const lineups = db.all('lineups').length;

  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  expect(flashes()).toEqual(['Assigned driver  and trailer']);
  expect(trip.driver?.id).toBe(assignment.driverId);

  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], { ...assignment, trailerId: null }));
  expect([
    plan()?.text('status'),
    db.all('lineups').length - lineups,
    workingShifts().map((shift) => [shift.one('seller-operations-contact')?.id, shift.one('trailer')?.id]),
  ]).toEqual(['approved', 1, [[assignment.driverId, undefined]]]);
});

test('a driver who was only proposed leaves the trip when it is dispatched with another', async () => {
  const { tasks, trip, assignment, finish, db } = await startWithTrip();
  const dispatch = (changes: Partial<Assignment>) =>
    finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], { ...assignment, ...changes }));
  const driverId = driversOf(db.get('truckers', TRUCKER))[1]?.id;

  await dispatch({ isDraft: true });
  expect(trip.draftDriver?.id).toBe(assignment.driverId);

  await dispatch({ driverId });
  expect({ driver: trip.driver?.id, draft: trip.draftDriver, draftTrailer: trip.draftTrailer }).toEqual({
    driver: driverId,
    draft: null,
    draftTrailer: null,
  });
});

test('moves that are placed in quick succession share their stops, and one that is placed twice starts one trip', async () => {
  const { tasks, trip, store, finish, db, needs, row } = await startWithTrip();
  const newMove = () =>
    store.find('equipment-movement-requirement', addMove(needs[1] as Row, '2031-05-14T18:00:00Z').id, {
      include: 'broker,origin,destination,stop-requirements.stop.trip',
    });
  const place = (movement: Movement, onTrip?: Trip) =>
    tasks.addMovementToTripTask.perform({ brokerId: '1', movement, trip: onTrip });

  const [first, second] = [await newMove(), await newMove()];
  await finish(all([place(first, trip), place(second, trip)]));
  expect(stopsOf(row).map((stop) => stop.many('stop-requirements').length)).toEqual([3, 1, 2]);

  const trips = db.all('equipment-movement-trips').length;
  const third = await newMove();
  await finish(all([place(third), place(third)]));
  expect(db.all('equipment-movement-trips')).toHaveLength(trips + 1);
});

test.each([
  ['brings a machine to a job takes back one that has waited there since the day before', false],
  ['takes a machine back brings one that a plan awaits before', true],
])('a lowboy that %s', async (_, isAwaited) => {
  const { tasks, trip, store, finish, db, needs, row } = await startWithTrip();
  const [start, end] = stopsOf(row).map((stop) => stop.one('location'));
  const move = db.add('equipment-movement-requirements', {
    broker: 1,
    equipment: 1,
    origin: end,
    destination: start,
    'origin-at-min': '2031-05-13T22:00:00Z',
    'inbound-requirement': isAwaited ? needs[1] : undefined,
  });
  const movement = await store.find('equipment-movement-requirement', move.id, {
    include: 'broker,origin,destination,inbound-requirement,stop-requirements.stop.trip',
  });

  await finish(tasks.addMovementToTripTask.perform({ brokerId: '1', movement, trip }));
  expect(stopsOf(row).map((stop) => stop.one('location'))).toEqual(
    isAwaited ? [end, start, end] : [start, end, start],
  );
});

test('a machine is not left at a stop that the driver has completed since the board was loaded', async () => {
  const { tasks, trip, store, finish, db, needs, row } = await startWithTrip();
  const move = addMove(needs[1] as Row, '2031-05-14T18:00:00Z');
  const movement = await store.find('equipment-movement-requirement', move.id, {
    include: 'broker,origin,destination,stop-requirements.stop.trip',
  });
  const [pickup] = stopsOf(row);
  db.add('equipment-movement-stop-completions', { stop: pickup, 'completed-at': db.calendar.now });

  await finish(tasks.addMovementToTripTask.perform({ brokerId: '1', movement, trip }));
  const pickups = stopsOf(row).filter((stop) => stop.one('location') === move.one('origin'));
  expect(pickups.map((stop) => stop.many('stop-requirements').length)).toEqual([1, 1]);
});

test('a move that a colleague has placed since the board was loaded gets no second trip', async () => {
  const { tasks, store, finish, db, needs, flashes } = await startWithTrip();
  const row = addMove(needs[1] as Row, '2031-05-14T18:00:00Z');
  const movement = await store.find('equipment-movement-requirement', row.id, {
    include: 'broker,origin,destination,stop-requirements.stop.trip',
  });
  const theirs = addTrip([row]);
  const trips = db.all('equipment-movement-trips').length;

  await finish(tasks.addMovementToTripTask.perform({ brokerId: '1', movement }));

  expect(db.all('equipment-movement-trips')).toHaveLength(trips);
  expect(flashes()).toContain('The move is now on another trip. Nothing was changed.');
  expect(store.peek('equipment-movement-trip', theirs.id)?.stops).toHaveLength(2);
});

test('a trip that is dispatched while another still is gets its turn', async () => {
  const { tasks, trip, store, finish, needs, plan, flashes } = await startWithTrip();
  const laterRow = addTrip([addMove(needs[1] as Row, '2031-05-14T18:00:00Z')]);
  const later = await store.find('equipment-movement-trip', laterRow.id, {
    include: 'broker,stops.location,stops.stop-requirements.requirement.equipment',
  });

  tasks.bulkAssignAndDispatchTripsTask.start([trip], { truckerId: null });
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([later], { truckerId: null }));
  expect(flashes()).toEqual(['Queued for dispatch', 'Queued for dispatch']);
  expect([plan(), laterRow.one('job-production-plan')].map((row) => row?.text('status'))).toEqual([
    'approved',
    'approved',
  ]);
});

test.each([
  ['equipment-movement-trip-job-production-plans', 'POST'],
  ['job-production-plans', 'PATCH'],
  ['job-production-plan-approvals', 'POST'],
  ['lineups', 'POST'],
  ['lineup-job-production-plans', 'POST'],
  ['lineup-job-schedule-shifts', 'POST'],
])('a dispatch ends where %s are refused, and claims nothing', async (type, method) => {
  const { tasks, trip, assignment, finish, demo, db, workingShifts, flashes } = await startWithTrip();
  const plans = db.where('job-production-plans', { 'is-only-for-equipment-movement': true }).length;

  demo.faults.add({ method, path: `/v1/${type}`, status: 422, detail: 'Not today', times: 1 });
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  expect(flashes()).toEqual(['Not today']);
  expect(workingShifts()).toEqual([]);

  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  expect(workingShifts().map((shift) => shift.one('seller-operations-contact')?.id)).toEqual([
    assignment.driverId,
  ]);
  expect(db.where('job-production-plans', { 'is-only-for-equipment-movement': true })).toHaveLength(
    plans + 1,
  );
});

test("the movement plan is booked on the trip's only project, which may then haul equipment", async () => {
  const { app, tasks, trip, assignment, finish, needs, store, demo, db, plan, flashes } =
    await startWithTrip();
  const project = db.get('projects', 1);
  needs[0]?.one('job-production-plan')?.set({ project });
  await store.find('equipment-movement-trip', trip.id, { reload: true, include: DISPATCH_INCLUDES });
  app.use(MovementSettings).set('autoCreateProjectEquipmentMaterialType', true);
  const hauled = () =>
    project
      .many('project-material-types')
      .filter((each) => each.one('material-type')?.text('name') === 'Equipment').length;
  const dispatch = () => finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));

  demo.faults.add({ method: 'POST', path: '/v1/project-material-types', status: 422, times: 1 });
  await dispatch();
  expect(flashes()).toContain('Error: Could not save equipment material type for project 1');
  expect([plan()?.one('project'), hauled()]).toEqual([project, 0]);

  await dispatch();
  await dispatch();
  expect(hauled()).toBe(1);
});

test('the driver gets the standing offer, not a cancelled or a rejected one', async () => {
  const { tasks, trip, assignment, finish, db, plan, workingShifts } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], { truckerId: null }));

  const planned = plan()?.many('job-schedule-shifts') ?? [];
  const [first, second] = ['accepted', 'offered'].map((status) =>
    addTender(planned, { seller: db.get('truckers', TRUCKER), status: status as 'accepted' }),
  );
  first?.[0]?.set({ 'cancelled-at': db.calendar.now });
  second?.[0]?.one('tender')?.set({ status: 'rejected' });

  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  expect(workingShifts().map((shift) => shift.one('seller-operations-contact')?.id)).toEqual([
    undefined,
    undefined,
    assignment.driverId,
  ]);
});

test('a cancelled trip takes its machine off the plan that it served, and off no other', async () => {
  const { tasks, trip, assignment, finish, needs, row, store, db, plan } = await startWithTrip();
  await store.query('equipment-requirement', { filter: { id: needs.map(({ id }) => id).join(',') } });
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  const movementPlan = plan();
  const [planned] = movementPlan?.many('job-schedule-shifts') ?? [];
  const moves = trip.dropRequirements.map(({ requirement }) => requirement);
  expect(moves.map((move) => move?.isPlaced)).toEqual([true]);

  await finish(tasks.cancelTripTask.perform(trip));
  expect(moves.map((move) => move?.isPlaced)).toEqual([false]);
  expect(needs.map((need) => need.one('resource')?.id)).toEqual([undefined, '5']);
  expect(movementPlan?.text('status')).toBe('scrapped');
  // Otherwise, the shift would be offered again with the next trip of its lineup.
  expect(planned?.get('cancelled-at')).toBeTruthy();
  expect(db.find(row.type, row.id)).toBeUndefined();
});

test('the question before a trip is cancelled names its machine and the job that loses it', async () => {
  const { app, tasks, trip, assignment, finish, question, needs } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  const machine = needs[0]?.one('resource')?.text('nickname');
  const job = needs[0]?.one('job-production-plan')?.text('job-name');

  const asking = tasks.askToCancelTask.perform(trip);
  await question(asking);

  expect(app.use(Confirm).current?.message).toContain(`takes ${machine} off ${job}`);
  asking.cancel();
});

test('a trip whose shift cannot be cancelled stays, with its plan and its machine', async () => {
  const { tasks, trip, assignment, finish, demo, needs, row, db, plan, flashes } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));

  demo.faults.add({ path: '/v1/tender-job-schedule-shift-cancellations', method: 'POST', status: 422 });
  demo.faults.add({ path: '/v1/tender-job-schedule-shifts', method: 'PATCH', status: 422 });
  await finish(tasks.cancelTripTask.perform(trip));

  expect(flashes().at(-1)).toBe('Trip could not be cancelled.');
  expect([plan()?.text('status'), db.find(row.type, row.id)]).toEqual(['approved', row]);
  expect(trip.shift?.cancelledAt).toBeNull();
  // The lowboy still brings the machine, so the plan that it serves must still have it.
  expect(needs[0]?.one('resource')?.id).toBe('5');
});

test('whoever cancels a trip whose driver has checked in reads that those hours are lost', async () => {
  const { app, tasks, trip, assignment, finish, question, db, workingShifts } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': workingShifts()[0] });

  await question(tasks.askToCancelTask.perform(trip));
  expect(app.use(Confirm).current).toMatchObject({
    message: expect.stringMatching(/No time card can then be entered for \w+/),
  });
});

test('a machine that has worked stays on its plan although the lowboy that was to bring it is cancelled afterwards', async () => {
  const { app, tasks, trip, assignment, finish, question, needs, db, row } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  db.add('time-sheets', { subject: needs[0], status: 'submitted' });

  const asking = tasks.askToCancelTask.perform(trip);
  await question(asking);
  expect(app.use(Confirm).current?.message).toBe('This cancels 1 shift.');
  app.use(Confirm).current?.answer(true);
  await finish(asking);

  expect(db.find(row.type, row.id)).toBeUndefined();
  expect(needs[0]?.one('resource')?.id).toBe('5');
});

test('a trip that was driven stays, with its shifts and its machines', async () => {
  const { tasks, trip, assignment, finish, needs, db, workingShifts, flashes } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  db.add('time-cards', { 'tender-job-schedule-shift': workingShifts()[0] });

  // The user is told at once, without a question. The trip also stays if the time card arrives while a question is open.
  await finish(tasks.askToCancelTask.perform(trip));
  expect(flashes().at(-1)).toBe('A shift of this trip has a time card, so it cannot be cancelled.');
  await finish(tasks.cancelTripTask.perform(trip));
  expect(workingShifts()[0]?.get('cancelled-at')).toBeFalsy();
  expect(needs[0]?.one('resource')?.id).toBe('5');
});

test('another driver is only proposed when the user says so, and is confirmed without the former trailer', async () => {
  const { tasks, trip, assignment, finish, workingShifts } = await startWithTrip();
  const sides = () =>
    ['seller-operations-contact', 'seller-operations-contact-draft', 'trailer'].map(
      (side) => workingShifts()[0]?.one(side)?.id,
    );
  const proposal = { ...assignment, isDraft: true };

  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], proposal));
  await finish(tasks.reassignTripTask.perform(trip, { ...proposal, trailerId: null }));
  expect(sides()).toEqual([undefined, assignment.driverId, undefined]);

  await finish(trip.confirmDraftAssignmentTask.perform());
  expect(sides()).toEqual([assignment.driverId, undefined, undefined]);
});

test('a second dispatch asks before it takes a trip from the driver who has checked in for it', async () => {
  const { app, tasks, trip, assignment, finish, question, workingShifts, db, clock } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  const [shift] = workingShifts();
  const [underWay, other] = driversOf(db.get('truckers', TRUCKER));
  db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': shift });
  clock.advance(Date.parse('2031-05-14T10:30:00Z') - Date.parse(db.calendar.now));

  const again = tasks.bulkAssignAndDispatchTripsTask.perform([trip], {
    ...assignment,
    driverId: other?.id,
  });
  await question(again);
  app.use(Confirm).current?.answer(false);
  await finish(again);

  expect(shift?.one('seller-operations-contact')).toBe(underWay);
});

test.each([
  [
    'dispatched again',
    ({ bulkAssignAndDispatchTripsTask: dispatch }, trip, next) => dispatch.perform([trip], next),
  ],
  ['reassigned', ({ reassignTripTask: reassign }, trip, next) => reassign.perform(trip, next)],
] satisfies [string, (tasks: EquipmentMovementTasks, trip: Trip, next: Assignment) => Run<void>][])(
  'if a trip is %s to another driver, a check-in of the last minutes does not count for that driver',
  async (_, give) => {
    const { app, tasks, trip, assignment, finish, question, workingShifts, db, clock } =
      await startWithTrip();
    await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
    const [shift] = workingShifts();
    clock.advance(Date.parse('2031-05-14T10:30:00Z') - Date.parse(db.calendar.now));
    const work = { kind: 'ready_to_work', 'occurred-at': db.calendar.now };
    db.add('service-events', { ...work, 'tender-job-schedule-shift': shift });
    clock.advance(60_000);
    const next = driversOf(db.get('truckers', TRUCKER))[1];

    const run = give(tasks, trip, { ...assignment, driverId: next?.id });
    await question(run);
    expect(app.use(Confirm).current?.message).toContain('the next driver has to check in');
    app.use(Confirm).current?.answer(true);
    await finish(run);

    expect({
      driverId: shift?.one('seller-operations-contact')?.id,
      checkIns: shift?.many('service-events').length,
    }).toEqual({ driverId: next?.id, checkIns: 0 });
  },
);

test('a refused reassignment shows the driver who still has the trip', async () => {
  const { tasks, trip, assignment, finish, demo, flashes } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));

  demo.faults.add({
    path: '/v1/tender-job-schedule-shifts',
    method: 'PATCH',
    status: 422,
    detail: 'Too late',
  });
  await finish(tasks.reassignTripTask.perform(trip, { truckerId: '1', driverId: '5' }));

  expect(flashes().at(-1)).toBe('Failed to reassign trip Too late');
  expect([trip.driver?.id, trip.trailer?.id]).toEqual([assignment.driverId, assignment.trailerId]);
});

test('a trip that a colleague has just given to another driver stays with them', async () => {
  const { tasks, trip, assignment, finish, workingShifts, db, flashes, clock } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  const [shift] = workingShifts();
  const theirs = driversOf(db.get('truckers', TRUCKER))[1];
  shift?.set({ 'seller-operations-contact': theirs });
  clock.advance(60_000);

  await finish(tasks.reassignTripTask.perform(trip, { truckerId: '1', driverId: '5' }));

  expect(shift?.one('seller-operations-contact')).toBe(theirs);
  expect(trip.driver?.id).toBe(theirs?.id);
  expect(flashes().at(-1)).toContain('Somebody else has changed this');
});

test('a trip that a colleague has dispatched meanwhile gets no second plan, and keeps their trucker and driver', async () => {
  const { tasks, trip, assignment, finish, store, db, flashes, plan, workingShifts } = await startWithTrip();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], assignment));
  const plans = db.all('job-production-plans').length;

  // A page that was opened before the dispatch still shows the trip without a plan.
  const relationships = { 'job-production-plan': { data: null } };
  const showUndispatched = () =>
    store.push({ data: { type: 'equipment-movement-trips', id: trip.id, relationships } });
  showUndispatched();
  const ours = driversOf(db.get('truckers', TRUCKER))[1]?.id;
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], { ...assignment, driverId: ours }));

  expect(db.all('job-production-plans')).toHaveLength(plans);
  expect(workingShifts().map((shift) => shift.one('seller-operations-contact')?.id)).toEqual([
    assignment.driverId,
  ]);
  expect(flashes().at(-1)).toContain('given to another driver');

  showUndispatched();
  await finish(tasks.bulkAssignAndDispatchTripsTask.perform([trip], { truckerId: '1', driverId: '5' }));
  expect(plan()?.one('job-schedule-shifts.lineup-job-schedule-shift.trucker')?.id).toBe(TRUCKER);
  expect(flashes().at(-1)).toContain('given to another trucker');
});
