import { spawn } from '@core/tasks/spawn';
import { flashTexts } from '@testing/flash-texts';
import { startCrews } from '@testing/start-crews';
import { expect, test } from 'vitest';
import { crewOf } from '../plan-crew';
import { copyCrew, type CopyOptions } from './copy-crew';
import { CrewCopy } from './crew-copy';
import { proposeAssignments } from './propose-assignments';

const usual = { isCopyingTimings: false, isValidatingOverlapping: true, skipExistingAssignments: false };

async function copy({ load }: Awaited<ReturnType<typeof startCrews>>, options: Partial<CopyOptions>) {
  const { source, target } = await load();

  return await spawn(target, () =>
    copyCrew({ source, targets: [target], requirements: crewOf(source), ...usual, ...options }),
  );
}

test('a copy brings timings, credentials and operators, and can skip what is there', async () => {
  const crews = await startCrews();
  const { db, sourceRow, targetRow, place, hire, machine } = crews;
  sourceRow.set({ 'default-crew-requirement-start-at-offset-minutes': -15 });
  targetRow.set({ 'is-managing-crew-requirements': false });

  const operator = place(sourceRow, hire('Operator', 1), {
    'start-at': '2031-05-12T11:30:00Z',
    'end-at': '2031-05-12T19:30:00Z',
  });
  const credential = db.add('user-credential-classifications', { name: 'Paver ticket' });
  db.add('crew-requirement-credential-classifications', {
    'crew-requirement': operator,
    'credential-classification': credential,
  });
  place(sourceRow, machine, { 'labor-requirement': operator });

  expect(await copy(crews, { isCopyingTimings: true })).toEqual({ wantedCount: 2, refusals: [] });
  expect(await copy(crews, { skipExistingAssignments: true })).toEqual({ wantedCount: 0, refusals: [] });

  const labor = targetRow.many('labor-requirements');
  expect(labor.map((row) => [row.get('start-at'), row.get('end-at')])).toEqual([
    ['2031-05-13T12:30:00.000Z', '2031-05-13T20:30:00.000Z'],
  ]);
  expect(labor[0]?.one('crew-requirement-credential-classifications.credential-classification')).toBe(
    credential,
  );
  expect(
    targetRow
      .many('equipment-requirements')
      .map((row) => [row.one('labor-requirement')?.id, row.get('start-at')]),
  ).toEqual([[labor[0]?.id, null]]);
  expect(targetRow.number('default-crew-requirement-start-at-offset-minutes')).toBe(-15);
  // Otherwise, the plan would not show its new crew.
  expect(targetRow.flag('is-managing-crew-requirements')).toBe(true);
});

test.each([
  ['from a template', 'source', '07:00', '06:30', '13T07:30'],
  ['from a template for nights', 'source', '20:00', '00:30', '13T12:30'],
  ['to a template', 'target', '08:00', '06:30', '12T07:30'],
] as const)('a copy %s brings timings, too', async (_, side, start, calledAt, copiedAt) => {
  const crews = await startCrews();
  const { sourceRow, targetRow, place, hire } = crews;
  const template = { source: sourceRow, target: targetRow }[side];
  template.set({ 'is-template': true, 'start-on': null, 'start-time': start });
  place(sourceRow, hire('Operator', 1), { 'start-at': `2031-05-12T${calledAt}:00-05:00` });

  await copy(crews, { isCopyingTimings: true });

  const [operator] = targetRow.many('labor-requirements');
  expect(new Date(operator?.text('start-at') ?? '')).toEqual(new Date(`2031-05-${copiedAt}:00-05:00`));
});

test('a template adds only the open positions that the plan lacks, whoever fills its own', async () => {
  const crews = await startCrews();
  const { sourceRow, targetRow, place, hire } = crews;
  const hand = hire('Laborer', 1);
  for (const _ of [1, 2, 3]) place(sourceRow, hand, { resource: null });
  place(targetRow, hand);
  place(targetRow, hand, { resource: null });

  for (const wantedCount of [1, 0])
    expect(await copy(crews, { skipExistingAssignments: true })).toEqual({ wantedCount, refusals: [] });
  expect(targetRow.many('labor-requirements')).toHaveLength(3);
});

test('each copied machine keeps an operator of its own, although nobody fills their positions yet', async () => {
  const crews = await startCrews();
  const { sourceRow, targetRow, place, hire, machine } = crews;
  const operator = hire('Operator', 1);
  for (const _ of [1, 2])
    place(sourceRow, machine, {
      resource: null,
      'labor-requirement': place(sourceRow, operator, { resource: null }),
    });

  expect((await copy(crews, {})).refusals).toEqual([]);
  const operatorIds = targetRow.many('equipment-requirements').map((row) => row.one('labor-requirement')?.id);
  expect(new Set(operatorIds)).toEqual(new Set(targetRow.many('labor-requirements').map(({ id }) => id)));
  expect(operatorIds).toHaveLength(2);
});

test('a double booking leaves a labor position open and drops the equipment', async () => {
  const crews = await startCrews();
  const { sourceRow, targetRow, place, hire, machine } = crews;
  targetRow.set({ 'start-on': sourceRow.get('start-on') });
  place(sourceRow, hire('Laborer', 1));
  place(sourceRow, machine);

  expect((await copy(crews, {})).refusals).toHaveLength(2);
  expect(targetRow.many('labor-requirements').map((row) => row.one('resource'))).toEqual([undefined]);
  expect(targetRow.many('equipment-requirements')).toEqual([]);
});

test('a plan that cannot show a crew gets none, and is named', async () => {
  const crews = await startCrews();
  const { demo, sourceRow, targetRow, place, hire } = crews;
  place(sourceRow, hire('Laborer', 1));
  targetRow.set({ 'is-managing-crew-requirements': false });

  demo.faults.add({ method: 'PATCH', path: '/v1/job-production-plans', status: 422, detail: 'Not now' });
  const { refusals } = await copy(crews, {});
  expect(refusals).toEqual([{ detail: expect.stringMatching(/: Not now$/) }]);
  expect(targetRow.many('labor-requirements')).toEqual([]);
});

test('the notice after a copy has a line for each person that a plan did not get', async () => {
  const { app, sourceRow, targetRow, place, hire, load } = await startCrews();
  targetRow.set({ 'start-on': sourceRow.get('start-on') });
  for (const user of [1, 2]) place(sourceRow, hire('Laborer', user));

  const { source, target } = await load();
  const crewCopy = new CrewCopy(app, { plan: target, source, onClose: () => {} });
  crewCopy.setUp();
  await crewCopy.copyRequirementsTask.perform();

  expect(flashTexts(app)).toEqual([
    expect.stringMatching(/^Some of the crew could not be copied:\nHand 1: .*\.\nHand 2: .*\.$/),
  ]);
});

test('nothing is copied when the equipment of a plan cannot be loaded', async () => {
  const { demo, sourceRow, targetRow, place, hire, load } = await startCrews();
  place(sourceRow, hire('Laborer', 1));
  const { source, target } = await load();

  demo.faults.add({ method: 'GET', path: '/v1/equipment-requirements', status: 403, detail: 'Not now' });
  const copying = spawn(target, () =>
    copyCrew({ source, targets: [target], requirements: crewOf(source), ...usual }),
  );

  await expect(copying).rejects.toThrow('Not now');
  expect(targetRow.many('labor-requirements')).toEqual([]);
});

test('open positions are offered the last of their classification first', async () => {
  const { sourceRow, targetRow, place, hire, load } = await startCrews();
  for (const user of [1, 2, 3]) place(sourceRow, hire('Laborer', user));

  const own = hire('Laborer', 4);
  for (const resource of [null, own, null, null]) place(targetRow, own, { resource });

  const { source, target } = await load();
  expect(proposeAssignments(target, source).map(({ proposed }) => proposed?.nickname)).toEqual([
    'Hand 3',
    undefined,
    'Hand 1',
    undefined,
  ]);
});

test('somebody who is on the plan already is not proposed for a second position', async () => {
  const { sourceRow, targetRow, place, hire, load } = await startCrews();
  const [first, second, third] = [1, 2, 3].map((user) => hire('Laborer', user));
  for (const hand of [first, second, third]) place(sourceRow, hand);
  for (const resource of [second, first, null]) place(targetRow, first, { resource });

  const { source, target } = await load();
  expect(proposeAssignments(target, source).map(({ proposed }) => proposed?.nickname)).toEqual([
    undefined,
    undefined,
    'Hand 3',
  ]);
});

test('a copied crew takes the open positions first, and gets new ones for the rest', async () => {
  const { app, db, sourceRow, targetRow, place, hire, machine, load } = await startCrews();
  const hands = [1, 2, 3].map((user) => hire('Operator', user));
  const [operator] = hands.map((hand) => place(sourceRow, hand));
  place(sourceRow, machine, { 'labor-requirement': operator });
  const open = place(targetRow, hands[0], { resource: null, note: 'Bring the long screed' });
  place(targetRow, machine, { resource: null });

  const { source, target } = await load();
  const crewCopy = new CrewCopy(app, { plan: target, onClose: () => {} });
  crewCopy.selectSource(source);
  await crewCopy.copyRequirementsTask.perform();

  expect(targetRow.many('labor-requirements').map((row) => row.one('resource'))).toEqual(hands);
  expect(open.text('note')).toBe('Bring the long screed');
  const machines = db.where('equipment-requirements', { 'job-production-plan': targetRow });
  expect(machines.map((row) => [row.one('resource'), row.one('labor-requirement')])).toEqual([
    [machine, open],
  ]);
});

test('a crew that is copied twice gets no open positions beside the filled ones', async () => {
  const { app, sourceRow, targetRow, place, hire, load } = await startCrews();
  const hand = hire('Laborer', 1);
  place(sourceRow, hand);

  for (const _ of [1, 2]) {
    const { source, target } = await load();
    const crewCopy = new CrewCopy(app, { plan: target, source, onClose: () => {} });
    crewCopy.setUp();
    await crewCopy.copyRequirementsTask.perform();
  }

  expect(targetRow.many('labor-requirements.resource')).toEqual([hand]);
  expect(targetRow.many('labor-requirements')).toHaveLength(1);
});

test('whoever a colleague has assigned meanwhile keeps the position', async () => {
  const { app, sourceRow, targetRow, place, hire, load } = await startCrews();
  for (const user of [1, 2]) place(sourceRow, hire('Laborer', user));
  const colleaguesChoice = hire('Laborer', 4);
  for (const _ of [1, 2]) place(targetRow, colleaguesChoice, { resource: null });

  const { source, target } = await load();
  const crewCopy = new CrewCopy(app, { plan: target, source, onClose: () => {} });
  crewCopy.setUp();
  const [first, second] = targetRow.many('labor-requirements');
  first?.set({ resource: colleaguesChoice });
  await crewCopy.applyAssignmentsTask.perform();

  expect(first?.one('resource')).toBe(colleaguesChoice);
  expect(second?.one('resource')).toBeDefined();
});
