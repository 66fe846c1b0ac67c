import { spawn } from '@core/tasks/spawn';
import { settled, waitUntil } from '@core/tasks/waits';
import { Store } from '@data/store/store';
import { addPlan } from '@demo/domains/plans/add-plan';
import { PlanParts } from '@features/plans/editor/plan-parts';
import { minutesBetween } from '@lib/dates/instant';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startSession } from '@testing/start-session';
import { startWithPlan } from '@testing/start-with-plan';
import { DENVER } from '@testing/zones';
import { FormController } from '@ui/forms/form-controller';
import { Confirm } from '@ui/overlays/confirm';
import { assert, expect, test } from 'vitest';
import { JobProductionPlanForm } from './job-production-plan-form';
import { MaterialLine } from './material-line';
import { popularJobNames } from './popular-job-names';

async function startNewPlan() {
  const session = await startSession({ as: 'planner' });
  const plan = new JobProductionPlanForm(session.app, {
    customerId: '1',
    initial: { startOn: '2030-05-14', startTime: '07:00' },
  });
  plan.setUp();

  return { ...session, plan };
}

test('a plan from a template gets its first material and shifts, and a second try makes no twins', async () => {
  const { demo, plan } = await startNewPlan();
  const template = addPlan(demo.db.get('job-sites', 1), { 'is-template': true, 'job-name': 'Night milling' });
  const countBefore = demo.db.all('job-production-plans').length;

  await plan.setTemplateIdTask.perform(template.id);
  Object.assign(plan.shiftBuilder, { shiftCount: 3, groupSize: 2, staggerMinutes: 15 });
  demo.faults.add({ method: 'POST', path: '/v1/job-schedule-shifts', status: 422, detail: 'No', times: 1 });

  await expect(spawn(plan, () => plan.save())).rejects.toThrow('No');
  const row = demo.db.get('job-production-plans', (await spawn(plan, () => plan.save())).id);

  expect(demo.db.all('job-production-plans')).toHaveLength(countBefore + 1);
  // The server chooses where the plan starts.
  expect(JSON.stringify(demo.requests)).not.toContain('"start-site-type"');
  expect([row.text('job-name'), row.one('template')?.id]).toEqual(['Night milling', template.id]);
  expect(row.many('job-production-plan-material-types')).toHaveLength(1);
  expect(
    row.many('job-production-plan-material-sites').map((link) => link.text('default-ticket-maker')),
  ).toEqual(['material_site']);
  expect(
    row
      .many('job-schedule-shifts')
      .map((shift) => minutesBetween(row.text('start-at'), shift.text('start-at'))),
  ).toEqual([0, 0, 15]);
});

test.each([
  ['never arrived', true],
  ['got no response', 'response'],
] as const)(
  "a plan whose create %s, and each of its shifts, is there once after the form's next tries, beside a colleague's",
  async (_, drop) => {
    const { app, demo, plan } = await startNewPlan();
    const site = demo.db.get('job-sites', 1);
    const values = { 'job-name': 'Ridge Road', 'start-on': '2030-05-14', 'start-time': '07:00' };
    await plan.setTemplateIdTask.perform(addPlan(site, { ...values, 'is-template': true }).id);
    plan.shiftBuilder.shiftCount = 2;
    const form = new FormController(app, { model: plan });

    demo.faults.add({ method: 'POST', path: '/v1/job-production-plans', drop, times: 1 });
    expect(await form.submitTask.perform()).toBe(false);
    const theirs = addPlan(site, { ...values, 'created-by': 3 });
    const countBefore = demo.db.all('job-production-plans').length;
    const shiftsBefore = demo.db.all('job-schedule-shifts').length;

    demo.faults.add({ method: 'POST', path: '/v1/job-schedule-shifts', drop, times: 1 });
    expect(await form.submitTask.perform()).toBe(false);
    expect(await form.submitTask.perform()).toBe(true);
    expect(demo.db.all('job-schedule-shifts')).toHaveLength(shiftsBefore + 2);
    expect(demo.db.all('job-production-plans')).toHaveLength(countBefore + (drop === true ? 1 : 0));
    expect(theirs.many('job-schedule-shifts')).toEqual([]);
  },
);

test("a template's material of unknown quantity stays unknown, and is sent with the quantity 0", async () => {
  const { demo, plan } = await startNewPlan();
  const template = addPlan(demo.db.get('job-sites', 1), { 'is-template': true, 'job-name': 'Patching' });
  for (const material of template.many('job-production-plan-material-types'))
    material.set({ quantity: 0, 'is-quantity-unknown': true });

  await plan.setTemplateIdTask.perform(template.id);
  const row = demo.db.get('job-production-plans', (await spawn(plan, () => plan.save())).id);

  const material = row.one('job-production-plan-material-types');
  expect(material?.get('quantity')).toBe(0);
  expect(material?.get('is-quantity-unknown')).toBe(true);
});

test.each([
  ['material-site', { 'operating-status': 'inactive' }],
  ['material-type', { 'is-archived': true }],
])("a template's material is not ordered again if its %s is now %j", async (part, change) => {
  const { demo, plan } = await startNewPlan();
  const template = addPlan(demo.db.get('job-sites', 1), { 'is-template': true });
  template.one('job-production-plan-material-types')?.one(part)?.set(change);

  await plan.setTemplateIdTask.perform(template.id);

  expect(plan.materials.map(({ materialTypeId }) => materialTypeId)).toEqual([undefined]);
});

test("a template's cancelled trucks are not ordered again", async () => {
  const { demo, plan } = await startNewPlan();
  const template = addPlan(demo.db.get('job-sites', 1), { 'is-template': true });
  const job = template.one('zombie-job');
  demo.db.add('job-schedule-shifts', { job });
  demo.db.add('job-schedule-shifts', { job, 'cancelled-at': '2030-05-01T12:00:00Z' });

  await plan.setTemplateIdTask.perform(template.id);

  expect(plan.shiftBuilder.shiftCount).toBe(1);
});

test('a material that is taken off the form after a refusal leaves the plan too', async () => {
  const { demo, plan } = await startNewPlan();
  await plan.setTemplateIdTask.perform(addPlan(demo.db.get('job-sites', 1), { 'is-template': true }).id);
  plan.shiftBuilder.shiftCount = 1;
  demo.faults.add({ method: 'POST', path: '/v1/job-schedule-shifts', status: 422, detail: 'No', times: 1 });
  await expect(spawn(plan, () => plan.save())).rejects.toThrow('No');

  plan.materials = [];
  const row = demo.db.get('job-production-plans', (await spawn(plan, () => plan.save())).id);

  expect(row.many('job-production-plan-material-types')).toEqual([]);
  expect(row.many('job-production-plan-material-sites')).toEqual([]);
});

test('a night that ends the next morning gives the plan and its shifts their length, in the job site’s zone', async () => {
  const { app, demo } = await startSession({ as: 'planner' });
  const form = new JobProductionPlanForm(app, {
    customerId: '1',
    timeZoneId: DENVER,
    initial: { jobSiteId: '1', startOn: '2030-05-14', startTime: '20:00', endTime: '05:30' },
  });
  form.setUp();
  form.shiftBuilder.shiftCount = 1;

  const plan = await spawn(form, () => form.save());
  const [shift] = demo.db.get('job-production-plans', plan.id).many('job-schedule-shifts');

  expect([form.startAtComputed, plan.startAt]).toEqual(Array(2).fill(new Date('2030-05-14T20:00-05:00')));
  expect(plan.goalHours).toBe(9.5);
  expect(new Date(shift?.text('end-at') ?? '')).toEqual(new Date('2030-05-15T05:30-05:00'));
});

test('a template keeps the length of its day, although it has no date', async () => {
  const { plan } = await startNewPlan();
  Object.assign(plan, { isTemplate: true, templateName: 'Long day', startOn: null, endTime: '17:30' });

  expect((await spawn(plan, () => plan.save())).goalHours).toBe(10.5);
});

test("a template cannot take another's name", async () => {
  const { demo, plan } = await startNewPlan();
  addPlan(demo.db.get('job-sites', 1), { 'is-template': true, 'template-name': 'Milling' });
  Object.assign(plan, { isTemplate: true, templateName: 'Milling', startOn: null });

  await expect(spawn(plan, () => plan.save())).rejects.toThrow('Template name must be unique');

  plan.templateName = 'Paving by night';
  expect((await spawn(plan, () => plan.save())).isNew).toBe(false);
});

test.each([
  [undefined, 'Alpha'],
  ['Mine', 'Mine'],
])('with %s typed during the lookup, the job name becomes %s', async (typed, name) => {
  const { demo, plan } = await startNewPlan();
  addPlan(demo.db.get('job-sites', 1), { 'job-number': 'X-77', 'job-name': 'Alpha' });

  plan.setJobNumber('X-77');
  if (typed) plan.setJobName(typed);
  await plan.suggestJobNameTask.last;

  expect(plan.jobName).toBe(name);
});

test('a project that was chosen by mistake takes its developer along', async () => {
  const { demo, plan } = await startNewPlan();
  await plan.setProjectTask.perform('1');
  expect(plan.developerId).toBe(demo.db.get('projects', 1).one('developer')?.id);

  await plan.setProjectTask.perform(null);
  expect(plan.developerId).toBeNull();
});

test('a project or a job number that was chosen by mistake takes its job name along', async () => {
  const { demo, plan } = await startNewPlan();
  const { db } = demo;
  const jobs = Object.entries({ 'X-77': 'Alpha', 'X-78': 'Beta' });
  for (const [number, name] of jobs)
    addPlan(db.get('job-sites', 1), { 'job-number': number, 'job-name': name });

  for (const [number, name] of jobs) {
    plan.setJobNumber(number);
    await plan.suggestJobNameTask.last;
    expect(plan.jobName).toBe(name);
  }

  for (const id of ['1', '2']) {
    await plan.setProjectTask.perform(id);
    expect(plan.jobName).toBe(db.get('projects', id).text('name'));
  }

  for (const [number, name] of [
    ['X-79', plan.jobName],
    ['X-77', 'Alpha'],
  ] as const) {
    plan.setJobNumber(number);
    await plan.suggestJobNameTask.last;
    expect(plan.jobName).toBe(name);
  }
});

test('a job name that is typed while the project loads stays', async () => {
  const { app, demo } = await startSession({ as: 'planner' });
  const plan = new JobProductionPlanForm(app, { customerId: '1', projectOverwrites: true });

  const choosing = plan.setProjectTask.perform('1');
  plan.setJobName('Mine');
  await choosing;

  expect([plan.jobName, plan.jobNumber]).toEqual(['Mine', demo.db.get('projects', 1).text('number')]);
});

test('a template without a job leaves what was entered, but not what a former template has brought', async () => {
  const { demo, plan } = await startNewPlan();
  const [site, noJob] = [demo.db.get('job-sites', 1), { 'job-name': null, 'job-number': null }];
  const general = addPlan(site, { ...noJob, 'is-template': true, 'project-manager': null });
  const specific = addPlan(site, { 'job-name': 'Milling', 'job-number': 'X-7', 'is-template': true });
  const { name, number } = await plan.use(Store).find('project', '1');
  const job = () => [plan.jobName, plan.jobNumber];

  await plan.setProjectTask.perform('1');
  const { projectManagerId } = plan;
  await plan.setTemplateIdTask.perform(general.id);
  expect([...job(), plan.projectManagerId]).toEqual([name, number, projectManagerId]);

  await plan.setTemplateIdTask.perform(specific.id);
  expect(job()).toEqual(['Milling', 'X-7']);
  await plan.setTemplateIdTask.perform(general.id);
  expect(job()).toEqual([null, null]);
});

test('what is entered while the template loads stays', async () => {
  const { demo, plan } = await startNewPlan();
  const template = addPlan(demo.db.get('job-sites', 1), { 'job-name': 'Milling', 'job-number': 'X-7' });

  const choosing = plan.setTemplateIdTask.perform(template.id);
  plan.setJobName('Mine');
  plan.jobSiteId = '2';
  const materials = [new MaterialLine()];
  plan.materials = materials;
  plan.shiftBuilder.shiftCount = 3;
  await choosing;

  expect([plan.jobName, plan.jobSiteId, plan.jobNumber]).toEqual(['Mine', '2', 'X-7']);
  expect(plan.materials).toEqual(materials);
  expect(plan.shiftBuilder.shiftCount).toBe(3);
});

test.each([
  [['Beta', 'Alpha', 'Alpha'], 'Alpha'],
  [['Beta', '12'], 'Beta'],
  [[null, ''], undefined],
])('of the names %j, newest first, %s is proposed', (names, proposed) => {
  expect(popularJobNames(names.map((jobName) => ({ jobName })))[0]?.name).toBe(proposed);
});

test('a saved plan is given nothing that was not entered, and loses no link that was not loaded', async () => {
  const { app, demo, store, networkIdle } = await startSession({ as: 'planner' });
  const row = addPlan(demo.db.get('job-sites', 1), { 'business-unit': null, planner: 2 });
  demo.db.add('business-unit-customers', { customer: row.one('customer'), 'business-unit': 1 });
  const plan = await store.find('job-production-plan', row.id, {
    fields: { 'job-production-plans': 'job-name,start-on,job-site,business-unit' },
  });

  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  await networkIdle();
  expect(form.linkedBusinessUnitIds).toEqual([]);
  form.setJobName('Renamed');
  await spawn(form, () => form.save());

  expect([row.text('job-name'), row.one('planner')?.id, row.one('business-unit')?.id]).toEqual([
    'Renamed',
    '2',
    undefined,
  ]);
});

test('a material that a colleague has changed meanwhile keeps that change when another is saved', async () => {
  const { app, plan, row } = await startWithPlan();
  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  const [first, second] = row.many('job-production-plan-material-types');

  second?.set({ quantity: 77 });
  assert(form.materials[0]);
  form.materials[0].quantity = 55;
  await spawn(form, () => form.save());

  expect([first, second].map((each) => each?.get('quantity'))).toEqual([55, 77]);
});

test('the revenue items of a former project are asked about once all else is saved', async () => {
  const { app, demo, plan, row } = await startWithPlan();
  const { db } = demo;
  const items = db.all('project-phase-revenue-items');
  db.add('job-production-plan-project-phase-revenue-items', {
    'job-production-plan': row,
    'project-phase-revenue-item': items.find((item) => item.one('project-phase.project')?.id === '1'),
  });
  row.set({ project: 1 });
  await plan.reload();
  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();

  assert(form.materials[0]);
  form.materials[0].quantity = 55;
  form.projectId = '2';
  const saving = spawn(form, () => form.save());
  const question = await waitUntil(() => app.use(Confirm).current);
  expect(row.many('job-production-plan-material-types')[0]?.get('quantity')).toBe(55);

  question.answer(true);
  await saving;
  expect(row.many('job-production-plan-project-phase-revenue-items')).toEqual([]);
});

test('two materials that change places leave the segments as they are, without a question', async () => {
  const { app, plan, row } = await startWithPlan();
  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  const [first, second] = form.materials;
  assert(first && second);
  const typesOf = (name: string) => row.many(name).map((each) => each.one('material-type')?.id);
  const placed = typesOf('job-production-plan-segments');
  const [one, other] = typesOf('job-production-plan-material-types');
  expect(placed).toContain(one);

  [first.materialTypeId, second.materialTypeId] = [second.materialTypeId, first.materialTypeId];
  await spawn(form, () => form.save());
  expect(typesOf('job-production-plan-material-types').slice(0, 2)).toEqual([other, one]);
  expect(typesOf('job-production-plan-segments')).toEqual(placed);
});

/** Adds a second plant, from which the second material comes. The trucks start at the first plant. */
async function startWithTwoPlants() {
  const { app, demo, plan, materials, row } = await startWithPlan();
  const [first, second] = row.many('job-production-plan-material-types');
  const [link] = row.many('job-production-plan-material-sites');
  assert(first && second && link);
  link.set({ 'user-ticket-maker-material-type-ids': [Number(first.one('material-type')?.id)] });
  row.set({ '_start-site': first.one('material-site')?.reference });

  const northPlant = demo.db.add('material-sites', { name: 'North Plant' });
  second.set({ 'material-site': northPlant });
  for (const segment of row.many('job-production-plan-segments'))
    if (segment.one('material-type') === second.one('material-type'))
      segment.set({ 'material-site': northPlant });
  demo.db.add('job-production-plan-material-sites', {
    'job-production-plan': row,
    'material-site': northPlant,
  });
  await app.use(PlanParts).materials(plan.id).reload();
  await plan.reload({ include: 'job-production-plan-segments,start-site' });

  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  const [one, other] = form.materials;
  assert(one && other && materials.length > 1);
  const links = () =>
    row
      .many('job-production-plan-material-sites')
      .map((each) => [each.id, each.get('user-ticket-maker-material-type-ids')]);

  return { app, demo, row, form, one, other, links };
}

test.each(['change places', 'are entered anew'])(
  'two plants whose materials %s keep their settings, and the trucks their start',
  async (how) => {
    const { row, form, one, other, links } = await startWithTwoPlants();
    const [before, startSite] = [links(), row.one('start-site')];
    expect(startSite?.is('material-sites')).toBe(true);
    const pick = ({ materialSiteId, materialTypeId }: MaterialLine) => ({ materialSiteId, materialTypeId });

    if (how === 'change places') {
      const [first, second] = [pick(one), pick(other)];
      Object.assign(one, second);
      Object.assign(other, first);
    } else {
      const anew = [one, other].map((line) => Object.assign(new MaterialLine(), pick(line)));
      form.materials = [...form.materials.slice(2), ...anew];
    }
    await spawn(form, () => form.save());

    expect(links()).toEqual(before);
    expect(row.one('start-site')).toBe(startSite);
  },
);

test.each([true, false])(
  'a corrected mix leaves its tickets to the driver, also if entered anew: %s',
  async (isAnew) => {
    const { app, demo, plan, materials, row } = await startWithPlan();
    for (const segment of row.many('job-production-plan-segments')) segment.remove();
    const [link] = row.many('job-production-plan-material-sites');
    link?.set({ 'user-ticket-maker-material-type-ids': [Number(materials[0]?.materialTypeId)] });
    await plan.reload({ include: 'job-production-plan-segments,job-production-plan-material-sites' });
    const form = new JobProductionPlanForm(app, { customerId: '1', plan });
    form.setUp();
    const [first, ...others] = form.materials;
    assert(first && others.length > 0);

    const line = isAnew ? new MaterialLine(materials[0]) : first;
    line.materialTypeId = demo.db.add('material-types', { name: 'N70 Surface' }).id;
    form.materials = [line, ...others];
    await spawn(form, () => form.save());
    expect(link?.get('user-ticket-maker-material-type-ids')).toEqual([Number(line.materialTypeId)]);
  },
);

test('a material that was taken off the form for one of another plant hands over its trucks and its segment', async () => {
  const { app, demo, plan, materials, row } = await startWithPlan();
  for (const other of materials.slice(1)) await other.destroyRecord();
  const [segment, ...others] = row.many('job-production-plan-segments');
  for (const other of others) other.remove();
  segment?.set({ quantity: materials[0]?.quantity });
  await plan.reloadRelationship('jobProductionPlanSegments');
  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  const [one] = form.materials;
  assert(one?.materialSiteId);
  const startSite = `MaterialSite|${one.materialSiteId}`;
  row.set({ '_start-site': startSite });
  const truck = demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': startSite });

  const plant = demo.db.add('material-sites', { name: 'North Plant', 'can-be-start-site': true });
  const { materialTypeId } = one;
  form.materials = [
    Object.assign(new MaterialLine(), { materialSiteId: plant.id, materialTypeId, quantity: 55 }),
  ];
  const saving = spawn(form, () => form.save());
  const question = await waitUntil(() => app.use(Confirm).current);
  expect(question.message).toMatch(/Change them to .* from North Plant\?$/);
  question.answer(true);
  await saving;

  expect([row, truck].map((each) => each.one('start-site'))).toEqual([plant, plant]);
  expect([segment?.one('material-site'), segment?.number('quantity')]).toEqual([plant, 55]);
  expect(flashTexts(app)).toContain('The start site of 1 shift is now North Plant.');
});

test('the trucks follow a mix that now comes from another plant, although another mix is taken off the form', async () => {
  const { app, demo, plan, row } = await startWithPlan();
  for (const segment of row.many('job-production-plan-segments')) segment.remove();
  await plan.reloadRelationship('jobProductionPlanSegments');
  const startSite = row.one('start-site')?.reference;
  row.set({ '_start-site': startSite });
  const truck = demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': startSite });
  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  const [one, ...others] = form.materials;
  assert(one && others.length > 0);

  const plant = demo.db.add('material-sites', { name: 'North Plant', 'can-be-start-site': true });
  one.materialSiteId = plant.id;
  form.materials = [one];
  await spawn(form, () => form.save());
  expect([row, truck].map((each) => each.one('start-site'))).toEqual([plant, plant]);
});

test('a mix stays on the plan if the one that was to replace it is refused, and the user gives up', async () => {
  const { app, demo, row, form, other } = await startWithTwoPlants();
  const materials = () => row.many('job-production-plan-material-types');
  const before = materials();
  const path = '/v1/job-production-plan-material-types';
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'No such mix', times: 1 });

  const { materialSiteId } = other;
  const materialTypeId = demo.db.add('material-types', { name: 'N70 Surface' }).id;
  form.materials = [other, Object.assign(new MaterialLine(), { materialSiteId, materialTypeId })];
  await expect(spawn(form, () => form.save())).rejects.toThrow('No such mix');
  form.destroy();
  expect(materials()).toEqual(before);
  expect(flashTexts(app)).toEqual([]);
});

test('a material that is only taken off the form leaves its trucks and its segments, and the user reads so', async () => {
  const { app, demo, row, form, other } = await startWithTwoPlants();
  const plant = row.one('start-site');
  demo.db.add('job-schedule-shifts', { job: row.one('zombie-job'), 'start-site': plant });

  form.materials = [other];
  const path = '/v1/job-production-plan-material-types';
  demo.faults.add({ method: 'DELETE', path, status: 422, detail: 'No', times: 1 });
  await expect(spawn(form, () => form.save())).rejects.toThrow('No');
  await spawn(form, () => form.save());
  expect(row.one('start-site')).toBe(row.one('job-site'));
  expect(flashTexts(app)).toEqual([
    expect.stringMatching(/^The plan starts at its job site now. Still starting at .*: 1 shift/),
    expect.stringMatching(/^The plan’s segments still ask for .* Change them, too.$/),
  ]);
});

test('a plant that all materials leave in one save goes, without a complaint', async () => {
  const { app, demo, plan, row } = await startWithPlan();
  for (const segment of row.many('job-production-plan-segments')) segment.remove();
  await plan.reloadRelationship('jobProductionPlanSegments');
  const northPlant = demo.db.add('material-sites', { name: 'North Plant' });
  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  expect(form.materials).not.toHaveLength(1);

  for (const line of form.materials) line.materialSiteId = northPlant.id;
  await spawn(form, () => form.save());
  expect(row.many('job-production-plan-material-sites.material-site')).toEqual([northPlant]);
  expect(flashTexts(app)).toEqual([]);
});

test('a plant that was chosen only for a try that was refused half way does not stay on the plan', async () => {
  const { app, demo, plan, row } = await startWithPlan();
  for (const segment of row.many('job-production-plan-segments')) segment.remove();
  await plan.reloadRelationship('jobProductionPlanSegments');
  const [north, south] = ['North Plant', 'South Plant'].map((name) =>
    demo.db.add('material-sites', { name }),
  );
  const form = new JobProductionPlanForm(app, { customerId: '1', plan });
  form.setUp();
  const [one, other] = form.materials;
  assert(one && other && north && south);
  const sites = () => row.many('job-production-plan-material-sites.material-site');

  one.materialSiteId = north.id;
  other.quantity = 12;
  const path = `/v1/job-production-plan-material-types/${other.saved?.id}`;
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'No', times: 1 });
  await expect(spawn(form, () => form.save())).rejects.toThrow('No');
  expect(sites()).toContain(north);

  one.materialSiteId = south.id;
  await spawn(form, () => form.save());
  expect(sites()).toContain(south);
  expect(sites()).not.toContain(north);
  expect(flashTexts(app)).toEqual([]);
});

test.each(['after', 'before'])(
  'the plant and the segments follow what was saved, although the form is closed %s the refusal',
  async (when) => {
    const { app, demo, row, form, one, other } = await startWithTwoPlants();
    const [east, west] = ['East Plant', 'West Plant'].map((name) => demo.db.add('material-sites', { name }));
    const former = demo.db.get('material-sites', one.materialSiteId ?? '');
    assert(east && west);

    one.materialSiteId = east.id;
    other.materialSiteId = west.id;
    const path = `/v1/job-production-plan-material-types/${other.saved?.id}`;
    const refuse = demo.faults.hold({ method: 'PATCH', path, status: 422, detail: 'No', times: 1 });
    const saving = settled(spawn(app, () => form.save()));
    if (when === 'before') form.destroy();
    refuse();
    if (when === 'after') {
      await saving;
      form.destroy();
    }

    await waitFor(() => expect(app.use(Confirm).current?.message).toMatch(/still ask for/));
    app.use(Confirm).current?.answer(false);
    const sites = row.many('job-production-plan-material-sites.material-site');
    expect({
      has: sites.includes(east),
      former: sites.includes(former),
      refused: sites.includes(west),
    }).toEqual({
      has: true,
      former: false,
      refused: false,
    });
  },
);

test('a plant whose material was lost in an outage leaves the plan with the form', async () => {
  const { app, demo, row, form, one } = await startWithTwoPlants();
  const east = demo.db.add('material-sites', { name: 'East Plant' });
  const path = `/v1/job-production-plan-material-types/${one.saved?.id}`;
  demo.faults.add({ method: 'PATCH', path, status: 503, times: 1 });
  const plants = () => row.many('job-production-plan-material-sites.material-site');

  one.materialSiteId = east.id;
  await settled(spawn(app, () => form.save()));
  expect(plants()).toContain(east);

  form.destroy();
  await waitFor(() => expect(plants()).not.toContain(east));
});

test('what a refused try has left behind waits for a second one, although the form is closed meanwhile', async () => {
  const { app, demo, row, form, one, other } = await startWithTwoPlants();
  one.materialTypeId = demo.db.add('material-types', { name: 'N70 Surface' }).id;
  other.quantity = 12;
  const path = `/v1/job-production-plan-material-types/${other.saved?.id}`;
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'No', times: 1 });
  await expect(spawn(app, () => form.save())).rejects.toThrow('No');

  const count = demo.requests.length;
  const placeOf = (start: string) => {
    const written = demo.requests.slice(count).filter(({ method }) => method === 'PATCH');
    return written.findIndex(({ address }) => address.startsWith(start));
  };
  const planPath = `/v1/job-production-plans/${row.id}`;
  const respond = demo.faults.hold({ method: 'PATCH', path: planPath, times: 1 });
  const saving = spawn(app, () => form.save());
  form.destroy();
  await waitFor(() => expect(placeOf(planPath)).not.toBe(-1));
  respond();

  await waitFor(() => expect(app.use(Confirm).current?.message).toMatch(/still ask for/));
  app.use(Confirm).current?.answer(false);
  await saving;
  expect(placeOf(path)).not.toBe(-1);
  expect(placeOf('/v1/job-production-plan-material-sites')).toBeGreaterThan(placeOf(path));
});

test('why a material is refused is what the user reads, although its plant cannot be taken off the plan again', async () => {
  const { demo, plan } = await startNewPlan();
  await plan.setTemplateIdTask.perform(addPlan(demo.db.get('job-sites', 1), { 'is-template': true }).id);
  const path = '/v1/job-production-plan-material-types';
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'No' });
  demo.faults.add({ method: 'GET', path, status: 422, detail: 'Out of order' });

  await expect(spawn(plan, () => plan.save())).rejects.toThrow('No');
});

test('the segments of a material that has become another are asked about by the try that goes through', async () => {
  const { app, demo, row, form, one, other } = await startWithTwoPlants();
  const type = demo.db.add('material-types', { name: 'N70 Surface' });
  const placed = () => row.many('job-production-plan-segments').map((each) => each.one('material-type'));
  const former = placed().find((each) => each?.id === one.materialTypeId);
  const before = placed();
  assert(former);

  one.materialTypeId = type.id;
  other.quantity = 12;
  const path = `/v1/job-production-plan-material-types/${other.saved?.id}`;
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'No', times: 1 });
  await expect(spawn(form, () => form.save())).rejects.toThrow('No');

  const saving = spawn(form, () => form.save());
  await waitFor(() => expect(app.use(Confirm).current?.message).toMatch(/still ask for/));
  app.use(Confirm).current?.answer(true);
  await saving;
  expect(placed()).toEqual(before.map((each) => (each === former ? type : each)));
});
