import { saveValues } from '@data/persistence/save-values';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { INCIDENT_SHOW_INCLUDES } from './incident';
import { IncidentMetadata } from './incident-metadata';

const startAt = new Date('2026-06-10T14:00:00Z');

test.each([
  { kind: 'weather', endAt: new Date('2026-06-10T14:30:40Z'), duration: 30, lost: 30 },
  { kind: 'plant', endAt: null, duration: 12, lost: 12 },
  { kind: 'trucking', endAt: startAt, duration: 12, lost: 0 },
])(
  'a $kind incident lasts $duration minutes, and the whole crew loses $lost',
  async ({ kind, endAt, duration, lost }) => {
    const { store } = await startServices();
    const incident = store.create('production-incident', { kind, startAt, endAt, netImpactMinutes: 12 });

    expect([incident.durationMinutes, incident.resolvedImpactMinutes]).toEqual([duration, lost]);
  },
);

test('natures and severity are checked against the lists of the server, once they have come', async () => {
  const { app, store } = await startServices();
  const incident = store.create('liability-incident', { natures: ['property', 'cosmic'], severity: 'low' });
  expect(incident.validations.isValid).toBe(true);

  await app.use(IncidentMetadata).load();
  expect(incident.validations.messages).toEqual(['Must be have valid natures']);

  Object.assign(incident, { natures: ['property'], severity: 'low', netImpactDollars: 12.5 });
  expect(incident.validations.isValid).toBe(true);

  Object.assign(incident, { severity: 'mild', netImpactDollars: -1 });
  expect(incident.validations.errors).toHaveLength(2);
  expect(await store.create('root-cause', { title: 'Why', incident }).validations.validate()).toBe(false);
});

test('a participant can be reached at what is typed for them', async () => {
  const { store } = await startServices();
  const witness = store.create('incident-participant', { name: 'Ada', emailAddress: '', mobileNumber: null });
  expect(witness.validations.isValid).toBe(true);

  Object.assign(witness, { emailAddress: 'nonsense', mobileNumber: '+49 30 901820' });
  expect(witness.validations.errors).toHaveLength(1);
});

test("a production incident's equipment needs a plan that requires it", async () => {
  const { store } = await startServices();
  const incident = store.create('production-incident', { equipmentId: '99999', jobProductionPlanId: '1' });

  await incident.validations.validate();
  expect(incident.validations.messages.join()).toMatch(/must be related to an equipment requirement/i);
});

test('an incident is raised on a shift by id, and finds its pages once their records are loaded', async () => {
  const { store, demo } = await startServices();
  const [shift] = demo.db
    .all('job-schedule-shifts')
    .flatMap((row) => row.many('accepted-broker-tender-job-schedule-shift'));
  const plan = shift?.one('job-schedule-shift.job-production-plan');

  const incident = store.create('production-incident', { startAt, parentId: '1' });
  incident.tenderJobScheduleShiftAsSubjectId = shift?.id;
  await incident.save();

  expect(demo.requests.at(-1)?.body).toMatchObject({
    data: {
      attributes: { status: 'open' },
      relationships: {
        subject: { data: { type: 'tender-job-schedule-shift', id: shift?.id } },
        parent: { data: { type: 'incidents', id: '1' } },
      },
    },
  });
  expect(incident.getShowParams(true)).toEqual([]);

  await incident.reloadForLinkTask.perform();
  expect(incident.getShowParams(true)).toEqual([plan?.one('customer')?.id, plan?.id, incident.id]);
  expect(incident.getShowParams(false)).toEqual([shift?.one('accepted-trucker')?.id, shift?.id, incident.id]);

  // The user may have chosen another shift in a form. Saving the headline must not send that choice.
  incident.tenderJobScheduleShiftAsSubjectId = '99999';
  await saveValues(incident, { headline: 'Flat tire' });
  expect(demo.requests.at(-1)?.body).toHaveProperty('data.attributes', { headline: 'Flat tire' });
  expect(demo.requests.at(-1)?.body).not.toHaveProperty('data.relationships');
});

test.each([
  ['Broker|1', []],
  ['Trucker|2', ['2']],
  ['MaterialSite|3', ['2', '3']],
  ['JobProductionPlan|1', ['1', '1']],
])('the page of an incident about %s', async (subject, ids) => {
  const { store, demo } = await startServices();
  const { id } = demo.db.add('safety-incidents', { subject });
  const incident = await store.find('incident', id, { include: INCIDENT_SHOW_INCLUDES });

  expect(incident.getShowParams()).toEqual([...ids, id]);
});

test('an incident stays one record of its kind when it is listed under the common type', async () => {
  const { store } = await startServices();
  store.push({ data: { type: 'safety-incidents', id: '800', attributes: { kind: 'accident' } } });
  store.push({ data: { type: 'incidents', id: '800', attributes: { status: 'closed' } } });

  expect(store.peekAll('incident')).toHaveLength(1);
  expect(store.peek('safety-incident', '800')).toMatchObject({ kind: 'accident', status: 'closed' });
});

test('a subscription names its incident by type and id', async () => {
  const { store, demo } = await startServices();
  const { id } = demo.db.add('liability-incidents');
  const subscription = store.create('incident-subscription', { userId: '3', incidentId: id });
  subscription.incidentType = 'liability-incident';
  await subscription.save();

  expect(demo.requests.at(-1)?.body).toMatchObject({
    data: { relationships: { incident: { data: { type: 'liability-incidents', id } } } },
  });
});

test('root causes form a tree and leave out deleted action items', async () => {
  const { store, demo } = await startServices();
  const row = demo.db.add('production-incidents');
  const top = demo.db.add('root-causes', { incident: row, title: 'Chain broke' });
  demo.db.add('root-causes', { incident: row, title: 'No inspection', 'root-cause': top });
  demo.db.add('action-items', { title: 'Inspect weekly', 'root-cause': top });
  demo.db.add('action-items', { title: 'Dropped', 'root-cause': top, 'deleted-at': startAt.toISOString() });

  const incident = await store.find('incident', row.id, { include: 'root-causes.action-items' });
  const [branch, ...others] = incident.rootCauseTrail;

  expect(others).toEqual([]);
  expect(branch?.children.map(({ cause }) => cause.title)).toEqual(['No inspection']);
  expect(branch?.cause.actionItems.map(({ title }) => title)).toEqual(['Inspect weekly']);
});

test('a shift is down for as long as an incident of down time has no end', async () => {
  const { store } = await startServices();
  const shift = store.create('tender-job-schedule-shift');
  const incident = store.create('production-incident', { tenderJobScheduleShift: shift });
  expect(shift.isDownTimeIncidentWithoutEndAt).toBe(false);

  incident.isDownTime = true;
  expect(shift.isDownTimeIncidentWithoutEndAt).toBe(true);

  incident.status = 'abandoned';
  expect(shift.isDownTimeIncidentWithoutEndAt).toBe(false);
  incident.status = 'open';

  incident.endAt = new Date();
  expect(shift.isDownTimeIncidentWithoutEndAt).toBe(false);
});
