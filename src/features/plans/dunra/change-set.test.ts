import { spawn } from '@core/tasks/spawn';
import { Validations } from '@core/validation/validations';
import { addPlan } from '@demo/domains/plans/add-plan';
import { freezeTime } from '@testing/platform-app';
import { startSession } from '@testing/start-session';
import { expect, test, vi } from 'vitest';
import { dryRun } from './apply-as-tried';
import { type ChangeSetDraft, newDraft, rulesOf, valuesOf } from './change-set-draft';
import { ChangeSetOptions } from './change-set-options';
import { followChangeSet } from './follow-change-set';

const FRIDAY = '2031-01-03';

const draftWith = (values: Partial<ChangeSetDraft>): ChangeSetDraft => ({ ...newDraft(FRIDAY), ...values });

async function startRuns() {
  const { store, demo } = await startSession();
  const plan = (values = {}) =>
    addPlan(demo.db.get('job-sites', 1), { 'start-on': FRIDAY, status: 'editing', ...values });

  async function apply(values: Partial<ChangeSetDraft>) {
    const changeSet = store.create('job-production-plan-change-set', {
      ...valuesOf(draftWith(values)),
      customerId: '1',
      shouldPersist: true,
    });
    await changeSet.save();
    demo.finishWork();
    await spawn(changeSet, () => followChangeSet(changeSet));

    return changeSet;
  }

  return { store, db: demo.db, plan, apply };
}

test('a change set that the server never finishes is given up after half an hour', async () => {
  const { store } = await startSession();
  const values = { ...valuesOf(draftWith({})), customerId: '1' };
  const { changeSet } = await spawn(store, () => dryRun(store, values));
  vi.spyOn(changeSet, 'reload').mockReturnValue(changeSet.reload());

  freezeTime();
  const following = spawn(changeSet, () => followChangeSet(changeSet));
  following.wait(() => undefined);
  await vi.advanceTimersByTimeAsync(31 * 60_000);
  expect(following.error).toMatchObject({ message: 'The server has not finished with these plans.' });
});

test('only the changes that are on the form are sent', () => {
  const draft = draftWith({
    kinds: ['planner', 'scheduleLock'],
    changeJobNumberNew: 'taken off again',
    changeNewPlannerId: '3',
    changeNewPlannerNullify: true,
    changeNewIsScheduleLocked: false,
  });

  expect(valuesOf(draft)).toEqual({
    scopeStartOnMin: FRIDAY,
    changeNewPlannerNullify: true,
    changeNewIsScheduleLocked: false,
  });
});

test.each<[string, Partial<ChangeSetDraft>, boolean]>([
  ['no change', {}, false],
  ['half a replacement', { kinds: ['costCode'], changeOldCostCodeId: '1' }, false],
  [
    'a replacement by itself',
    { kinds: ['costCode'], changeOldCostCodeId: '1', changeNewCostCodeId: '1' },
    false,
  ],
  ['half a day', { kinds: ['startOn'], changeNewDaysOffset: 0.5 }, false],
  ['an earlier day', { kinds: ['startOn'], changeNewDaysOffset: -2 }, true],
  ['no planner', { kinds: ['planner'], changeNewPlannerNullify: true }, true],
  ['an unlock', { kinds: ['scheduleLock'], changeNewIsScheduleLocked: false }, true],
])('%s', (_, values, isValid) => {
  const draft = draftWith(values);

  expect(new Validations(draft, () => rulesOf(draft)).isValid).toBe(isValid);
});

test('a move skips the weekend, stays within its scope and reaches the plans that the client holds', async () => {
  const { store, plan, apply } = await startRuns();
  const [moved, other] = [plan(), plan({ status: 'approved' })];
  const held = await store.find('job-production-plan', moved.id);

  const changeSet = await apply({
    scopeStatuses: ['editing'],
    kinds: ['startOn'],
    changeNewDaysOffset: 1,
    changeNewOffsetSkipSaturdays: true,
    changeNewOffsetSkipSundays: true,
  });

  expect([changeSet.didPersist, held.startOn, other.text('start-on')]).toEqual([true, '2031-01-06', FRIDAY]);
});

test('one refused plan, or none at all, does not count as applied', async () => {
  const { plan, apply } = await startRuns();
  const move = { kinds: ['startOn'], changeNewDaysOffset: 1 } as const;
  expect((await apply(move)).didPersist).toBe(false);

  const [free, locked] = [plan(), plan({ 'is-schedule-locked': true })];
  expect([(await apply(move)).didPersist, free.text('start-on')]).toEqual([false, FRIDAY]);

  await apply({ ...move, kinds: ['startOn', 'scheduleLock'], changeNewIsScheduleLocked: false });
  expect(locked.text('start-on')).toBe('2031-01-04');
});

test('a site, the planner and the status change together', async () => {
  const { db, plan, apply } = await startRuns();
  const row = plan();
  const sites = () => row.many('job-production-plan-segments.material-site');
  const [old] = sites();
  const next = db.all('material-sites').find((site) => !sites().includes(site));

  await apply({
    kinds: ['materialSite', 'planner', 'status'],
    changeOldMaterialSiteId: old?.id,
    changeNewMaterialSiteId: next?.id,
    changeNewPlannerId: '1',
    changeNewStatus: 'submitted',
  });

  expect([sites()[0]?.id, row.one('planner')?.id, row.text('status')]).toEqual([next?.id, '1', 'submitted']);
});

test('a material, a cost code, a quality control and an inspector are replaced wherever the plan has them', async () => {
  const { db, plan, apply } = await startRuns();
  const row = plan();
  const [material] = row.many('job-production-plan-material-types');
  const oldType = material?.one('material-type');
  const newType = db.all('material-types').find((type) => type !== oldType);

  material?.set({ 'default-cost-code': 1 });
  const code = db.add('job-production-plan-cost-codes', { 'job-production-plan': row, 'cost-code': 1 });
  const inspector = db.add('job-production-plan-inspectors', { 'job-production-plan-id': row.id, user: 1 });
  const control = db.add('job-production-plan-material-type-quality-control-requirements', {
    'job-production-plan-material-type': material,
    'quality-control-classification': 1,
  });

  await apply({
    kinds: ['materialType', 'costCode', 'qualityControl', 'inspector'],
    changeOldMaterialTypeId: oldType?.id,
    changeNewMaterialTypeId: newType?.id,
    changeOldCostCodeId: '1',
    changeNewCostCodeId: '2',
    changeOldJppMaterialTypeQualityControlClassificationId: '1',
    changeNewJppMaterialTypeQualityControlClassificationId: '2',
    changeOldInspectorId: '1',
    changeNewInspectorId: '2',
  });

  expect(row.many('job-production-plan-segments.material-type')[0]?.id).toBe(newType?.id);
  expect(
    [
      material?.one('default-cost-code'),
      code.one('cost-code'),
      control.one('quality-control-classification'),
      inspector.one('user'),
    ].map((replaced) => replaced?.id),
  ).toEqual(['2', '2', '2', '2']);
});

test('every list of choices has named entries, each once', async () => {
  const { app } = await startSession();
  const options = app.use(ChangeSetOptions);
  const loads = [
    ...['project', 'planner', 'materialSite', 'material_type', 'cost_code'].map(
      (key) => () => options.onPlans('1', key),
    ),
    () => options.costCodes('1'),
    () => options.materialSites('1'),
    () => options.materialTypes('1'),
    () => options.planners('1'),
    () => options.newStatuses(),
    () => options.oldInspectors(),
  ];

  for (const load of loads) {
    const choices = await spawn(options, load);

    expect(choices.length).toBeGreaterThan(0);
    expect(new Set(choices.filter(({ label }) => label).map(({ value }) => value)).size).toBe(choices.length);
  }
});
