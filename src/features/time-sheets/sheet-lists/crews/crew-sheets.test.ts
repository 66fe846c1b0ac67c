import { spawn } from '@core/tasks/spawn';
import { addToCrew } from '@demo/domains/crews/add-to-crew';
import { addPlan } from '@demo/domains/plans/add-plan';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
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
