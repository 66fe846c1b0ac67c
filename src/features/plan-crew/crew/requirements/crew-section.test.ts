import { spawn } from '@core/tasks/spawn';
import { addMove, addTrip } from '@demo/domains/equipment-moves/add-trip';
import { mayChangeHolder } from '@records/crews/holder-change';
import { flashTexts } from '@testing/flash-texts';
import { startCrews } from '@testing/start-crews';
import { assert, expect, test } from 'vitest';
import { CrewSection, withHolders } from './crew-section';

test('equipment that a movement holds stays assigned unless its position is deleted, and a refused assignment is undone', async () => {
  const { app, db, demo, targetRow, place, load, machine } = await startCrews();
  const row = place(targetRow, machine);
  const move = db.add('equipment-movement-requirements', { equipment: machine, 'inbound-requirement': row });
  const { target, equipment } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'equipment' });

  const endFault = demo.faults.add({
    method: 'PATCH',
    path: '/v1/equipment-requirements',
    status: 422,
    detail: 'Booked',
  });
  for (const requirement of equipment) {
    await section.unAssignTask.perform(requirement);
    await section.assignTask.perform(requirement, '2');
  }

  expect(equipment.map(({ resourceId }) => resourceId)).toEqual([machine.id]);
  expect(flashTexts(app)).toEqual([
    `Cannot unassign resource because it is assigned to a movement requirement : [${move.id}]`,
    'Error assigning: Booked',
  ]);

  endFault();
  await section.deleteTask.perform(withHolders(equipment));
  expect(targetRow.many('equipment-requirements')).toEqual([]);
});

test('a position that a colleague has filled meanwhile stays theirs, until the user has seen that', async () => {
  const { app, targetRow, place, hire, load } = await startCrews();
  const [theirs, ours] = [hire('Laborer', 1), hire('Laborer', 2)];
  const row = place(targetRow, ours, { resource: null });
  const { target, labor } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });
  const [requirement] = labor;
  assert(requirement);

  row.set({ resource: theirs });
  await section.deleteTask.perform(withHolders(labor));
  row.set({ resource: null });
  await requirement.reload({ include: 'resource' });
  row.set({ resource: theirs });
  await section.assignTask.perform(requirement, ours.id);

  expect(row.one('resource')).toBe(theirs);
  expect(flashTexts(app)).toEqual([
    'The position is now filled. Nothing was changed.',
    'Error assigning: The position is now filled.',
  ]);

  await section.assignTask.perform(requirement, ours.id);
  expect(row.one('resource')).toBe(ours);
});

test('an open position is not deleted with the hours that somebody has entered for it', async () => {
  const { app, db, targetRow, place, hire, load } = await startCrews();
  const [worked, unused] = [1, 2].map((user) => place(targetRow, hire('Laborer', user), { resource: null }));
  const { target, labor } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });

  db.add('time-sheets', { subject: worked, status: 'approved' });
  await section.deleteTask.perform(withHolders(labor));
  expect(targetRow.many('labor-requirements')).toEqual([worked]);
  expect(unused?.db.find('labor-requirements', unused.id)).toBeUndefined();
  expect(flashTexts(app)).toEqual(['1 of 2 positions left out: now closed by its time sheet.']);

  const [kept] = section.requirements;
  assert(kept);
  expect(await spawn(app, () => mayChangeHolder(kept, null))).toBe(false);
});

test('nothing is deleted until its resource has been unassigned', async () => {
  const { app, demo, targetRow, place, hire, load } = await startCrews();
  place(targetRow, hire('Laborer', 1));
  const { target, labor } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });

  demo.faults.add({
    method: 'PATCH',
    path: '/v1/labor-requirements',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  await expect(section.deleteTask.perform(withHolders(labor))).rejects.toThrow('Hand 1: Locked');
  expect(section.requirements.map(({ isAssigned }) => isAssigned)).toEqual([true]);

  await section.deleteTask.perform(withHolders(labor));
  expect(targetRow.many('labor-requirements')).toEqual([]);
});

test('whoever deletes the positions of machines reads which lowboys and moves do not follow', async () => {
  const { app, db, sourceRow, targetRow, place, load } = await startCrews();
  const early = '2031-05-13T09:00:00Z';
  const [dispatched, planned] = db.all('equipments').map((machine) => place(targetRow, machine));
  assert(dispatched && planned);
  addTrip([addMove(dispatched, early)]).set({ 'job-production-plan': sourceRow });
  addMove(planned, early);
  db.add('equipment-movement-requirements', {
    broker: 1,
    equipment: planned.one('resource'),
    'outbound-requirement': planned,
    'origin-at-min': '2031-05-14T21:00:00Z',
  });
  const nameOf = (need: typeof planned) => need.one('resource')?.text('nickname');
  const names = [nameOf(dispatched), nameOf(planned)];
  const { target, equipment } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'equipment' });

  await section.deleteTask.perform(withHolders(equipment));
  await expect
    .poll(() => flashTexts(app).slice(-2))
    .toEqual([
      expect.stringMatching(`^A lowboy is still ordered(.|\n)*${names[0]}.*, Mon, May 12$`),
      expect.stringMatching(
        `^These moves are still planned(.|\n)*${names[1]}.*, Tue, May 13\n.*${names[1]}.*, Wed, May 14$`,
      ),
    ]);
});

test('a refused assignment brings in what somebody else has changed', async () => {
  const { app, demo, targetRow, place, hire, load } = await startCrews();
  const row = place(targetRow, hire('Laborer', 1));
  const { target } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });
  await section.loaded.wait();

  row.set({ note: 'Changed meanwhile' });
  demo.faults.add({ method: 'PATCH', path: '/v1/labor-requirements', status: 422, detail: 'Stale' });
  for (const requirement of section.requirements) await section.unAssignTask.perform(requirement);

  await expect.poll(() => section.requirements.map(({ note }) => note)).toEqual(['Changed meanwhile']);
});

test('a requirement is deleted although the page is left while its resource is being unassigned', async () => {
  const { app, demo, targetRow, place, hire, load } = await startCrews();
  place(targetRow, hire('Laborer', 1));
  const { target, labor } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });
  const release = demo.faults.hold({ method: 'PATCH' });

  section.deleteTask.start(withHolders(labor));
  await expect.poll(() => demo.requests.at(-1)?.method).toBe('PATCH');
  section.destroy();
  release();

  await expect.poll(() => targetRow.many('labor-requirements')).toEqual([]);
});

test('a machine is taken off its plan, and positions get their cost class, although the user leaves at once', async () => {
  const { app, db, demo, targetRow, place, load, machine } = await startCrews();
  const row = place(targetRow, machine);
  const { target, equipment } = await load();
  const act = async (start: (section: CrewSection) => void) => {
    const section = new CrewSection(app, { plan: target, resourceType: 'equipment' });
    const release = demo.faults.hold({ method: 'GET' });
    start(section);
    section.destroy();
    release();
  };

  const costClass = db.get('project-cost-classifications', 1);
  await act((section) => {
    section.selection.tick(section.requirements);
    section.setCostClassificationTask.start(costClass.id);
  });
  await expect.poll(() => row.one('project-cost-classification')).toBe(costClass);

  await act((section) => equipment.forEach((each) => section.unAssignTask.start(each)));
  await expect.poll(() => row.one('resource')).toBeUndefined();
});

test('a person is busy under every classification, also when another job covers all of the time', async () => {
  const { app, store, sourceRow, place, hire, load } = await startCrews();
  const [busy, same, free] = [hire('Laborer', 1), hire('Foreman', 1), hire('Laborer', 2)];
  place(sourceRow, busy, { 'start-at': '2031-05-12T00:00:00Z', 'end-at': '2031-05-15T00:00:00Z' });
  const { target } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });
  await section.availability.wait();

  const jobsOf = async ({ id }: { id: string }) => section.otherJobsOf(await store.find('laborer', id));
  expect(await jobsOf(same)).toBeTruthy();
  expect(await jobsOf(same)).toBe(await jobsOf(busy));
  expect(await jobsOf(free)).toBe('');

  sourceRow.set({ status: 'abandoned' });
  const later = new CrewSection(app, { plan: target, resourceType: 'labor' });
  await later.availability.wait();
  expect(later.otherJobsOf(await store.find('laborer', busy.id))).toBe('');
});

test('a person whose other job has moved to a later week is free, also if the store still has the old times', async () => {
  const { app, store, sourceRow, place, hire, load } = await startCrews();
  const laborer = hire('Laborer', 1);
  const row = place(sourceRow, laborer, {
    'start-at': '2031-05-13T12:00:00Z',
    'end-at': '2031-05-13T20:00:00Z',
  });
  const { target } = await load();

  row.set({ 'start-at': '2031-05-20T12:00:00Z', 'end-at': '2031-05-20T20:00:00Z' });
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });
  await section.availability.wait();

  expect(section.otherJobsOf(await store.find('laborer', laborer.id))).toBe('');
});

test('a person whom a colleague has booked meanwhile can be added all the same after the refusal', async () => {
  const { app, store, sourceRow, targetRow, place, hire, load } = await startCrews();
  const laborer = hire('Laborer', 2);
  const { target } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'labor' });
  await section.availability.wait();
  const resource = await store.find('laborer-for-selection', laborer.id, {
    include: 'user,labor-classification',
  });
  const add = () => section.addAndAssignRequirementTask.perform(resource, !!section.otherJobsOf(resource));

  place(sourceRow, laborer, { 'start-at': '2031-05-12T00:00:00Z', 'end-at': '2031-05-15T00:00:00Z' });
  await expect(add()).rejects.toThrow();
  await expect.poll(() => section.otherJobsOf(resource)).toBeTruthy();

  await add();
  expect(targetRow.many('labor-requirements').map((row) => row.one('resource'))).toEqual([laborer]);
});

test.each([
  ['that the branch lends to the customer', 'customer.broker', false],
  ["of the customer's own, whose planner may not read the branch's absences,", 'customer', true],
])('a machine %s is unavailable while it is out of service', async (_case, owner, isBranchRefused) => {
  const { app, db, demo, load } = await startCrews();
  if (isBranchRefused) demo.faults.add({ path: /resource-unavailabilities.*Broker/, status: 403 });
  const machine = db.add('equipments', { organization: db.get('job-sites', 1).one(owner) });
  db.add('resource-unavailabilities', {
    resource: machine,
    'start-at': '2031-05-12T12:00:00Z',
    'end-at': '2031-05-14T12:00:00Z',
  });
  const { target } = await load();
  const section = new CrewSection(app, { plan: target, resourceType: 'equipment' });

  await section.availability.wait();
  expect(section.unavailabilityOf({ resourceIdentifier: machine.id })).toBeDefined();
});
