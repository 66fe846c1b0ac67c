import { addPlan } from '@demo/domains/plans/add-plan';
import { instantAt } from '@lib/dates/time-of-day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { CraftClassOptions } from './craft-class-options';
import { isPartialUnavailability } from './unavailability-period';

test('a branch’s craft classes load once, again after a failure, and in full after the drivers’ only', async () => {
  const { app, demo } = await startServices();
  const options = app.use(CraftClassOptions);
  const loads = () => demo.requests.filter(({ address }) => address.includes('/craft-classes')).length;

  demo.faults.add({ path: '/v1/craft-classes', status: 422, times: 1 });
  await expect(options.getAllForOrganization('1', true)).rejects.toThrow();

  await options.getAllForOrganization('1', true);
  expect(options.forBranch('1', true).value?.map(({ label }) => label)).toEqual([
    'Teamster - Two or Three Axles',
    'Teamster - Four or More Axles',
  ]);
  expect(options.forBranch('1').value).toBeUndefined();

  await options.getAllForOrganization('1');
  await options.getAllForOrganization('1');
  expect(options.forBranch('1').value).toHaveLength(7);

  await options.getAllForOrganization('2');
  await options.getAllForOrganization('2', true);
  expect(loads()).toBe(4);
});

test.each([
  [7200, false],
  [7199, true],
  [-60, true],
  [null, false],
])('an unavailability of %s seconds is partial: %s', (seconds, isPartial) => {
  const endAt = seconds === null ? null : new Date(seconds * 1000);

  expect(isPartialUnavailability({ startAt: new Date(0), endAt, description: null })).toBe(isPartial);
});

test('a person who has a start on a plan without times reads it, although nobody knows the end yet', async () => {
  const { store, demo } = await startServices();
  const plan = addPlan(demo.db.get('job-sites', 1), { 'start-on': '2031-03-03', 'start-time': null });
  const { id } = demo.db.add('labor-requirements', {
    'job-production-plan': plan,
    'start-at': '2031-03-03T12:30:00.000Z',
  });

  const place = await store.find('crew-requirement.read-only.labor-requirement', id);
  expect(place.timingEffective).toBe('6:30 AM CST (03/03)');
});

test('an unavailability is made for a resource that is known only by its type and id', async () => {
  const { app, store, demo } = await startServices();
  const startAt = instantAt('2031-03-01', '23:30', readersZone(app.use(Clock)));

  const period = store.create('resource-unavailability', {
    resourceModelName: 'equipment',
    resourceId: '2',
    startAt,
    endAt: startAt,
  });
  await period.save();

  expect(period.startOn).toBe('2031-03-01');
  expect(demo.db.get('resource-unavailabilities', period.id).one('resource')?.handle).toBe('equipments/2');
  expect((await store.find('equipment', '2')).resourceUnavailabilities).toContain(period);
});

test('pickers load light copies of laborers and equipment', async () => {
  const { store, demo } = await startServices();
  demo.db.get('laborers', 1).set({ nickname: 'Big Walt', 'external-laborer-id': 'E7' });

  const laborer = await store.find('laborer-for-selection', '1', { include: 'labor-classification' });
  const pieces = await store.query('equipment-for-selection', {
    filter: { broker: 1 },
    include: 'equipment-classification,organization',
  });

  expect(laborer.searchableString).toBe('big walt e7 foreman');
  expect(pieces[0]?.label).toBe('Paver 1 | PV-101');
  expect(pieces.filter((piece) => piece.isBranchLevel).map(({ nickname }) => nickname)).toEqual([
    'Rented Roller',
    'Rented Skid Steer',
  ]);
  expect(store.peekAll('equipment')).toHaveLength(0);
});
