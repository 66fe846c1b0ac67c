import { useViewState } from '@core/views/use-view-state';
import { addMove, placeOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { screen } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { assert, expect, test } from 'vitest';
import { parseCoordinates } from './coordinates-text';
import { equipmentOf } from './equipment-of-plan';
import { StagingLocations } from './staging-locations';
import { StagingState } from './staging-state';

/** Makes a plan that stages at 41,-87, with one machine at each of these places. A machine without a place follows the plan. */
async function startStaging(places: readonly string[]) {
  const { show, demo, store } = await startPiece();
  const row = addPlan(demo.db.get('job-sites', 1), {
    'explicit-crew-requirement-inbound-latitude': '41',
    'explicit-crew-requirement-inbound-longitude': '-87',
  });

  for (const { latitude, longitude } of places.map(parseCoordinates)) {
    demo.db.add('equipment-requirements', {
      'job-production-plan': row,
      'resource-classification': demo.db.all('equipment-classifications')[0],
      'explicit-inbound-latitude': latitude,
      'explicit-inbound-longitude': longitude,
    });
  }

  const plan = await store.find('job-production-plan', row.id, { include: 'job-site' });
  const states: StagingState[] = [];
  const Host = () => {
    states.push(useViewState(StagingState, { plan }));
    return null;
  };
  show(<Host />);

  const state = states.at(-1);
  if (!state) throw new Error('Nothing was rendered');
  await state.loading.wait();

  const listed = () =>
    state.locations
      .slice(1)
      .map((each) => `${each.markerAlphabet} ${each.coordinates} ×${each.equipmentRequirements.length}`);
  const select = (title: string) =>
    state.locations.filter((each) => each.title === title).forEach(state.onSelectLocation);

  return { state, demo, plan, show, listed, select };
}

test('a place moves with what was put there, and the job site never does', async () => {
  const { state, listed, select } = await startStaging(['', '41,-87', '42,-88', '42,-88']);
  expect(listed()).toEqual(['S 41,-87 ×2', 'E 42,-88 ×2']);

  select('Job Site');
  state.onMarkerChange({ lat: 41.5, lng: -87.5 });
  await state.updateLocationTask.last;
  expect(listed()).toEqual(['S 41.5,-87.5 ×2', 'E 42,-88 ×2']);

  select('Equipment Group #1');
  state.onMarkerChange({ lat: 43, lng: -89 });
  await state.updateLocationTask.last;
  expect(listed()).toEqual(['S 41.5,-87.5 ×2', 'E 43,-89 ×2']);
  expect(state.selectedLocation?.kind).toBe('staging');

  for (const group of state.locations.slice(2)) await state.updateLocationTask.perform(group, '');
  expect(listed()).toEqual(['S 41.5,-87.5 ×4']);
});

test('a waiting piece takes the next click as a new, last group', async () => {
  const { state, plan, listed } = await startStaging(['', '42,-88']);

  state.onNewLocation(equipmentOf(plan)[0] ?? null);
  state.onMarkerChange({ lat: 44, lng: -90 });
  await state.addNewLocationForRequirementTask.last;

  expect(listed()).toEqual(['S 41,-87 ×0', 'E 42,-88 ×1', 'F 44,-90 ×1']);
  expect(state.isAddingNewLocationFor).toBeNull();
});

test('a machine whose place has moved says that its lowboy still goes elsewhere', async () => {
  const { state, demo, plan, show } = await startStaging(['']);
  const { db } = demo;
  const [need] = db.where('equipment-requirements', {
    'job-production-plan': db.get('job-production-plans', plan.id),
  });
  assert(need);
  addMove(need.set({ resource: 1 }), db.calendar.at(1, '05:00')).set({
    destination: placeOf(db, 'Staging', '41', '-87'),
    'destination-at-max': db.calendar.at(1, '06:00'),
  });
  show(<StagingLocations plan={plan} />);
  await screen.findAllByText('Staging Location');
  expect(screen.queryByText(/lowboy goes elsewhere/)).toBeNull();

  state.onMarkerChange({ lat: 41.6, lng: -87.6 });
  await screen.findByText(/lowboy goes elsewhere/);
});

test('a refused move leaves the place where it was', async () => {
  const { state, demo, listed } = await startStaging(['']);
  demo.faults.add({ method: 'PATCH', status: 422 });

  for (const staging of state.locations.slice(1))
    await expect(state.updateLocationTask.perform(staging, '45,-91')).rejects.toBeInstanceOf(Error);

  expect(listed()).toEqual(['S 41,-87 ×1']);
});

test.each([
  ['41.9, -87.6', '41.9', '-87.6'],
  ['41.9', '41.9', null],
  ['', null, null],
])('"%s" is read as %s and %s', (text, latitude, longitude) => {
  expect(parseCoordinates(text)).toEqual({ latitude, longitude });
});
