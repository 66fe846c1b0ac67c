import { spawn } from '@core/tasks/spawn';
import { waitUntil } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { addPlan } from '@demo/domains/plans/add-plan';
import { changeJobSite } from '@features/plan-editing/locations/change-job-site';
import { projectValues } from '@features/plan-editing/quick-form/project-values';
import { FlashMessages } from '@platform/flash/flash-messages';
import { waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startSession } from '@testing/start-session';
import { Confirm } from '@ui/overlays/confirm';
import { expect, test } from 'vitest';
import { ImplicitApprovalDefault } from './implicit-approval-default';
import { setRequiresTrucking } from './trucking-switch';

async function startWithPlan(values = {}) {
  const session = await startSession();
  const { app, demo, store } = session;
  const row = addPlan(demo.db.get('job-sites', 1), values);
  const plan = await store.find('job-production-plan', row.id, { include: 'start-site' });

  const addShift = (shift = {}) =>
    demo.db.add('job-schedule-shifts', {
      job: row.one('zombie-job'),
      'start-site': row.one('job-site'),
      ...shift,
    });
  const notices = () => flashTexts(app);
  const answer = async (isConfirmed: boolean) =>
    (await waitUntil(() => app.use(Confirm).current)).answer(isConfirmed);

  return { ...session, row, plan, addShift, notices, answer };
}

test('a new job site takes along the live shifts that start there, and offers new driving minutes', async () => {
  const { app, demo, row, plan, addShift, notices } = await startWithPlan();
  row.set({ 'driving-minutes-per-cycle': 999 });
  const shifts = [
    addShift(),
    addShift({ 'cancelled-at': demo.db.calendar.now }),
    addShift({ 'start-site': 'MaterialSite|1' }),
  ];
  const [follower, own] = [999, 5].map((minutes) =>
    demo.db.add('job-production-plan-segments', {
      'job-production-plan': row,
      'driving-minutes-per-cycle': minutes,
    }),
  );
  await plan.reload({ include: 'job-production-plan-segments' });

  await spawn(plan, () => changeJobSite(plan, '2'));

  expect(shifts.map((shift) => shift.one('start-site')?.reference)).toEqual([
    'JobSite|2',
    'JobSite|1',
    'MaterialSite|1',
  ]);
  await waitFor(() =>
    expect(notices().toSorted()).toEqual([
      'Done',
      expect.stringMatching(/^The driving minutes are set at 999/),
    ]),
  );

  app
    .use(FlashMessages)
    .queue.find(({ type }) => type === 'warning')
    ?.options.action?.();
  await plan.updateDrivingMinutesTask.last;

  expect(row.number('driving-minutes-per-cycle')).toBeLessThan(999);
  expect(follower?.get('driving-minutes-per-cycle')).toBe(row.get('driving-minutes-per-cycle'));
  expect(own?.get('driving-minutes-per-cycle')).toBe(5);
});

test.each([
  ['the plan', 'explicit-crew-requirement-inbound-latitude', 'job-production-plans'],
  ['one machine', 'explicit-inbound-latitude', 'equipment-requirements'],
])('a new job site leaves the staging location of %s, and the user reads so', async (_, key, type) => {
  const { demo, row, plan, notices } = await startWithPlan({ 'is-managing-crew-requirements': true });
  const machine = demo.db.add('equipment-requirements', {
    'job-production-plan': row,
    'resource-classification': demo.db.all('equipment-classifications')[0],
  });
  [row, machine].find((each) => each.is(type))?.set({ [key]: '41.5' });
  await plan.reload();

  await spawn(plan, () => changeJobSite(plan, '2'));

  expect(notices()).toContainEqual(expect.stringMatching(/^The staging locations are still/));
});

test('loaded miles that were set by hand stay when the job site changes, and the user reads so', async () => {
  const { plan, notices } = await startWithPlan({ 'explicit-loaded-miles': 18 });

  await spawn(plan, () => changeJobSite(plan, '2'));

  expect(notices()).toContainEqual(expect.stringMatching(/^The loaded miles are still set at 18\./));
});

test('only the present job site offers its driving minutes, and only if both ways have a route', async () => {
  const { app, demo, row, plan, networkIdle } = await startWithPlan();
  row.set({ 'driving-minutes-per-cycle': 999 });
  await plan.reload();
  const offers = () => app.use(FlashMessages).queue.filter(({ options }) => options.btnText === 'Update');
  const routes = { path: '/google/maps/directions' };

  const release = demo.faults.hold({ ...routes, times: 2 });
  await spawn(plan, () => changeJobSite(plan, '2'));
  await spawn(plan, () => changeJobSite(plan, '3'));
  await waitFor(() => expect(offers()).toHaveLength(1));
  const ofThird = offers();
  release();
  await networkIdle();
  expect(offers()).toEqual(ofThird);

  demo.faults.add({ ...routes, status: 503, times: 1 });
  await spawn(plan, () => changeJobSite(plan, '4'));
  await networkIdle();
  expect(offers()).toEqual([]);
});

test('drivers are no longer shown the picked routes to the former job site', async () => {
  const { demo, row, plan } = await startWithPlan();
  const route = [{ overview_polyline: 'there' }, { overview_polyline: 'back' }];
  const corner = demo.db.add('job-production-plan-locations', { 'job-production-plan': row });
  const [atSite, atCorner] = [null, corner].map((location) =>
    demo.db.add('job-production-plan-segments', {
      'job-production-plan': row,
      'job-production-plan-location': location,
      'selected-google-route': route,
    }),
  );

  await spawn(plan, () => changeJobSite(plan, '2'));

  expect([atSite, atCorner].map((segment) => segment?.get('selected-google-route'))).toEqual([null, route]);
});

test('a segment without driving minutes of its own goes on following the plan', async () => {
  const unknown = { 'driving-minutes-per-cycle': null };
  const { demo, row, plan } = await startWithPlan();
  row.set(unknown);
  const segment = demo.db.add('job-production-plan-segments', { 'job-production-plan': row, ...unknown });
  await plan.reload({ include: 'job-production-plan-segments' });

  await plan.updateDrivingMinutesTask.perform(40);

  expect([row, segment].map((each) => each.get('driving-minutes-per-cycle'))).toEqual([40, null]);
});

test.each(['job-production-plans', 'job-schedule-shifts'])(
  'a refusal by %s closes the progress notice without saying "Done"',
  async (type) => {
    const { demo, plan, addShift, notices } = await startWithPlan();
    addShift();
    addShift();
    demo.faults.add({ method: 'PATCH', path: `/v1/${type}`, status: 422, detail: 'Locked', times: 1 });

    await Promise.allSettled([spawn(plan, () => changeJobSite(plan, '2'))]);

    expect(notices()).not.toContain('Adjusting shift start sites…');
    expect(notices()).not.toContain('Done');
    expect(plan.jobSiteId).toBe(type === 'job-production-plans' ? '1' : '2');
  },
);

test('trucking goes off only when all of its details are deleted', async () => {
  const { demo, row, plan, notices, answer } = await startWithPlan();
  demo.db.add('job-production-plan-service-type-unit-of-measure-cohorts', {
    'job-production-plan': row,
    'service-type-unit-of-measure-cohort': 1,
  });
  demo.faults.add({
    method: 'DELETE',
    path: '/v1/job-production-plan-segments',
    status: 422,
    detail: 'In use',
    times: 1,
  });

  const refused = spawn(plan, () => setRequiresTrucking(plan, false));
  await answer(true);
  await expect.poll(notices).toEqual(['In use']);
  await answer(false);
  await refused;
  expect(row.flag('requires-trucking')).toBe(true);
  expect(plan.jobProductionPlanSegments).toHaveLength(1);

  const accepted = spawn(plan, () => setRequiresTrucking(plan, false));
  await answer(true);
  await accepted;
  expect(row.flag('requires-trucking')).toBe(false);
  expect(row.many('job-production-plan-segments')).toEqual([]);
  // Otherwise, the plan would still have the group when trucking is on again, but none of its units, and bill nothing.
  expect(row.many('job-production-plan-service-type-unit-of-measure-cohorts')).toEqual([]);
});

test('trucking that goes off cancels the trucks, but none that has worked', async () => {
  const { demo, row, plan, addShift, answer } = await startWithPlan();
  const shift = addShift();
  const card = demo.db.add('time-cards', {
    'tender-job-schedule-shift': demo.db.add('tender-job-schedule-shifts', {
      'job-schedule-shift': shift,
      tender: demo.db.add('broker-tenders', {
        job: row.one('zombie-job'),
        buyer: 'Broker|1',
        seller: 'Trucker|1',
        status: 'accepted',
      }),
    }),
  });

  demo.namesOnlyIncluded = true;
  await expect(spawn(plan, () => setRequiresTrucking(plan, false))).rejects.toThrow('has a time card');
  demo.namesOnlyIncluded = false;
  expect([row.flag('requires-trucking'), shift.get('cancelled-at')]).toEqual([true, null]);

  card.remove();
  const off = spawn(plan, () => setRequiresTrucking(plan, false));
  await answer(true);
  await off;
  expect([row.flag('requires-trucking'), !!shift.get('cancelled-at')]).toEqual([false, true]);
});

test("a project brings its number, but leaves the plan's own name and manager", async () => {
  const { demo, store, plan } = await startWithPlan();
  const project = demo.db.get('projects', 1);
  const wrong = demo.db.add('projects', { name: 'Wrong', 'project-manager': 4 }).id;
  const valuesFor = (jobName: string, projectManagerId: string | null, projectId?: string) =>
    spawn(plan, () => projectValues(store, { projectId, jobName, jobNumber: 'X-7', projectManagerId }, '1'));

  const described = {
    jobName: project.text('name'),
    projectManagerId: project.one('project-manager')?.id ?? null,
  };
  expect(await valuesFor('', null)).toMatchObject(described);
  expect(await valuesFor('Wrong', '4', wrong)).toMatchObject(described);
  expect(await valuesFor('Own', '3')).toEqual({
    projectId: '1',
    jobNumber: project.text('number'),
    developerId: project.one('developer')?.id ?? null,
  });

  project.set({ 'project-manager': null, number: null });
  expect(await valuesFor('Own', '4', wrong)).toMatchObject({ jobNumber: 'X-7', projectManagerId: '4' });

  demo.db.get('projects', wrong).set({ number: 'X-7' });
  await store.find('project', wrong, { reload: true });
  expect(await valuesFor('Own', '4', wrong)).toMatchObject({ jobNumber: null });
});

test.each([
  [null, undefined, true],
  [false, undefined, false],
  [null, false, false],
])(
  "a plan whose implicit approval is %s, and %s by a colleague, is saved with %s after its planner's last had it on",
  async (own, theirs, outcome) => {
    const { app, demo, row, plan, notices } = await startWithPlan({
      planner: 9,
      'enable-implicit-time-card-approval': own,
    });
    addPlan(demo.db.get('job-sites', 1), { planner: 9, 'enable-implicit-time-card-approval': true });

    const state = new ImplicitApprovalDefault(app, { plan });
    state.setUp();
    await waitFor(() => expect(own ?? state.previousPlanSetting).toBe(own ?? true));
    if (theirs !== undefined) row.set({ 'enable-implicit-time-card-approval': theirs });

    plan.notes = 'Bring the small roller.';
    await saveValues(plan);
    await waitFor(() => expect(state.takeDefaultTask.isIdle).toBe(true));
    expect([row.get('enable-implicit-time-card-approval'), notices()]).toEqual([outcome, []]);
  },
);
