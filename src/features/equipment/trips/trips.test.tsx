import { spawn } from '@core/tasks/spawn';
import { PageRefresh } from '@data/polling/page-refresh';
import type { Row } from '@demo/database/row';
import { addMove, addTrip, stopsOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { DISPATCH_INCLUDES } from '@features/equipment/dispatching/trip-query';
import { uniqBy } from '@lib/lists/uniq';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { CHICAGO } from '@testing/zones';
import { FormController } from '@ui/forms/form-controller';
import { assert, expect, test, vi } from 'vitest';
import { EquipmentMovementTripForm } from './equipment-movement-trip-form';
import { TripCostAllocation } from './trip-cost-allocation';
import { TripCustomerCostAllocationForm } from './trip-customer-cost-allocation-form';
import { TripDialog } from './trip-dialog';

const DAY = '2031-05-14';
const NEXT_WEEK = '2031-05-21';
const DRIVER = 'job-production-plan.tender-job-schedule-shifts.seller-operations-contact';

/** A trip with two machines, which ride from the yard to two plans. */
async function startWithTrip() {
  const started = await startPiece({ as: 'planner' });
  const { db } = started.demo;
  const needs = uniqBy(
    db
      .all('equipment-requirements')
      .filter((need) => need.one('resource') && !need.one('inbound-movement-requirement')),
    (need) => need.one('job-production-plan')?.text('job-name') ?? '',
  ).slice(0, 2);
  const row = addTrip(needs.map((need) => addMove(need, `${DAY}T10:00:00Z`)));
  for (const move of row.many('stops.stop-requirements.requirement'))
    move.set({ 'destination-at-max': `${DAY}T15:00:00Z` });
  const trip = await started.store.find('equipment-movement-trip', row.id, { include: DISPATCH_INCLUDES });

  return { ...started, db, row, trip };
}

/** Returns the stops as text, such as "Main Yard: +PV-101 > Elm Street: -PV-101". */
const planOf = (trip: Row | undefined) =>
  (trip ? stopsOf(trip) : [])
    .map((stop) => {
      const ties = stop
        .many('stop-requirements')
        .map((tie) => `${tie.text('kind') === 'origin' ? '+' : '-'}${tie.one('requirement.equipment')?.id}`);
      return `${stop.one('location')?.text('name')}: ${ties.toSorted().join(' ')}`;
    })
    .join(' > ');

test('the reverse of a trip carries each machine back, in the reverse order', async () => {
  const { show, user, db, row, trip } = await startWithTrip();
  const there = planOf(row).split(' > ');
  const afterSave = vi.fn();
  show(<TripDialog brokerId="1" day={DAY} tripToReverse={trip} afterSave={afterSave} onClose={vi.fn()} />);

  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());

  const flipped = (stop: string) => stop.replaceAll(/[+-]/g, (sign) => (sign === '+' ? '-' : '+'));
  expect(planOf(db.all('equipment-movement-trips').at(-1))).toBe(there.toReversed().map(flipped).join(' > '));
});

test('machines go back once their plan is over, or else once they have arrived, but not on a day in the past', async () => {
  const { app, clock, row, trip } = await startWithTrip();
  const [need] = row.many('stops.stop-requirements.requirement.inbound-requirement');
  need?.set({ 'end-at': `${DAY}T22:00:00Z` });
  await trip.reload({ include: DISPATCH_INCLUDES });
  const pickups = () => {
    const days = { brokerId: '1', timeZoneId: CHICAGO, day: DAY };
    const { moves } = new EquipmentMovementTripForm(app, { ...days, tripToReverse: trip });
    return moves.map(({ originAtMin }) => originAtMin?.toISOString() ?? '').toSorted();
  };

  expect(pickups()).toEqual([`${DAY}T15:00:00.000Z`, `${DAY}T22:00:00.000Z`]);

  // The job was rained out, so its machine is free at once.
  need?.one('job-production-plan')?.set({ status: 'cancelled' });
  await trip.reload({ include: DISPATCH_INCLUDES });
  expect(pickups()).toEqual([`${DAY}T15:00:00.000Z`, `${DAY}T15:00:00.000Z`]);

  clock.advance(Date.parse(`${NEXT_WEEK}T15:00:00Z`) - clock.now().getTime());
  expect(pickups()).toEqual([`${NEXT_WEEK}T12:00:00.000Z`, `${NEXT_WEEK}T12:00:00.000Z`]);
});

test.each([
  ['takes the way back that was planned already, and orders no second one', false],
  ['leaves a way back alone that a colleague has just put on another trip', true],
])('the reverse of a trip %s', async (_, isOnOtherTrip) => {
  const { demo, user, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const need = db.all('equipment-requirements').find((row) => row.one('resource'));
  assert(need);
  const move = addMove(need, `${DAY}T10:00:00Z`).set({ 'destination-at-max': `${DAY}T15:00:00Z` });
  const row = addTrip([move]);
  const wayBack = db.add('equipment-movement-requirements', {
    broker: 1,
    equipment: need.one('resource'),
    'outbound-requirement': need,
    origin: move.one('destination'),
    destination: move.one('origin'),
    'origin-at-min': `${DAY}T23:00:00Z`,
    'destination-at-max': `${DAY}T23:30:00Z`,
  });
  const moveCount = db.all('equipment-movement-requirements').length;

  await visit(`/browse/branches/1/equipment-movement-requirements/trips/${row.id}`);
  await user.click(await screen.findByRole('button', { name: /^More actions/ }));
  if (isOnOtherTrip) addTrip([wayBack]);
  const tripCount = db.all('equipment-movement-trips').length;
  await user.click(await screen.findByRole('menuitem', { name: 'Make Reverse Trip…' }));
  await user.click(await screen.findByRole('button', { name: 'Create' }));

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(db.all('equipment-movement-trips')).toHaveLength(tripCount + 1);
  expect(wayBack.many('stop-requirements')).toHaveLength(2);
  expect(db.all('equipment-movement-requirements')).toHaveLength(moveCount + (isOnOtherTrip ? 1 : 0));
});

test('a machine that a trip fetches on the day before instead, at "3", is fetched in the afternoon', async () => {
  const { show, user, row, trip } = await startWithTrip();
  const afterSave = vi.fn();
  show(<TripDialog brokerId="1" day={DAY} {...{ trip, afterSave }} onClose={vi.fn()} />);

  for (const [part, text] of [
    ['date', '5/13/2031'],
    ['time', '3'],
  ]) {
    const [field] = await screen.findAllByRole('textbox', { name: `Earliest pickup: ${part}` });
    assert(field);
    await user.clear(field);
    await user.type(field, `${text}{Tab}`);
  }
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());

  const pickups = row.many('stops.stop-requirements.requirement').map((move) => move.text('origin-at-min'));
  expect(pickups.toSorted()[0]).toContain('2031-05-13T20:00');
});

test("the stops of a new trip can be the job sites of the trip's day", async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const site = demo.db.add('job-sites', { name: 'Far Quarry Road', customer: 1 });
  addPlan(site, { 'start-on': DAY });
  show(<TripDialog brokerId="1" day={DAY} onClose={vi.fn()} />);

  await user.click(await screen.findByRole('combobox', { name: 'Stop 1' }));
  await screen.findByRole('option', { name: /Far Quarry Road/ });
});

test('a new trip needs a machine, because the board would not find it again', async () => {
  const { show, user } = await startPiece({ as: 'planner' });
  show(<TripDialog brokerId="1" day={DAY} onClose={vi.fn()} />);

  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await screen.findByText(/Add the machine that the trip moves/);
  await user.click(screen.getByRole('button', { name: 'Add Machine' }));
  await waitFor(() => expect(screen.queryByText(/Add the machine that the trip moves/)).toBeNull());
});

test('a new trip can bring the machine that a plan needs, which then asks for no second lowboy', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const site = db.get('job-sites', 1);
  const plan = addPlan(site, { 'start-on': DAY, 'job-number': '31-7' });
  const machine = db.get('equipments', 1);
  const need = db.add('equipment-requirements', {
    'job-production-plan': plan,
    'resource-classification': machine.one('equipment-classification'),
    resource: machine,
  });
  const onClose = vi.fn();
  show(<TripDialog brokerId="1" day={DAY} onClose={onClose} />);

  await pickOption(user, 'Stop 1', /Main Yard/);
  await pickOption(user, 'Stop 2', new RegExp(`^${site.text('name')}.*${site.text('address')}`));
  await user.click(screen.getByRole('button', { name: 'Add Machine' }));
  await pickOption(user, 'Equipment', /PV-101/);
  await pickOption(user, 'Needed by plan', /31-7.*has Paver 1/);
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() => expect(onClose).toHaveBeenCalled());
  const move = need.one('inbound-movement-requirement');
  expect(move?.text('destination-at-max')).toBe(need.text('start-at-effective'));
  expect(db.all('equipment-movement-trips').at(-1)?.text('job-number')).toBe('31-7');
});

test('a machine that is picked by mistake does not leave its plan to the right one', async () => {
  const { demo, show, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': DAY, 'job-number': '31-7' });
  const [paver, mill] = ['PV-101', 'ML-101'].map((id) => {
    const [machine] = db.where('equipments', { 'external-equipment-id': id });
    return db.add('equipment-requirements', {
      'job-production-plan': plan,
      'resource-classification': machine?.one('equipment-classification'),
      resource: machine,
    });
  });
  const onClose = vi.fn();
  show(<TripDialog brokerId="1" day={DAY} onClose={onClose} />);

  await pickOption(user, 'Stop 1', /Main Yard/);
  await pickOption(user, 'Stop 2', new RegExp(db.get('job-sites', 1).text('address')));
  await user.click(screen.getByRole('button', { name: 'Add Machine' }));
  await pickOption(user, 'Equipment', /PV-101/);
  await pickOption(user, 'Needed by plan', /31-7.*has Paver 1/);
  await pickOption(user, 'Equipment', /ML-101/);
  expect(screen.getByRole('combobox', { name: /^Needed by plan/ })).not.toHaveTextContent('31-7');
  await pickOption(user, 'Needed by plan', /31-7.*has Milling Machine 1/);
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(mill?.one('inbound-movement-requirement')).toBeDefined();
  expect(paver?.one('inbound-movement-requirement')).toBeUndefined();
});

test('the customer that pays for a move also pays for the way back', async () => {
  const { demo, show, store, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const need = db.all('equipment-requirements').find((row) => row.one('resource'));
  assert(need);
  const move = addMove(need, `${DAY}T10:00:00Z`).set({ 'customer-explicit': 2 });
  demo.namesOnlyIncluded = true;
  const tripToReverse = await store.find('equipment-movement-trip', addTrip([move]).id, {
    include: DISPATCH_INCLUDES,
  });
  const onClose = vi.fn();
  show(<TripDialog brokerId="1" {...{ tripToReverse, onClose }} day={DAY} />);

  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(db.all('equipment-movement-requirements').at(-1)?.one('customer-explicit')?.id).toBe('2');
});

test('an edit reorders the stops, stores a changed note, and a refused save goes on where it stopped', async () => {
  const { app, store, demo, db, row, trip } = await startWithTrip();
  row.set({ 'job-production-plan': addPlan(db.get('job-sites', 1), { 'start-on': DAY }) });
  const form = new EquipmentMovementTripForm(app, {
    brokerId: '1',
    timeZoneId: CHICAGO,
    day: DAY,
    trip,
  });
  const [yard, first, second] = form.stops;
  const [move, other] = form.moves;
  if (!yard || !first || !second || !move || !other) throw new Error('The trip is not as it was made');

  form.moveStop(yard, 1);
  expect(move.validations.isValid).toBe(false);
  form.moveStop(yard, -1);

  move.note = 'Chains in the cab';
  move.setDrop(second);
  demo.faults.add({ method: 'PATCH', path: '/v1/equipment-movement-requirements', status: 422, times: 1 });
  await expect(spawn(store, () => form.save())).rejects.toThrow();
  form.removeMove(other);
  form.removeStop(first);
  await spawn(store, () => form.save());

  expect(planOf(row)).toBe(
    `Main Yard: +${move.equipmentIds[0]} > ${second.location?.name}: -${move.equipmentIds[0]}`,
  );
  expect(db.where('equipment-movement-requirements', { note: 'Chains in the cab' })).toHaveLength(1);
  // The user has just changed the trip, so no notice asks for that.
  expect(flashTexts(app)).toEqual([]);
});

test('a machine that is taken off a trip takes its own stop along, so that the driver does not go there for nothing', async () => {
  const { show, user, row, trip } = await startWithTrip();
  const [yard = '', job] = planOf(row).split(' > ');
  const afterSave = vi.fn();
  show(<TripDialog brokerId="1" day={DAY} {...{ trip, afterSave }} onClose={vi.fn()} />);

  const machine = within(await screen.findByRole('group', { name: 'Machine 2' }));
  await user.click(machine.getByRole('button', { name: 'Take off the Trip' }));
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());
  expect(planOf(row)).toBe(`${yard.split(' ').slice(0, -1).join(' ')} > ${job}`);
});

test('a stop is left out once its only machine is dropped at another stop', async () => {
  const { app, store, row, trip } = await startWithTrip();
  const [, job] = planOf(row).split(' > ');
  const form = new EquipmentMovementTripForm(app, { brokerId: '1', timeZoneId: CHICAGO, day: DAY, trip });

  form.moves[1]?.setDrop(form.stops[1] ?? null);
  await spawn(store, () => form.save());
  expect(planOf(row).split(' > ')).toEqual([expect.anything(), expect.stringMatching(`^${job} -`)]);
});

test('after a change of the first pickup, the user reads that the lowboy is ordered for the former time', async () => {
  const { app, store, db, row, trip } = await startWithTrip();
  row.set({ 'job-production-plan': addPlan(db.get('job-sites', 1), { 'start-on': DAY }) });
  await trip.reload({ include: DISPATCH_INCLUDES });
  const form = new EquipmentMovementTripForm(app, { brokerId: '1', timeZoneId: CHICAGO, day: DAY, trip });

  for (const move of form.moves) move.destinationAtMax = new Date(`${DAY}T20:00:00Z`);
  await spawn(store, () => form.save());
  expect(flashTexts(app)).toEqual([]);

  for (const move of form.moves) move.originAtMin = new Date(`${DAY}T15:00:00Z`);
  await spawn(store, () => form.save());
  expect(flashTexts(app)).toEqual([expect.stringMatching(/^A lowboy is still ordered for the former time/)]);
});

test('a trip whose stops were left in their order keeps the order that a colleague has given them', async () => {
  const { app, store, row, trip } = await startWithTrip();
  const form = new EquipmentMovementTripForm(app, { brokerId: '1', timeZoneId: CHICAGO, day: DAY, trip });
  const reversed = stopsOf(row).toReversed();
  for (const [index, stop] of reversed.entries()) stop.set({ 'sequence-index': index });
  await trip.reload({ include: DISPATCH_INCLUDES });

  await spawn(store, () => form.save());
  expect(stopsOf(row)).toEqual(reversed);
});

test('stops that are put back in their order after a refused save stay in it', async () => {
  const { app, store, demo, row, trip } = await startWithTrip();
  const form = new EquipmentMovementTripForm(app, { brokerId: '1', timeZoneId: CHICAGO, day: DAY, trip });
  const [, first] = form.stops;
  const [move] = form.moves;
  if (!first || !move) throw new Error('The trip is not as it was made');
  const before = planOf(row);

  form.moveStop(first, 1);
  move.note = 'Chains in the cab';
  demo.faults.add({ method: 'PATCH', path: '/v1/equipment-movement-requirements', status: 422, times: 1 });
  await expect(spawn(store, () => form.save())).rejects.toThrow();
  expect(planOf(row)).not.toBe(before);

  form.moveStop(first, -1);
  await spawn(store, () => form.save());
  expect(planOf(row)).toBe(before);
});

test('a machine that is added to a trip leaves with the others, so that the driver is not ordered too early', async () => {
  const { app, row, trip } = await startWithTrip();
  const leavesAt = new Date(`${DAY}T20:00:00Z`);
  for (const move of row.many('stops.stop-requirements.requirement')) move.set({ 'origin-at-min': leavesAt });
  await trip.reload({ include: DISPATCH_INCLUDES });
  const form = new EquipmentMovementTripForm(app, { brokerId: '1', timeZoneId: CHICAGO, day: DAY, trip });

  form.addMove();
  expect(form.moves.map(({ originAtMin }) => originAtMin)).toEqual([leavesAt, leavesAt, leavesAt]);
});

test('a machine that is added to a trip under way is not to be picked up where the driver has been', async () => {
  const { demo, show, store, user } = await startPiece({ as: 'planner' });
  const { db } = demo;
  const need = db.all('equipment-requirements').find((row) => row.one('resource'));
  assert(need);
  const row = addTrip([addMove(need, `${DAY}T10:00:00Z`)]);
  db.add('equipment-movement-stop-completions', {
    stop: stopsOf(row)[0],
    'completed-at': db.calendar.now,
  });
  const trip = await store.find('equipment-movement-trip', row.id, { include: DISPATCH_INCLUDES });
  show(<TripDialog brokerId="1" day={DAY} trip={trip} onClose={vi.fn()} />);

  await user.click(await screen.findByRole('button', { name: 'Add Machine' }));
  const added = within(screen.getByRole('group', { name: 'Machine 2' }));
  await user.click(added.getByRole('combobox', { name: /^Pick up at stop/ }));
  expect(screen.getByRole('option', { selected: false, name: /Main Yard.*Completed already/ })).toBeVisible();
});

test('a new machine that could not be put on its stops is put there by another try', async () => {
  const { app, store, demo, db, row, trip } = await startWithTrip();
  const machine = db.add('equipments', { nickname: 'Spare Roller', organization: 'Broker|1' });
  const form = new EquipmentMovementTripForm(app, {
    brokerId: '1',
    timeZoneId: CHICAGO,
    day: DAY,
    trip,
  });
  form.addMove();
  const [move] = form.moves.slice(-1);
  if (!move) throw new Error('No machine was added');
  move.equipmentIds = [machine.id];
  move.setPickup(form.stops[0] ?? null);
  move.setDrop(form.stops[1] ?? null);

  demo.faults.add({
    method: 'POST',
    path: '/v1/equipment-movement-stop-requirements',
    status: 422,
    times: 1,
  });
  await expect(spawn(store, () => form.save())).rejects.toThrow();
  await spawn(store, () => form.save());

  const rides = row
    .many('stops.stop-requirements')
    .filter((tie) => tie.one('requirement.equipment') === machine);
  expect(rides.map((tie) => tie.text('kind'))).toEqual(['origin', 'destination']);
});

test('a new trip gets all its stops and machines although its form is left during the save', async () => {
  const { app, demo, db, row, trip } = await startWithTrip();
  const form = new EquipmentMovementTripForm(app, {
    brokerId: '1',
    timeZoneId: CHICAGO,
    day: DAY,
    tripToReverse: trip,
  });
  const release = demo.faults.hold({ method: 'POST', path: '/v1/equipment-movement-trips' });
  const page = new FormController(app, { model: form, shouldValidateModel: false });
  page.submit();
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('POST'));
  page.destroy();
  form.destroy();
  release();

  const tieCount = (of: Row | undefined) => of?.many('stops.stop-requirements').length;
  await waitFor(() => {
    const made = db.all('equipment-movement-trips').at(-1);
    expect([made === row, tieCount(made)]).toEqual([false, tieCount(row)]);
  });
});

test('a move whose own place is not that of its stop must be put right first', async () => {
  const { app, trip, store } = await startWithTrip();
  const [movement] = trip.stops.flatMap((stop) => stop.stopRequirements.map((tie) => tie.requirement));
  if (movement)
    movement.origin = store.create('equipment-movement-requirement-location', { name: 'Elsewhere' });

  const form = new EquipmentMovementTripForm(app, {
    brokerId: '1',
    timeZoneId: CHICAGO,
    day: DAY,
    trip,
  });
  const move = form.moves.find((each) => each.origin?.name === 'Elsewhere');
  expect(move?.validations.attr('pickup').messages).toEqual(['The machine is to be picked up at Elsewhere.']);

  move?.setPickup(move.pickup);
  expect(move?.validations.isValid).toBe(true);
});

test("a trip's cost is split among three customers, with no share below nothing", async () => {
  const { show, user, db, row } = await startWithTrip();
  db.add('equipment-movement-trip-customer-cost-allocations', {
    trip: row,
    allocation: { details: [1, 2].map((id) => ({ customer_id: String(id), percentage: '0.5' })) },
  });
  show(<TripCostAllocation tripId={row.id} />);
  const share = (id: number) =>
    screen.findByRole('textbox', { name: db.get('customers', id).text('company-name') });
  const enter = async (id: number, percent: string) => {
    await user.clear(await share(id));
    await user.type(await share(id), percent);
  };
  const stored = () => row.one('customer-cost-allocation')?.get('allocation');
  const before = stored();

  await enter(1, '150');
  await user.click(screen.getByRole('button', { name: 'Save' }));
  expect((await screen.findAllByText(/from 0 to 100|between 0% and 100%/)).length).toBeGreaterThan(0);
  expect(stored()).toEqual(before);

  // Only whole percents count.
  await enter(1, '7.25');
  expect(screen.getByText('Total 100%')).toBeVisible();
  await user.tab();
  expect(await share(1)).toHaveValue('7');

  await enter(1, '50');
  await pickOption(user, 'Add a customer', db.get('customers', 3).text('company-name'));
  await enter(2, '30');
  await enter(3, '20');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() =>
    expect(stored()).toEqual({
      details: [
        { customer_id: '1', percentage: '0.5' },
        { customer_id: '2', percentage: '0.3' },
        { customer_id: '3', percentage: '0.2' },
      ],
    }),
  );
  expect(row.one('customer-cost-allocation')?.flag('is-explicit')).toBe(true);
});

test('a new split that is saved twice stays one', async () => {
  const { app, store, row } = await startWithTrip();
  const form = new TripCustomerCostAllocationForm(app, { tripId: row.id, allocation: null });
  form.addToDetails('1');
  const split = await spawn(store, () => form.save());
  expect(row.one('customer-cost-allocation')?.flag('is-explicit')).toBe(true);

  form.addToDetails('2');
  form.updateDetailPercentage('2', '40');
  expect(await spawn(store, () => form.save())).toBe(split);
  expect(row.one('customer-cost-allocation')?.get('allocation')).toEqual({
    details: [
      { customer_id: '1', percentage: '0.6' },
      { customer_id: '2', percentage: '0.4' },
    ],
  });
});

test('of two colleagues who split a trip for the first time, the second is told of the other, and then has their way', async () => {
  const { show, user, db, row } = await startWithTrip();
  row.one('customer-cost-allocation')?.remove();
  show(<TripCostAllocation tripId={row.id} />);
  await pickOption(user, 'Add a customer', db.get('customers', 3).text('company-name'));
  const theirs = db.add('equipment-movement-trip-customer-cost-allocations', {
    trip: row,
    allocation: { details: [{ customer_id: '1', percentage: '1' }] },
  });

  await user.click(screen.getByRole('button', { name: 'Save' }));
  expect(await screen.findByText(/Somebody else has changed this meanwhile/)).toBeVisible();
  expect(theirs.get('allocation')).toEqual({ details: [{ customer_id: '1', percentage: '1' }] });

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() =>
    expect(theirs.get('allocation')).toEqual({ details: [{ customer_id: '3', percentage: '1' }] }),
  );
  expect(row.one('customer-cost-allocation')).toBe(theirs);
});

test('a stop that the driver completes is completed on the page of the trip, too', async () => {
  const { app, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const need = db.all('equipment-requirements').find((row) => row.one('resource'));
  assert(need);
  const trip = addTrip([addMove(need, `${DAY}T10:00:00Z`)]);
  await visit(`/browse/branches/1/equipment-movement-requirements/trips/${trip.id}`);
  expect(await screen.findAllByRole('button', { name: 'Complete Stop' })).toHaveLength(2);
  // The trip may be weeks ahead, so its weekday alone would not say when it is.
  screen.getByText(/Wed, May 14, 2031, 5:00 AM/);

  db.add('equipment-movement-stop-completions', { stop: stopsOf(trip)[0], 'completed-at': db.calendar.now });
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(screen.getAllByRole('button', { name: 'Complete Stop' })).toHaveLength(1));
});

test("the page of a trip has its driver's number, because the office calls the driver when a plan is moved", async () => {
  const { demo, visit } = await startApp({ as: 'planner' });
  const trip = demo.db.all('equipment-movement-trips').find((row) => row.many(DRIVER).length > 0);
  const [driver] = trip?.many(DRIVER) ?? [];

  await visit(`/browse/branches/1/equipment-movement-requirements/trips/${trip?.id}`);
  const number = await screen.findByRole('link', { name: /^\(\d{3}\)/ });
  expect(number).toHaveAttribute('href', `tel:${driver?.text('mobile-number')}`);
});

test('a cancelled trip leads back to the board, but not whoever has gone elsewhere by then', async () => {
  const board = '/browse/branches/1/equipment-movement-requirements';
  const { user, demo, router, visit } = await startApp({ as: 'planner', at: `${board}/locations` });
  const cancelTrip = async () => {
    await visit(`${board}/trips/${demo.db.add('equipment-movement-trips', { broker: 1 }).id}`);
    await user.click(await screen.findByRole('button', { name: /^More actions/ }));
    await user.click(await screen.findByRole('menuitem', { name: 'Cancel Trip' }));
    await user.click(await screen.findByRole('button', { name: 'Cancel Trip' }));
  };

  const release = demo.faults.hold({ method: 'DELETE', path: '/v1/equipment-movement-trips', times: 1 });
  await cancelTrip();
  await visit(`${board}/locations`);
  release();
  await screen.findByText('Trip has been cancelled.');
  await act(() => router.settled());
  expect(router.current?.path).toBe(`${board}/locations`);

  await cancelTrip();
  await waitFor(() => expect(router.current?.path).toBe(board));
});
