import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { addMove, addTrip, placeOf, yardOf } from '@demo/domains/equipment-moves/add-trip';
import { addPlan } from '@demo/domains/plans/add-plan';
import { changeJobSite } from '@features/plan-editing/locations/change-job-site';
import { FlashMessages } from '@platform/flash/flash-messages';
import { flashTexts } from '@testing/flash-texts';
import { startSession } from '@testing/start-session';
import { assert, expect, test } from 'vitest';
import { redirectMachineMoves } from './redirect-machine-moves';

test("a plan's machines are brought to its new job site, but for those on a trip or with a spot of their own", async () => {
  const { app, demo, store } = await startSession();
  const { db } = demo;
  demo.namesOnlyIncluded = true;
  const row = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(1) });
  const [paver] = db.where('equipment-classifications', { name: 'Paver' });
  const moveOf = (machine: Row) =>
    addMove(
      db.add('equipment-requirements', {
        'job-production-plan': row,
        'resource-classification': paver,
        resource: machine,
        'is-validating-overlapping': false,
      }),
      db.calendar.now,
    );
  const [waiting, onTrip, apart] = db.all('equipments').slice(0, 3).map(moveOf);
  assert(waiting && onTrip && apart);
  addTrip([onTrip]);
  const site = db.get('job-sites', 1);
  waiting.one('destination')?.set({
    latitude: site.get('address-latitude'),
    longitude: site.get('address-longitude'),
  });
  const lot = placeOf(db, 'Church Lot', '41.5', '-88.5');
  apart.set({ destination: lot });
  // Adds a movement that takes the machine on to another plan.
  const [first, next] = [waiting.one('inbound-requirement'), db.all('equipment-requirements')[0]];
  const onward = db.add('equipment-movement-requirements', {
    broker: 1,
    equipment: waiting.one('equipment'),
    'outbound-requirement': first,
    'inbound-requirement': next,
    origin: waiting.one('destination'),
    destination: yardOf(db),
  });
  const formerSite = onTrip.one('destination');
  const plan = await store.find('job-production-plan', row.id, { include: 'start-site' });

  await spawn(plan, () => changeJobSite(plan, '2'));

  expect(waiting.one('destination')?.text('name')).toBe(db.get('job-sites', 2).text('name'));
  expect(onward.one('origin')).toBe(waiting.one('destination'));
  expect(onward.one('destination')).toBe(yardOf(db));
  expect(onTrip.one('destination')).toBe(formerSite);
  expect(apart.one('destination')).toBe(lot);
  const notice = flashTexts(app).find((text) => text.startsWith('Still planned as for'));
  for (const move of [onTrip, apart]) expect(notice).toContain(move.one('equipment')?.text('nickname'));

  // If only the site's own pin is moved, a chosen spot is still right.
  app.use(FlashMessages).clearMessages();
  const newSite = await store.find('job-site', '2');
  await spawn(plan, () => redirectMachineMoves(plan, newSite, newSite));
  expect(flashTexts(app)).toEqual([]);
});

test('whoever changes the job site is told when its machine moves cannot be read', async () => {
  const { app, demo, store } = await startSession();
  const row = addPlan(demo.db.get('job-sites', 1), {});
  const plan = await store.find('job-production-plan', row.id, { include: 'start-site' });
  demo.faults.add({ method: 'GET', path: '/v1/equipment-requirements', status: 500 });

  await spawn(plan, () => changeJobSite(plan, '2'));
  expect(row.one('job-site')?.id).toBe('2');
  expect(flashTexts(app).join()).toContain('could not be read, and stay as planned');
});

test("nobody reads of machines that were moved without a trip when yesterday's job site is corrected", async () => {
  const { app, demo, store } = await startSession();
  const { db } = demo;
  const row = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(-1) });
  const need = db.add('equipment-requirements', {
    'job-production-plan': row,
    'resource-classification': db.where('equipment-classifications', { name: 'Paver' })[0],
    resource: 1,
    'is-validating-overlapping': false,
  });
  addMove(need, db.calendar.at(-1, '02:00')).set({ destination: placeOf(db, 'Church Lot', '41.5', '-88.5') });
  const plan = await store.find('job-production-plan', row.id, { include: 'start-site' });

  await spawn(plan, () => changeJobSite(plan, '2'));
  expect(flashTexts(app).join()).not.toContain('Still planned');
});
