import { spawn } from '@core/tasks/spawn';
import { saveValues } from '@data/persistence/save-values';
import { addMove, addTrip, placeOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { MovementLocations } from '@features/plans/machine-moves/movement-locations';
import { addHours } from '@lib/dates/instant';
import { EquipmentLatestScheduledMovementFetcher } from '@records/equipment-movements/equipment-latest-scheduled-movement-fetcher';
import { EquipmentLocation } from '@records/equipment/equipment-location';
import { EquipmentMetadata } from '@records/equipment/equipment-metadata';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { assert, expect, test, vi } from 'vitest';
import {
  EquipmentMovementRequirementForm,
  inboundValues,
  outboundValues,
  type PlanNeed,
} from './equipment-movement-requirement-form';
import { InboundMovementsDialog } from './inbound-movements-dialog';
import { MovementDialog } from './movement-dialog';
import { RequirementMovements } from './requirement-movements';

const MOVES = 'equipment-movement-requirements';

async function startWithNeeds(machineIds: readonly (number | null)[]) {
  const started = await startPiece();
  const { db } = started.demo;
  const site = db.get('job-sites', 1);
  const plan = addPlan(site, { 'start-on': '2031-05-12', status: 'approved' });

  for (const resource of machineIds)
    db.add('equipment-requirements', {
      'job-production-plan': plan,
      'resource-classification': 3,
      resource: resource && db.get('equipments', resource),
    });

  const needs = await started.store.query('equipment-requirement', {
    filter: { 'job-production-plan': plan.id },
    include: 'resource,job-production-plan',
  });
  return {
    ...started,
    db,
    site,
    needs,
    moves: () => plan.many('equipment-requirements.inbound-movement-requirement'),
  };
}

test('a machine is brought from where it was last seen to the job site, and an edit keeps the note', async () => {
  const { show, user, demo, db, site, needs, moves } = await startWithNeeds([1]);
  show(needs.map((need) => <RequirementMovements key={need.id} requirement={need} branchId="1" />));

  await user.click(await screen.findByRole('button', { name: 'Add Inbound Move' }));
  await user.click(await screen.findByRole('button', { name: /via Last Known Location Estimate/ }));
  await user.type(screen.getByRole('textbox', { name: 'Note' }), 'Back gate');

  // The form is saved while the chosen place is still loading.
  const release = demo.faults.hold({ path: '/v1/equipment-movement-requirement-locations' });
  await pickOption(user, 'Drop at', new RegExp(`^${site.text('name')}.*${site.text('address')}`));
  await user.click(screen.getByRole('button', { name: 'Create' }));
  release();

  await user.click(await screen.findByRole('button', { name: 'Edit the inbound move' }));
  expect(await screen.findByRole('textbox', { name: 'Note' })).toHaveValue('Back gate');

  const [move] = moves();
  expect([move?.one('origin')?.text('longitude'), move?.one('destination')?.text('name')]).toEqual([
    db.where('equipment-location-estimates', { equipment: 1 })[0]?.text('last-known-longitude'),
    site.text('name'),
  ]);
});

test('editing a move leaves the plan that it takes the machine from, although that arrives only later', async () => {
  const { show, user, store, db, site, needs } = await startWithNeeds([1]);
  const [need] = needs;
  const former = db.add('equipment-requirements', {
    'job-production-plan': addPlan(site, { 'start-on': '2031-05-11' }),
    'resource-classification': 3,
    resource: 1,
  });
  const [place] = db.where('equipment-movement-requirement-locations', { broker: 1 });
  const move = db.add(MOVES, {
    broker: 1,
    equipment: 1,
    origin: place,
    destination: place,
    'origin-at-min': '2031-05-12T10:00:00.000Z',
    'destination-at-max': '2031-05-12T15:00:00.000Z',
    'inbound-requirement': db.get('equipment-requirements', need?.id ?? ''),
    'outbound-requirement': former,
  });

  show(needs.map((each) => <RequirementMovements key={each.id} requirement={each} branchId="1" />));
  await user.click(await screen.findByRole('button', { name: 'Edit the inbound move' }));
  await waitFor(() => expect(store.peek('equipment-requirement', former.id)).toBeDefined());
  await user.type(screen.getByRole('textbox', { name: 'Note' }), 'Back gate');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(move.text('note')).toBe('Back gate'));
  expect(move.one('outbound-requirement')).toBe(former);
});

test('whoever corrects the hour of a move reads that its lowboy is ordered already', async () => {
  const { app, show, user, db, site, needs } = await startWithNeeds([1]);
  const move = addMove(db.get('equipment-requirements', needs[0]?.id ?? ''), '2031-05-12T07:00:00.000Z');
  addTrip([move]).set({ 'job-production-plan': addPlan(site, { 'start-on': '2031-05-12' }) });
  show(needs.map((need) => <RequirementMovements key={need.id} requirement={need} branchId="1" />));

  for (const [name, text] of [
    ['Note', 'Back gate'],
    ['Earliest pickup: time', '5a'],
  ] as const) {
    expect(flashTexts(app)).toEqual([]);
    await user.click(await screen.findByRole('button', { name: 'Edit the inbound move' }));
    await user.type(await screen.findByRole('textbox', { name }), `{Control>}a{/Control}${text}{Tab}`);
    await user.click(screen.getByRole('button', { name: 'Update' }));
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  }
  expect(flashTexts(app)).toEqual([expect.stringMatching(/^A lowboy is still ordered.*Mon, May 12$/s)]);
});

test("a plan's assigned machines are moved in together, each in the five hours before its start", async () => {
  const { show, user, site, needs, moves } = await startWithNeeds([1, null, 2]);
  const afterSave = vi.fn();
  show(<InboundMovementsDialog branchId="1" requirements={needs} afterSave={afterSave} onClose={vi.fn()} />);

  expect(await screen.findByRole('combobox', { name: 'Drop at' })).toHaveTextContent(site.text('name'));
  await pickOption(user, 'Pick up at', 'Main Yard');
  await pickOption(user, 'Drop at', 'Near the pickup');
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await user.click(await screen.findByRole('button', { name: 'Create Moves' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());

  const hoursOf = (start: string, end: string) => (Date.parse(end) - Date.parse(start)) / 3_600_000;
  expect(
    moves().map((move) => [
      move.one('destination')?.text('name'),
      hoursOf(move.text('origin-at-min'), move.text('destination-at-max')),
    ]),
  ).toEqual([
    ['Main Yard - drop', 5],
    ['Main Yard - drop', 5],
  ]);
});

test('machines that are moved in together go where the plan wants each of them, not to the address of its site', async () => {
  const { show, user, store, db, site, needs, moves } = await startWithNeeds([1, 2]);
  await store.query('equipment-movement-requirement-location', {
    filter: { broker: '1' },
    include: 'broker',
  });
  const staging = { latitude: '41.75', longitude: '-88.4' };
  const ownSpot = { latitude: '41.76', longitude: '-88.5' };
  const [first, second] = needs.map(({ id }) => db.get('equipment-requirements', id));
  first?.one('job-production-plan')?.set({
    'explicit-crew-requirement-inbound-latitude': staging.latitude,
    'explicit-crew-requirement-inbound-longitude': staging.longitude,
  });
  second?.set({
    'explicit-inbound-latitude': ownSpot.latitude,
    'explicit-inbound-longitude': ownSpot.longitude,
  });

  show(<InboundMovementsDialog branchId="1" requirements={needs} onClose={vi.fn()} />);
  expect(await screen.findByRole('combobox', { name: 'Drop at' })).toHaveTextContent(site.text('name'));
  await screen.findByText(/Each machine goes to its own place/);
  await pickOption(user, 'Pick up at', 'Main Yard');
  await user.click(await screen.findByRole('button', { name: 'Create Moves' }));
  await screen.findByText('Created 2 moves');

  expect(
    moves().map((move) => {
      const place = move.one('destination');
      return { latitude: place?.text('latitude'), longitude: place?.text('longitude') };
    }),
  ).toEqual([staging, ownSpot]);
});

test('whoever moves in a single machine is told where it is', async () => {
  const { show, user, needs } = await startWithNeeds([1]);
  show(<InboundMovementsDialog branchId="1" requirements={needs} onClose={vi.fn()} />);

  await user.click(await screen.findByRole('button', { name: /via Last Known Location Estimate/ }));
  await user.click(screen.getByRole('button', { name: 'Create Moves' }));
  await screen.findByText('Created 1 move');
});

test.each(['together', 'alone', 'after a correction'])(
  'a machine that is fetched on the day before, at "5", is fetched in the afternoon (%s)',
  async (way) => {
    const { show, user, db, needs, moves } = await startWithNeeds([1]);
    const isCorrected = way === 'after a correction';
    if (isCorrected)
      addMove(db.get('equipment-requirements', needs[0]?.id ?? ''), '2031-05-12T07:00:00.000Z');
    show(
      way === 'together' ? (
        <InboundMovementsDialog branchId="1" requirements={needs} onClose={vi.fn()} />
      ) : (
        needs.map((each) => <RequirementMovements key={each.id} requirement={each} branchId="1" />)
      ),
    );
    if (way !== 'together')
      await user.click(await screen.findByRole('button', { name: /^(Add Inbound|Edit the inbound) Move/i }));
    if (!isCorrected)
      await user.click(await screen.findByRole('button', { name: /via Last Known Location Estimate/ }));

    for (const [part, text] of [
      ['date', '5/11/2031'],
      ['time', '5'],
    ]) {
      const field = await screen.findByRole('textbox', { name: `Earliest pickup: ${part}` });
      await user.clear(field);
      await user.type(field, `${text}{Tab}`);
    }
    await user.click(screen.getByRole('button', { name: /^(Create|Update)/ }));

    await waitFor(() => expect(moves()[0]?.text('origin-at-min')).toContain('2031-05-11T22:00'));
  },
);

test.each([
  ['leaves on the day after', 'Earliest pickup', '5'],
  ['is due on the day after', 'Latest drop', '7'],
])('a machine that %s its work (%s: "%s") does so in the morning', async (_, label, time) => {
  const { show, user, needs } = await startWithNeeds([1]);
  show(needs.map((each) => <RequirementMovements key={each.id} requirement={each} branchId="1" />));
  await user.click(await screen.findByRole('button', { name: 'Add Outbound Move' }));

  for (const [part, text] of [
    ['date', '5/13/2031'],
    ['time', time],
  ]) {
    const field = await screen.findByRole('textbox', { name: `${label}: ${part}` });
    await user.clear(field);
    await user.type(field, `${text}{Tab}`);
  }
  const halves = within(screen.getByRole('radiogroup', { name: `${label}: time: AM or PM` }));
  expect(halves.getByRole('radio', { name: 'AM' })).toBeChecked();
});

test('a single machine, too, is brought to the place that its plan has for it', async () => {
  const { show, user, db, needs, moves } = await startWithNeeds([1]);
  const need = db.get('equipment-requirements', needs[0]?.id ?? '');
  need.set({ 'explicit-inbound-latitude': '41.76', 'explicit-inbound-longitude': '-88.5' });
  show(needs.map((each) => <RequirementMovements key={each.id} requirement={each} branchId="1" />));

  await user.click(await screen.findByRole('button', { name: 'Add Inbound Move' }));
  await user.click(await screen.findByRole('button', { name: /via Last Known Location Estimate/ }));
  await waitFor(() =>
    expect(screen.getByRole('combobox', { name: 'Pick up at' })).not.toHaveTextContent('Choose a place'),
  );
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() => expect(moves()[0]?.one('destination')?.text('longitude')).toBe('-88.5'));
});

test("the proposed drop follows the spot that the user sets for the plan's machine, until the user chooses another", async () => {
  const { app, show, user, needs } = await startWithNeeds([1]);
  const [need] = needs;
  assert(need);
  show(<RequirementMovements requirement={need} branchId="1" />);
  await user.click(await screen.findByRole('button', { name: 'Add Inbound Move' }));
  const drop = await screen.findByRole('combobox', { name: 'Drop at' });
  await waitFor(() => expect(drop).not.toHaveTextContent('Choose a place'));

  await spawn(app, () =>
    saveValues(need, { explicitInboundLatitude: '41.76', explicitInboundLongitude: '-88.5' }),
  );
  await user.click(await screen.findByRole('button', { name: /via Last Known Location Estimate/ }));
  await waitFor(() =>
    expect(screen.getByRole('combobox', { name: 'Pick up at' })).not.toHaveTextContent('Choose a place'),
  );
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() => expect(need.inboundMovementRequirement?.destination?.longitude).toBe('-88.5'));
});

test('a machine that a colleague has planned to move meanwhile is not fetched twice', async () => {
  const { show, user, db, needs, moves } = await startWithNeeds([1, 2]);
  show(<InboundMovementsDialog branchId="1" requirements={needs} onClose={vi.fn()} />);
  await pickOption(user, 'Pick up at', 'Main Yard');
  db.add(MOVES, { broker: 1, equipment: 1, 'inbound-requirement': needs[0]?.id });

  await user.click(await screen.findByRole('button', { name: 'Create Moves' }));
  await screen.findByText('1 of 2 machines left out: now planned to be moved.');
  await screen.findByText('Created 1 move');
  expect(moves().map((move) => move.one('equipment')?.id)).toEqual(['1', '2']);
});

test('a machine that leaves one plan can go on to another that awaits a move already', async () => {
  const { show, user, db, store, site, needs } = await startWithNeeds([null]);
  const target = db.get('equipment-requirements', needs[0]?.id ?? '');
  target.set({ 'mobilization-method': 'lowboy' });
  target.one('job-production-plan')?.set({ 'job-name': 'Elm Court' });
  db.add(MOVES, { broker: 1, equipment: 2, 'inbound-requirement': target });
  const { id } = db.add('equipment-requirements', {
    'job-production-plan': addPlan(site, { 'start-on': '2031-05-11' }),
    'resource-classification': 3,
    resource: 1,
  });

  const leaving = await store.find('equipment-requirement', id, { include: 'resource,job-production-plan' });
  const [origin] = await store.query('equipment-movement-requirement-location', { filter: { broker: '1' } });
  const initial = { ...outboundValues(leaving), origin, destinationAtMax: new Date('2031-05-12T15:00:00Z') };
  show(<MovementDialog brokerId="1" initial={initial} onClose={vi.fn()} />);
  await pickOption(user, 'Drop at', /^Elm Court/);
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() => expect(db.where(MOVES, { 'outbound-requirement': id })).toHaveLength(1));
});

test('a second try creates only the refused movement and corrects the others, and a job site becomes one location', async () => {
  const { app, store, demo } = await startPiece();
  const [locations, site] = [new MovementLocations(app, '1'), await store.find('job-site', '2')];
  const place = await spawn(store, () => locations.ofJobSite(site));
  expect(await spawn(store, () => locations.ofJobSite(site))).toBe(place);

  const initial = { origin: place, destination: place, note: 'Three' };
  const form = new EquipmentMovementRequirementForm(app, {
    brokerId: '1',
    equipmentIds: ['1', '2', '3', '2'],
    initial,
  });
  const moved = (note: string) => demo.db.where(MOVES, { note }).map((move) => move.one('equipment')?.id);

  demo.faults.add({ method: 'POST', path: `/v1/${MOVES}`, status: 422, times: 1 });
  await expect(spawn(store, () => form.save())).rejects.toBeInstanceOf(Error);
  expect(moved('Three')).toEqual(['2', '3']);

  form.note = 'Back gate';
  await spawn(store, () => form.save());
  expect(moved('Back gate')).toEqual(['2', '3', '1']);
});

test('every machine gets its move although the form is left while the first is saved', async () => {
  const { app, store, demo, show, user } = await startPiece();
  const place = await spawn(store, () =>
    new MovementLocations(app, '1').near('Yard', { latitude: 41, longitude: -87 }),
  );
  const times = {
    originAtMin: new Date('2031-05-12T10:00:00Z'),
    destinationAtMax: new Date('2031-05-12T15:00:00Z'),
  };
  const dialog = show(
    <MovementDialog
      brokerId="1"
      equipmentIds={['1', '2']}
      initial={{ origin: place, destination: place, note: 'Both', ...times }}
      onClose={vi.fn()}
    />,
  );

  const release = demo.faults.hold({ method: 'POST', path: `/v1/${MOVES}` });
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(demo.requests.at(-1)?.method).toBe('POST'));
  dialog.unmount();
  release();

  await waitFor(() => expect(demo.db.where(MOVES, { note: 'Both' })).toHaveLength(2));
});

test('a move that gets another machine asks where that one is', async () => {
  const { show, user, db, needs, moves } = await startWithNeeds([1]);
  addMove(db.get('equipment-requirements', needs[0]?.id ?? ''), '2031-05-12T10:00:00Z');
  show(needs.map((need) => <RequirementMovements key={need.id} requirement={need} branchId="1" />));

  await user.click(await screen.findByRole('button', { name: 'Edit the inbound move' }));
  expect(await screen.findByRole('combobox', { name: 'Pick up at' })).toHaveTextContent('Main Yard');
  await pickOption(user, 'Equipment', /PV-102/);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await user.click(await screen.findByRole('button', { name: /via Last Known Location Estimate/ }));
  await waitFor(() =>
    expect(screen.getByRole('combobox', { name: 'Pick up at' })).not.toHaveTextContent('Choose a place'),
  );
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(moves()[0]?.one('equipment')?.id).toBe('2'));
  expect(moves()[0]?.one('origin')?.text('longitude')).toBe(
    db.where('equipment-location-estimates', { equipment: 2 })[0]?.text('last-known-longitude'),
  );
});

test('a move that takes another machine to a plan does not fetch it where the former one was', async () => {
  const { app, store, db, needs } = await startWithNeeds([1, 2]);
  const [left, next] = needs;
  const row = addMove(db.get('equipment-requirements', left?.id ?? ''), '2031-05-12T10:00:00Z');
  row.set({ 'outbound-requirement': left?.id, 'inbound-requirement': next?.id });
  const movement = await store.find('equipment-movement-requirement', row.id, {
    include: 'equipment,origin,destination,inbound-requirement,outbound-requirement',
  });

  const originWith = (machineId: string) =>
    new EquipmentMovementRequirementForm(app, { brokerId: '1', movement, machineId }).origin;
  expect(originWith('1')?.name).toBe('Main Yard');
  expect(originWith('2')).toBeNull();
});

test('a machine is fetched from where it is brought, although that place was changed later', async () => {
  const { app, db, store, needs } = await startWithNeeds([1]);
  const need = db.get('equipment-requirements', needs[0]?.id ?? '');
  const inbound = addMove(need, '2031-05-12T10:00:00Z');
  const back = db.add(MOVES, {
    broker: 1,
    equipment: 1,
    'outbound-requirement': need,
    origin: inbound.one('destination'),
    'destination-at-max': '2031-05-13T10:00:00Z',
  });
  const gate = placeOf(db, 'North Gate', '41.5', '-88.5');
  const form = new EquipmentMovementRequirementForm(app, {
    brokerId: '1',
    movement: await store.find('equipment-movement-requirement', inbound.id, {
      include: 'destination,inbound-requirement',
    }),
  });

  form.setDestination(await store.find('equipment-movement-requirement-location', gate.id));
  await spawn(store, () => form.save());
  expect(back.one('origin')).toBe(gate);
});

test('a new move is not offered to fetch the machine from a cancelled job to which it was never brought', async () => {
  const { show, user, db, needs } = await startWithNeeds([1]);
  const other = db.add('equipment-requirements', {
    'job-production-plan': addPlan(db.get('job-sites', 2), { 'start-on': '2031-05-09', status: 'cancelled' }),
    'resource-classification': 3,
    resource: 1,
  });
  addMove(other, '2031-05-09T10:00:00Z').set({ 'destination-at-max': '2031-05-09T12:00:00Z' });
  show(needs.map((need) => <RequirementMovements key={need.id} requirement={need} branchId="1" />));

  await user.click(await screen.findByRole('button', { name: 'Add Inbound Move' }));
  await screen.findByRole('button', { name: /via Last Known Location Estimate/ });
  expect(screen.queryByRole('button', { name: /via Last Scheduled Move/ })).toBeNull();
});

test("a move that was dropped at a plan's need, and then elsewhere, serves that plan no longer", async () => {
  const { app, needs } = await startWithNeeds([null]);
  const form = new EquipmentMovementRequirementForm(app, { brokerId: '1' });
  const [need] = needs;

  if (need) form.serveAtDestination(need);
  expect(form.inboundRequirement).toBe(need);

  form.setDestination(null);
  expect(form.inboundRequirement).toBeNull();
});

test("a proposed pickup leaves enough time before the plan that the user picks, unless the machine leaves another plan's work", async () => {
  const { app, needs } = await startWithNeeds([null]);
  const [need] = needs;
  const start = need?.startAtEffective;
  assert(need && start);

  const pickupAfter = (proposedAt: Date, typedAt?: Date, outboundRequirement?: PlanNeed) => {
    const form = new EquipmentMovementRequirementForm(app, {
      brokerId: '1',
      initial: { originAtMin: proposedAt, outboundRequirement },
    });
    if (typedAt) form.originAtMin = typedAt;
    form.serveAtDestination(need);
    return form.originAtMin;
  };
  const [late, dayBefore] = [addHours(start, -0.5), addHours(start, -24)];

  expect(pickupAfter(late)).toEqual(addHours(start, -5));
  expect(pickupAfter(dayBefore)).toEqual(dayBefore);
  expect(pickupAfter(late, addHours(start, -2))).toEqual(addHours(start, -2));
  expect(pickupAfter(late, undefined, need)).toEqual(late);
});

test('a plan that was picked by mistake does not leave the lowboy with its early pickup', async () => {
  const { app, db, needs } = await startWithNeeds([null, null]);
  const [need, other] = needs;
  const start = need?.startAtEffective;
  assert(start && other);
  db.get('equipment-requirements', other.id).set({ 'start-at': addHours(start, 8) });
  await other.reload();

  const noon = addHours(start, 2);
  const form = new EquipmentMovementRequirementForm(app, { brokerId: '1', initial: { originAtMin: noon } });
  form.serveAtDestination(need);
  expect(form.originAtMin).toEqual(addHours(start, -5));
  form.serveAtDestination(other);
  expect(form.originAtMin).toEqual(noon);
});

test('a lowboy comes by 7 AM for a plan without a start time', async () => {
  const { app, db, needs } = await startWithNeeds([1]);
  const [need] = needs;
  assert(need);
  db.get('job-production-plans', need.jobProductionPlanId ?? '').set({ 'start-time': null });
  await need.reload({ include: 'job-production-plan' });

  const form = new EquipmentMovementRequirementForm(app, { brokerId: '1' });
  form.serveAtDestination(need);
  const seven = new Date('2031-05-12T07:00-05:00');
  expect([form.destinationAtMax, inboundValues(need).destinationAtMax]).toEqual([seven, seven]);
});

test('lookups about many machines are batched', async () => {
  const { app, demo } = await startPiece();
  const asked = (path: string) =>
    demo.requests
      .map(({ address }) => new URL(address, 'http://demo'))
      .filter(({ pathname }) => pathname.endsWith(path))
      .map(({ searchParams }) => searchParams.get('filter[equipment]'));

  const ids = Array.from({ length: 25 }, (_, index) => String(index + 1));
  await app.use(EquipmentLocation).fetchEquipmentLastKnownLocationEstimateTask.perform(ids);
  expect(asked('equipment-location-estimates').map((list) => list?.split(',').length)).toEqual([10, 10, 5]);
  expect(app.use(EquipmentLocation).equipmentLastKnownLocationEstimates.get('1')?.isLocationKnown).toBe(true);

  const fetcher = app.use(EquipmentLatestScheduledMovementFetcher);
  fetcher.addEquipmentIdsToFetchLatestScheduledMovement(['1', '2']);
  fetcher.addEquipmentIdsToFetchLatestScheduledMovement(['2', '3']);
  await waitFor(() => expect(asked(MOVES)).toEqual(['1,2,3']));

  await app.use(EquipmentMetadata).load();
  expect(app.use(EquipmentMetadata).modelsByManufacturer).toHaveProperty('Tamwell');
});

test("the form of a plan's move names its machine and who pays, if the server names only what it includes", async () => {
  const { show, user, demo, db, needs } = await startWithNeeds([1]);
  addMove(db.get('equipment-requirements', needs[0]?.id ?? ''), '2031-05-12T10:00:00Z').set({
    'customer-explicit': 2,
  });
  demo.namesOnlyIncluded = true;
  show(needs.map((need) => <RequirementMovements key={need.id} requirement={need} branchId="1" />));

  await user.click(await screen.findByRole('button', { name: 'Edit the inbound move' }));
  expect(await screen.findByRole('combobox', { name: 'Equipment' })).toHaveTextContent('Paver 1');
  await waitFor(() =>
    expect(screen.getByRole('combobox', { name: 'Customer' })).toHaveTextContent(
      db.get('customers', 2).text('company-name'),
    ),
  );
});

test('if the plans that need a machine cannot be loaded, the user reads so, and can still choose a job site', async () => {
  const { show, user, demo, site } = await startWithNeeds([]);
  demo.faults.add({ path: '/v1/equipment-requirements', status: 500, detail: 'Too busy' });
  show(
    <MovementDialog
      brokerId="1"
      initial={{ equipmentId: '1', destinationAtMax: new Date('2031-05-12T15:00:00Z') }}
      onClose={vi.fn()}
    />,
  );

  await screen.findByText(/Could not load the choices: .*Too busy/);
  await pickOption(user, 'Drop at', new RegExp(`^${site.text('name')}.*${site.text('address')}`));
});

test('a plan that needs two machines says which of them it has already, and which has a move', async () => {
  const { show, user, db, needs } = await startWithNeeds([2, null]);
  addMove(db.get('equipment-requirements', needs[0]?.id ?? ''), '2031-05-12T10:00:00Z');
  show(
    <MovementDialog
      brokerId="1"
      initial={{ equipmentId: '1', destinationAtMax: new Date('2031-05-12T15:00:00Z') }}
      onClose={vi.fn()}
    />,
  );

  await user.click(await screen.findByRole('combobox', { name: 'Drop at' }));
  const [taken, open] = await screen.findAllByRole('option', { name: /05\/12/ });
  expect(taken).toHaveTextContent(/has Paver 2.*move planned/);
  expect(open).not.toHaveTextContent(/has|planned/);
});

test('a move for which a lowboy was dispatched since the page was loaded is not deleted', async () => {
  const { show, user, db, needs, moves, site } = await startWithNeeds([1]);
  const move = addMove(db.get('equipment-requirements', needs[0]?.id ?? ''), '2031-05-12T09:00:00Z');
  show(needs.map((each) => <RequirementMovements key={each.id} requirement={each} branchId="1" />));

  await user.click(await screen.findByRole('button', { name: /^Delete/ }));
  addTrip([move]).set({ 'job-production-plan': addPlan(site, { 'start-on': '2031-05-12' }) });
  await user.click(screen.getByRole('button', { name: 'Confirm Delete' }));

  await screen.findByRole('button', { name: /^Cannot Delete/ });
  expect(moves()).toEqual([move]);
});
