import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import type { Row } from '@demo/database/row';
import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addPlan } from '@demo/domains/plans/add-plan';
import { startSession } from '@testing/start-session';
import { assert, expect, test } from 'vitest';
import { cloneTimeSheetsFromSourcePlan, openCrewSheets, REQUIREMENT_INCLUDES } from './crew-sheets';

test('a template that has no hours leaves the proposed hours as they are', async () => {
  const { app, store, demo } = await startSession();
  const { db } = demo;
  const [site, laborer] = [db.get('job-sites', 1), db.get('laborers', 1)];
  const classification = laborer.one('labor-classification');
  const row = addToCrew(addPlan(site, { status: 'approved' }), laborer);
  row.set({ 'resource-classification': classification });
  const template = addPlan(site, { 'is-template': true, 'start-on': null });
  db.add('labor-requirements', {
    'job-production-plan': template,
    'resource-classification': classification,
    resource: laborer,
  });

  const requirement = await store.find('crew-requirement', row.id, { include: REQUIREMENT_INCLUDES });
  const plan = await store.find('job-production-plan', row.one('job-production-plan')?.id ?? '');
  const sheets = await spawn(store, () => openCrewSheets(plan, [requirement]));
  const hours = () => sheets[0]?.form.lineItems.map(({ startAt, endAt }) => [startAt, endAt]);
  const proposed = hours();

  await spawn(store, () => cloneTimeSheetsFromSourcePlan(app, sheets, template.id));
  expect(hours()).toEqual(proposed);
});

test('after hours were copied from the wrong plan, a second copy names whoever still has them', async () => {
  const { app, store, demo } = await startSession();
  const { db } = demo;
  const crewOn = (day: number, laborers: readonly Row[]) => {
    const plan = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(day), status: 'complete' });
    return laborers.map((laborer) => addToCrew(plan, laborer));
  };
  const addHours = (subject: Row) =>
    db.add('time-sheet-line-items', {
      'time-sheet': db.add('time-sheets', { subject }),
      'start-at': subject.text('start-at'),
      'end-at': subject.text('end-at'),
    });

  const laborers = [db.get('laborers', 1), db.get('laborers', 2)];
  const [wrong, right, today] = [
    crewOn(-3, laborers),
    crewOn(-2, laborers.slice(0, 1)),
    crewOn(-1, laborers),
  ];
  [...wrong, ...right].forEach(addHours);

  const requirements = await spawn(store, () =>
    all(today.map(({ id }) => store.find('crew-requirement', id, { include: REQUIREMENT_INCLUDES }))),
  );
  const plan = await store.find('job-production-plan', today[0]?.one('job-production-plan')?.id ?? '');
  const sheets = await spawn(store, () => openCrewSheets(plan, requirements));
  const copyFrom = (crew: readonly Row[]) =>
    spawn(store, () =>
      cloneTimeSheetsFromSourcePlan(app, sheets, crew[0]?.one('job-production-plan')?.id ?? ''),
    );

  expect(await copyFrom(wrong)).toEqual([]);
  expect(await copyFrom(right)).toEqual([sheets[1]]);
});

test('the hours of an operator who runs two machines are copied with each of them', async () => {
  const { app, store, demo } = await startSession();
  const { db } = demo;
  const [earlier, today] = [-2, -1].map((day) => {
    const plan = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(day), status: 'complete' });
    const operator = addToCrew(plan, db.get('laborers', 1));
    const machines = [1, 2].map((resource) =>
      db.add('equipment-requirements', {
        'job-production-plan': plan,
        resource,
        'labor-requirement': operator,
      }),
    );
    return { plan, operator, machines };
  });
  assert(earlier && today);
  const sheet = db.add('time-sheets', { subject: earlier.operator });
  for (const [index, machine] of earlier.machines.toReversed().entries())
    db.add('time-sheet-line-items', {
      'time-sheet': sheet,
      'start-at': db.calendar.minutesAfter(index * 60, earlier.operator.text('start-at')),
      'end-at': db.calendar.minutesAfter(index * 60 + 60, earlier.operator.text('start-at')),
      'equipment-requirement': machine,
    });

  const requirement = await store.find('crew-requirement', today.operator.id, {
    include: REQUIREMENT_INCLUDES,
  });
  const plan = await store.find('job-production-plan', today.plan.id);
  const sheets = await spawn(store, () => openCrewSheets(plan, [requirement]));
  await spawn(store, () => cloneTimeSheetsFromSourcePlan(app, sheets, earlier.plan.id));

  expect(sheets[0]?.form.keptLineItems.map((item) => item.equipmentRequirementId)).toEqual(
    today.machines.toReversed().map(({ id }) => id),
  );
});
