import { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { Store } from '@data/store/store';
import type { Values } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { KINDS_OF_WORK } from '@demo/domains/plans/kinds-of-work';
import { sortBy } from '@lib/lists/sort-by';
import { UiStorage } from '@platform/storage/ui-storage';
import { startServices } from '@testing/start-services';
import { when } from 'mobx';
import { expect, test } from 'vitest';
import { PlanSelections } from './filters/plan-selections';
import { PlanList } from './plan-list';
import type { PlanListScope } from './plan-list-scope';

const DAY = '2020-06-10';

/** Opens a branch's list on a day for which the demo server has no plans yet. */
async function start(scope: Partial<PlanListScope> = {}) {
  const { app, demo } = await startServices();
  const owner = new Owner(app);
  const selections = new PlanSelections();
  const whole: PlanListScope = {
    organizationModelName: 'broker',
    organizationId: '1',
    startOn: DAY,
    endOn: undefined,
    search: undefined,
    isSearchingAllDays: false,
    ...scope,
  };
  const source = { scope: whole };
  const list = new PlanList(owner, source, selections);

  const run = (work: () => Flow<unknown>) => spawn(owner, work);
  const add = (name: string, values: Values = {}, work: keyof typeof KINDS_OF_WORK = 'paving') =>
    addPlan(
      demo.db.get('job-sites', 1),
      { 'job-name': name, 'start-on': DAY, ...values },
      KINDS_OF_WORK[work],
    );
  const names = () =>
    list.plansByDate.map((day) => [day.startOn, ...day.jobProductionPlans.map((plan) => plan.jobName)]);

  return { app, demo, source, list, selections, run, add, names, load: () => run(() => list.loadPlans()) };
}

test('days run forward and their plans backward, with the night before carried over', async () => {
  const { add, load, names } = await start({ endOn: '2020-06-12' });
  add('Early');
  add('Late', { 'start-time': '09:00' });
  add('Overnight', { 'start-on': '2020-06-09' }, 'night');
  add('Last Day', { 'start-on': '2020-06-12' });
  add('Too Late', { 'start-on': '2020-06-13' });

  await load();

  expect(names()).toEqual([
    [DAY, 'Late', 'Early', 'Overnight'],
    ['2020-06-12', 'Last Day'],
  ]);
});

test.each([
  [undefined, 20],
  [{ q: 'zinnia' }, 100],
])('later pages come below the first, when searching for %j', async (search, firstCount) => {
  const { add, load, list } = await start({ endOn: '2020-06-11', search });
  for (let number = 0; number < 110; number++)
    add('Zinnia', { 'start-on': number % 2 ? DAY : '2020-06-11', 'start-time': `0${5 + (number % 5)}:00` });
  const ids = () => list.plansByDate.flatMap((day) => day.jobProductionPlans.map(({ id }) => id));

  const loading = load();
  await when(() => ids().length > 0);
  const firstPage = ids();
  await loading;

  expect([firstPage.length, ids().length]).toEqual([firstCount, 110]);
  expect(ids().slice(0, firstCount)).toEqual(firstPage);
});

test.each([undefined, '2020-06-12'])(
  'a plan that has been moved, abandoned or deleted leaves on the next load, also of other days (until %s)',
  async (endOn) => {
    const { source, add, load, names } = await start();
    const [moved, abandoned, deleted] = [add('Moved'), add('Abandoned'), add('Deleted'), add('Kept')];
    await load();

    moved.set({ 'start-on': '2020-07-01' });
    abandoned.set({ status: 'abandoned' });
    deleted.remove();
    source.scope = { ...source.scope, endOn };
    await load();

    expect(names()).toEqual([[DAY, 'Kept']]);
  },
);

test('a search spans all days, most recent first', async () => {
  const { add, load, names } = await start({
    search: { q: 'zinnia', reference_data: 'po|7' },
    isSearchingAllDays: true,
  });
  add('Zinnia 1', { 'start-on': '2019-01-01', 'reference-data': { po: '7' }, status: 'abandoned' });
  add('Zinnia 2', { 'reference-data': { po: '7' } });
  add('Zinnia 3', { 'reference-data': { po: '8' } });

  await load();

  expect(names()).toEqual([
    [DAY, 'Zinnia 2'],
    ['2019-01-01', 'Zinnia 1'],
  ]);
});

test.each([
  [{ statuses: 'approved' }, ['Paving']],
  [{ planners: '1' }, ['Paving']],
  [{ planners: '1,2' }, ['Paving', 'Stone', 'Patches']],
  [{ planners: '1,9' }, ['Paving']],
  [{ customers: '-1,1' }, []],
  [{ others: 'notPatching,hasNotShifts' }, ['Paving', 'Stone']],
  [{ colorHex: '#ef4444' }, ['Stone']],
  [{ ticketMaker: 'user' }, ['Stone']],
])('the selection %j keeps %j', async (params, kept) => {
  const { add, load, list, selections } = await start();
  add('Paving', { status: 'approved', planner: 1 });
  add('Stone', { planner: 2, 'explicit-color-hex': '#ef4444' }, 'stone')
    .one('job-production-plan-material-sites')
    ?.set({ 'default-ticket-maker': 'user' });
  add('Patches', { planner: null }, 'patching');
  await load();

  for (const [name, value] of Object.entries(params)) selections.params.changeParam(name, value);

  expect(sortBy(list.filters.filteredJobProductionPlans, 'id').map((plan) => plan.jobName)).toEqual(kept);
});

test('"Unapproved Time Cards" keeps the plans with a card that is still open', async () => {
  const { demo, load, list, selections } = await start({ startOn: '2000-01-01', endOn: '2100-01-01' });
  const [card] = demo.db.all('time-cards');
  for (const other of demo.db.all('time-cards'))
    other.set({ status: other === card ? 'submitted' : 'approved' });
  await load();

  selections.toggleFlag('hasUnapprovedTimeCards');

  expect(list.filters.filteredJobProductionPlans.map(({ id }) => id)).toEqual([
    card?.one('tender-job-schedule-shift.job-schedule-shift.job.job-production-plan')?.id,
  ]);
});

test('a flag replaces its opposite, also when the address is left alone', () => {
  const selections = new PlanSelections();

  for (const attribute of ['hasShifts', 'hasNotMaterials', 'hasMaterials']) selections.toggleFlag(attribute);
  expect(selections.selected('others')).toEqual(['hasShifts', 'hasMaterials']);

  selections.toggleFlag('hasMaterials');
  expect(selections.selected('others')).toEqual(['hasShifts']);
});

test('selections without an option are dropped, but not when the options cannot be had', async () => {
  const { add, run, demo, list, selections } = await start();
  const siteId = add('Paving').one('job-production-plan-material-sites.material-site')?.id;
  selections.set('sites', ['1-J', '2-J', `${siteId}-M`]);
  selections.set('customers', ['-2', '3']);

  demo.faults.add({ path: '/v1/model-filter-infos', status: 422, detail: 'Refused', times: 1 });
  await run(() => list.loadFilterOptions());
  expect(selections.selected('sites')).toHaveLength(3);

  await run(() => list.loadFilterOptions());
  expect(selections.serverFilter).toEqual({ job_site: '1', material_site: siteId });
  expect(selections.rejectedCustomerIds).toEqual(['2']);
});

test("the device's defaults fill empty selections, with the branch's own business units only", async () => {
  const { app, run, list, selections } = await start();
  app.use(UiStorage).set('defaultSelectedBusinessUnits', ['1', '999']);
  app.use(UiStorage).set('defaultSelectedUltimateMaterialTypes', ['Asphalt']);
  selections.set('materialTypes', ['Stone']);

  await run(() => list.filters.selectDefaults('1'));

  expect(selections.serverFilter).toEqual({ business_unit: '1', ultimate_material_types: 'Stone' });
});

test('only stoppages that have ended count against the planned minutes', async () => {
  const { app, add, load, list } = await start();
  add('Paving');
  await load();

  const stoppage = (minutes: number, endAt: string | null) => ({
    start_at: DAY,
    end_at: endAt,
    impact_minutes: minutes,
  });
  const detector = app.use(Store).create('job-production-plan-list.production-incident-detector', {
    jobProductionPlan: list.jobProductionPlans[0],
    incidents: [
      stoppage(70, '2020-06-10T14:00:00Z'),
      stoppage(35, '2020-06-10T16:00:00Z'),
      stoppage(99, null),
    ],
  });

  expect(detector.impactOnPlannedDuration).toBe(0.25);
});
