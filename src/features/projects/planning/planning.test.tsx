import { spawn } from '@core/tasks/spawn';
import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import type { Estimate } from '@records/project-estimates/project-estimate';
import { screen, waitFor, within } from '@testing-library/react';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { daysToPlan, proposedEndDate } from './days-to-plan';
import { PlannedDay } from './planned-day';

const WEEKEND_OFF = { skipSaturdays: true, skipSundays: true };
const WHOLE_WEEK = { skipSaturdays: false, skipSundays: false };

test.each([
  ['50 of 100 from a Friday, without the weekend', '2026-06-05', 100, 50, WEEKEND_OFF, '2026-06-09'],
  ['40 of 90', '2026-06-01', 90, 40, WHOLE_WEEK, '2026-06-04'],
  ['a tenth a day of a lump sum with 70% planned', '2026-06-01', 1 - 0.7, 0.1, WHOLE_WEEK, '2026-06-04'],
  ['nothing a day', '2026-06-01', 90, 0, WHOLE_WEEK, undefined],
  ['no bid', '2026-06-01', null, 40, WHOLE_WEEK, undefined],
  ['more planned than bid', '2026-06-01', -90, 40, WHOLE_WEEK, undefined],
])('the last day: %s', (_, startDate, remaining, perDay, daysOff, expected) => {
  expect(proposedEndDate(startDate, { remaining, perDay, ...daysOff })).toBe(expected);
});

test('days off are left out, and an end before the start has no days', () => {
  expect(daysToPlan('2026-06-05', '2026-06-09', WEEKEND_OFF)).toEqual([
    '2026-06-05',
    '2026-06-08',
    '2026-06-09',
  ]);
  expect(daysToPlan('2026-06-05', '2026-06-01', WHOLE_WEEK)).toEqual([]);
});

test('a quantity that comes as text is not taken for another than the same number in the phases', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare({ db }) {
      for (const row of db.all('project-revenue-item-quantity-estimates'))
        row.set({ estimate: { mean: String((row.get('estimate') as Estimate).mean) } });
    },
  });

  await screen.findAllByText(/\d of [\d,]+ tons in phases/);
  expect(screen.queryByText(/([\d,]+) of \1 \w+ in phases/)).toBeNull();
});

type App = Awaited<ReturnType<typeof startApp>>;

const patchingOf = (db: Row['db']) =>
  db
    .where('project-revenue-items', { description: 'Pavement Patching' })[0]
    ?.many('project-phase-revenue-items')[0] as Row;

/**
 * Opens the planning page. The tested item has 170 tons bid in its first phase and 400 tons in all. It is on no plan, unless
 * `quantityInMay` is given.
 */
async function openPatching(quantityInMay = 0) {
  const app = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare({ db }) {
      if (quantityInMay > 0)
        db.add('job-production-plan-project-phase-revenue-items', {
          'job-production-plan': addPlan(db.get('job-sites', 1), { project: 1, 'start-on': '2026-05-13' }),
          'project-phase-revenue-item': patchingOf(db),
          quantity: quantityInMay,
        });
    },
  });
  const phaseItem = patchingOf(app.demo.db);
  await screen.findByRole('link', { name: /Pavement Patching/ });

  return { app, phaseItem, plans: () => phaseItem.many('job-production-plan-project-phase-revenue-items') };
}

const dialog = () => within(screen.getByRole('dialog'));

async function openDay({ user }: App, index: number) {
  await user.click(
    screen.getAllByRole('button', { name: /^Plan Pavement Patching on/ })[index] as HTMLElement,
  );
  const newPlan = await dialog().findByRole('radio', { name: 'New plan' });
  await user.click(newPlan);
}

async function fill({ user }: App, name: string, text: string) {
  const input = await dialog().findByRole('textbox', { name });
  await user.clear(input);
  if (text) await user.paste(text);
}

const save = ({ user }: App, label = 'Create') => user.click(dialog().getByRole('button', { name: label }));

test.each([
  { end: 'chosen', days: ['2026-06-08', '2026-06-09', '2026-06-10'] },
  // A proposed end must not become earlier when some of its days are planned.
  { end: 'proposed', days: ['2026-06-08', '2026-06-09', '2026-06-10', '2026-06-11', '2026-06-12'] },
])(
  'a refused copy is named, and a second save makes only that one, up to the $end end',
  async ({ end, days }) => {
    const { app, plans } = await openPatching();
    const { db, faults } = app.demo;
    const before = db.all('job-production-plans').length;

    await openDay(app, 1);
    await app.user.click((await dialog().findAllByRole('button', { name: / · / }))[0] as HTMLElement);
    await fill(app, 'Share of the bid', '50');
    await app.user.click(dialog().getByRole('switch', { name: 'Plan several days' }));
    await waitFor(() => expect(dialog().getByLabelText('Days to plan').textContent).toMatch(/^5 plans/));
    if (end === 'chosen') await fill(app, 'Last day', '2026-06-10');

    faults.add({
      method: 'POST',
      path: '/v1/job-production-plan-duplications',
      status: 422,
      detail: 'Day is closed',
      times: 1,
    });
    await save(app);
    await dialog().findByText('Mon, Jun 8: Day is closed');
    expect(plans().map((row) => row.number('quantity'))).toEqual(days.slice(1).map(() => 85));

    await save(app);
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

    expect(new Set(plans().map((row) => row.one('job-production-plan')?.text('start-on')))).toEqual(
      new Set(days),
    );
    expect(db.all('job-production-plans')).toHaveLength(before + days.length);
    expect(plans().every((row) => row.one('job-production-plan.project')?.id === '1')).toBe(true);
    expect(screen.getAllByRole('textbox', { name: /^Planned quantity/ }).length).toBeGreaterThanOrEqual(3);
  },
);

test('work can be planned although the estimates cannot be loaded', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare: ({ faults }) => faults.add({ path: '/v1/project-estimate-sets', status: 500 }),
  });
  await screen.findByText('The estimates could not be loaded');
  await screen.findByRole('link', { name: /Pavement Patching/ });
  expect(screen.queryByText('Bid', { selector: 'dt' })).toBeNull();
  expect(screen.getAllByRole('textbox', { name: /^Planned quantity/ })).not.toEqual([]);

  demo.faults.clear();
  await user.click(screen.getByRole('button', { name: 'Try again' }));
  expect(await screen.findAllByText('Bid', { selector: 'dt' })).not.toEqual([]);
});

test('a new project leads from its plans to the planning, and on to the revenue items', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { id } = demo.db.add('projects', { name: 'Elm Street', broker: 1 });
  const follow = async (name: string) =>
    user.click(await within(await screen.findByRole('main')).findByRole('link', { name }));

  await visit(`/browse/branches/1/projects/${id}/plans`);
  await follow('Revenue Item Planning');
  await follow('Revenue Items');

  await screen.findByRole('button', { name: 'New Revenue Item' });
});

test('where there is no plan to copy yet, the user reads how to make the first one', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare({ db }) {
      for (const plan of db.all('job-production-plans')) plan.remove();
    },
  });
  const [day] = await screen.findAllByRole('button', { name: /^Plan Pavement Patching on/ });
  await user.click(day as HTMLElement);

  await dialog().findByText(/^A new plan copies an earlier one\. Make the project’s first plan/);
});

test('the next week can be planned, and from there the one before', async () => {
  const { app } = await openPatching();
  const firstDay = () => screen.getAllByRole('button', { name: /^Plan Pavement Patching on/ })[0];

  expect(firstDay()).toHaveAccessibleName(/on Jun 7$/);
  await app.user.click(screen.getByRole('button', { name: 'Next week' }));
  await waitFor(() => expect(firstDay()).toHaveAccessibleName(/on Jun 14$/));
  await app.user.click(screen.getByRole('button', { name: 'Previous week' }));
  await waitFor(() => expect(firstDay()).toHaveAccessibleName(/on Jun 7$/));
});

test('an item is planned along only once', async () => {
  const { app, plans } = await openPatching();
  const planAlong = () => screen.getAllByRole('button', { name: 'Plan Along' })[0];
  await app.user.click(planAlong() as HTMLElement);
  expect(planAlong()).toHaveAttribute('aria-pressed', 'true');

  await openDay(app, 3);
  await dialog().findByText('Planned along with it');
  await app.user.click((await dialog().findAllByRole('button', { name: / · / }))[0] as HTMLElement);
  await fill(app, 'Share of the bid', '50');
  await dialog().findByText('85 tons');
  await dialog().findByText('1,800 tons');
  await save(app);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  const items = plans()[0]
    ?.one('job-production-plan')
    ?.many('job-production-plan-project-phase-revenue-items');
  expect(items).toHaveLength(2);
  expect(planAlong()).toHaveAttribute('aria-pressed', 'false');
});

test('an item stays marked after plans of several days, which leave it out', async () => {
  const { app, plans } = await openPatching();
  const planAlong = () => screen.getAllByRole('button', { name: 'Plan Along' })[0];
  await app.user.click(planAlong() as HTMLElement);

  await openDay(app, 1);
  await app.user.click((await dialog().findAllByRole('button', { name: / · / }))[0] as HTMLElement);
  await fill(app, 'Share of the bid', '50');
  await app.user.click(dialog().getByRole('switch', { name: 'Plan several days' }));
  await fill(app, 'Last day', '2026-06-09');
  await save(app);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  expect(plans()).toHaveLength(2);
  expect(planAlong()).toHaveAttribute('aria-pressed', 'true');
});

test('fewer days are proposed where other weeks have planned half of the item', async () => {
  const { app } = await openPatching(200);

  await openDay(app, 1);
  await fill(app, 'Share of the bid', '50');
  await app.user.click(dialog().getByRole('switch', { name: 'Plan several days' }));

  await waitFor(() => expect(dialog().getByLabelText('Days to plan').textContent).toMatch(/^4 plans/));
  dialog().getByText('340 tons in all. The bid has 200 tons that are not planned yet.');
});

test('a share is typed digit by digit, and one that is emptied stays as it was', async () => {
  const { app } = await openPatching();
  await openDay(app, 1);
  const input = await dialog().findByRole<HTMLInputElement>('textbox', { name: 'Share of the bid' });

  // 7% of the bid are 11.9 tons. Worked out from these tons, the share would be slightly more than 7%.
  await app.user.type(input, '75{Tab}');
  expect(input.value).toBe('75');

  await app.user.type(input, '{Backspace}{Backspace}{Tab}');
  expect(input.value).toBe('75');
});

test('what a plan has of an item already is changed, not doubled', async () => {
  const app = await startApp({ as: 'planner', at: '/browse/branches/1/projects/1/revenue-item-planning' });
  const planItems = () => app.demo.db.all('job-production-plan-project-phase-revenue-items');
  const [quantity] = await screen.findAllByRole('textbox', { name: /^Planned quantity/ });
  const day = within(quantity?.closest('li') as HTMLElement);
  const [plan] = day.getAllByRole('link');
  const before = planItems().length;

  await app.user.click(day.getByRole('button', { name: /^Plan / }));
  const name = (text: string) => text.startsWith(plan?.textContent ?? '-');
  await app.user.click(await dialog().findByRole('button', { name }));
  await fill(app, 'Share of the bid', '1');
  await save(app, 'Save');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  expect(planItems()).toHaveLength(before);
  expect(app.demo.requests.findLast(({ method }) => method !== 'GET')?.method).toBe('PATCH');
});

test('two plans of a job on one day are told apart by their start, and each proposes its own share', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare({ db }) {
      for (const [startTime, quantity] of [
        ['07:00', 85],
        ['19:00', 17],
      ] as const)
        db.add('job-production-plan-project-phase-revenue-items', {
          'job-production-plan': addPlan(db.get('job-sites', 1), {
            project: 1,
            'job-name': 'Heron Bridge',
            'start-time': startTime,
          }),
          'project-phase-revenue-item': patchingOf(db),
          quantity,
        });
    },
  });
  const [planned] = await screen.findAllByRole('textbox', { name: /^Planned quantity on Heron Bridge/ });
  const day = within(planned?.closest('li') as HTMLElement);
  await user.click(day.getByRole('button', { name: /^Plan / }));
  const share = () => dialog().getByRole('textbox', { name: 'Share of the bid' });

  await user.click(await dialog().findByRole('button', { name: /^Heron Bridge.*7:00 AM/ }));
  expect(share()).toHaveValue('50');
  await user.click(dialog().getByRole('button', { name: /^Heron Bridge.*7:00 PM/ }));
  expect(share()).toHaveValue('10');
  await user.clear(share());
  await user.click(dialog().getByRole('button', { name: /^Heron Bridge.*7:00 AM/ }));
  expect(share()).toHaveValue('50');
});

test('a plan proposes its own quantity of the item, or else exactly the share that it has of another', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare({ db }) {
      const patching = patchingOf(db);
      const other = patching
        .one('project-phase')
        ?.many('project-phase-revenue-items')
        .find(({ id }) => id !== patching.id) as Row;
      for (const each of other.many('quantity-estimates')) each.set({ estimate: { mean: 170 } });

      const planAt = (startTime: string) =>
        addPlan(db.get('job-sites', 1), { project: 1, 'job-name': 'Heron Bridge', 'start-time': startTime });
      const morning = planAt('07:00');
      for (const [plan, item, quantity] of [
        [morning, other, 85],
        [morning, patching, 21],
        [planAt('19:00'), other, 2.55],
      ] as const)
        db.add('job-production-plan-project-phase-revenue-items', {
          'job-production-plan': plan,
          'project-phase-revenue-item': item,
          quantity,
        });
    },
  });
  await user.click(await screen.findByRole('button', { name: 'Plan Pavement Patching on Jun 10' }));
  const share = () => dialog().getByRole('textbox', { name: 'Share of the bid' });

  await user.click(await dialog().findByRole('button', { name: /^Heron Bridge.*7:00 PM/ }));
  expect(share()).toHaveValue('1.5');
  await user.click(dialog().getByRole('button', { name: /^Heron Bridge.*7:00 AM/ }));
  expect(share()).toHaveValue('12.35');

  await user.click(dialog().getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const quantities = patchingOf(demo.db).many('job-production-plan-project-phase-revenue-items');
  expect(quantities.map((row) => row.number('quantity'))).toEqual([21]);
});

test('what a colleague has put on the plan meanwhile is replaced only on purpose, and never doubled', async () => {
  const { demo, store } = await startSession();
  const row = patchingOf(demo.db);
  const otherRow = demo.db.all('project-phase-revenue-items').find(({ id }) => id !== row.id) as Row;
  const plan = addPlan(demo.db.get('job-sites', 1), { project: 1 });
  const find = (id: string) =>
    store.find('project-phase-revenue-item', id, {
      include: 'job-production-plan-project-phase-revenue-items.job-production-plan,project-revenue-item',
    });
  const entries = [
    { item: await find(otherRow.id), quantity: '10' },
    { item: await find(row.id), quantity: '60' },
  ];
  const theirs = demo.db.add('job-production-plan-project-phase-revenue-items', {
    'job-production-plan': plan,
    'project-phase-revenue-item': row,
    quantity: 40,
  });
  const day = new PlannedDay('2030-06-03', store);
  const save = () => spawn(store, () => day.fill(plan.id, entries));

  await expect(save()).rejects.toThrow(/^Somebody else has planned 40 of .*Pavement Patching/);
  expect(plan.many('job-production-plan-project-phase-revenue-items')).toEqual([theirs]);
  expect(theirs.number('quantity')).toBe(40);

  await save();
  expect(row.many('job-production-plan-project-phase-revenue-items')).toEqual([theirs]);
  expect(theirs.number('quantity')).toBe(60);
});

test('a new plan gets its quantity although the page is left meanwhile', async () => {
  const { app, plans } = await openPatching();
  await openDay(app, 1);
  await app.user.click((await dialog().findAllByRole('button', { name: / · / }))[0] as HTMLElement);
  await fill(app, 'Share of the bid', '50');

  const release = app.demo.faults.hold({ path: '/v1/job-production-plan-duplications' });
  await save(app);
  await app.visit('/browse/branches/1/projects');
  release();

  await waitFor(() => expect(plans().map((row) => row.number('quantity'))).toEqual([85]));
});

test.each([
  ['an earlier project', 2],
  ['no project', null],
])('a plan from a template of %s takes this project, with its number and wages', async (_, project) => {
  const { demo, store } = await startSession();
  const template = addPlan(demo.db.get('job-sites', 1), {
    'is-template': true,
    project,
    'job-number': 'OLD-1',
    'raw-job-number': 'OLD-1',
  });
  const wagesOf = (id: number) => demo.db.where('project-labor-classifications', { project: id });
  wagesOf(1)[1]?.remove();
  for (const wage of wagesOf(2).slice(0, 2))
    demo.db.add('job-schedule-shifts', {
      job: template.one('zombie-job'),
      'project-labor-classification': wage,
    });
  const day = new PlannedDay('2030-06-03', store);

  const id = await spawn(store, () =>
    day.copy({ sourceId: template.id, projectId: '1', skipCopyCrewRequirementsResource: true }),
  );
  const plan = demo.db.get('job-production-plans', id);
  expect([plan.one('project')?.id, plan.text('job-number'), plan.text('raw-job-number')]).toEqual([
    '1',
    demo.db.get('projects', 1).text('number'),
    '',
  ]);
  expect(plan.many('job-schedule-shifts').map((each) => each.one('project-labor-classification'))).toEqual([
    wagesOf(1)[0],
    undefined,
  ]);
});

test('an end before the start saves nothing and keeps the dialog', async () => {
  const { app, plans } = await openPatching();
  // The item "ramps" has no bid, so it shows no share.
  expect(screen.getAllByText('$0 · -')).not.toEqual([]);

  await openDay(app, 3);
  await app.user.click((await dialog().findAllByRole('button', { name: / · / }))[0] as HTMLElement);
  await fill(app, 'Share of the bid', '50');
  await app.user.click(dialog().getByRole('switch', { name: 'Plan several days' }));
  await fill(app, 'Last day', '2026-05-01');
  await save(app);

  expect(await dialog().findAllByText(/Must not be before the first day/)).not.toEqual([]);
  expect(plans()).toEqual([]);
});

test('a planned quantity keeps its decimals, and a rebuild brings what the row has done', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare: ({ db }) => db.all('project-phase-revenue-item-actuals').forEach((row) => row.remove()),
  });
  const earned = () =>
    screen.getAllByText('Done').filter((label) => /\$[1-9]/.test(label.parentElement?.textContent ?? ''));
  const [input] = await screen.findAllByRole('textbox', { name: /^Planned quantity/ });
  const typed = `${input?.getAttribute('value')?.replaceAll(',', '')}.5`;
  expect(earned()).toEqual([]);

  await user.clear(input as HTMLElement);
  await user.type(input as HTMLElement, `${typed}{Tab}`);
  await networkIdle();
  expect(demo.requests.findLast(({ method }) => method === 'PATCH')?.body).toMatchObject({
    data: { attributes: { quantity: Number(typed) } },
  });

  for (const button of screen.getAllByRole('button', { name: 'Rebuild Actuals' })) await user.click(button);
  await waitFor(() => expect(earned()).not.toEqual([]));
});

test('a cancelled plan counts neither in the tons nor in the dollars that are planned', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning?startOn=2026-05-04',
  });

  await screen.findAllByText(/^(Cancelled|Abandoned)$/);
  const planned = screen
    .getAllByText('Planned on these days')
    .map((label) => label.parentElement?.textContent);

  expect(planned.filter((text) => !/days0 .*(\$0 · 0%|No bid price)$/.test(text ?? ''))).toEqual([]);
});

test('planned work that was never bid is not called worth $0', async () => {
  await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
    prepare({ db }) {
      const bid = db.get('projects', 1).one('bid-estimate-set');
      const prices = db.where('project-revenue-item-price-estimates', { 'project-estimate-set': bid });
      for (const price of prices) price.remove();
    },
  });

  const planned = await screen.findAllByText('Planned on these days');
  const figures = planned.map((label) => label.parentElement?.textContent);
  expect(figures).toContainEqual(expect.stringMatching(/days[1-9].* tonsNo bid price$/));
  expect(figures.join()).not.toContain('$');
});

test('a plan that a colleague has made since the page was opened is offered before a new one', async () => {
  const { app } = await openPatching();
  const { db } = app.demo;
  const [add] = screen.getAllByRole('button', { name: /^Plan Pavement Patching on/ });
  const values = { project: 1, 'job-name': 'Just Made', 'start-on': '2026-06-07' };
  addPlan(db.get('job-sites', 1), values);

  await app.user.click(add as HTMLElement);

  expect(await dialog().findByRole('button', { name: /Just Made/ })).toBeVisible();
  expect(dialog().getByRole('radio', { name: 'On this day' })).toBeChecked();
});

test('where the only plan of the day was cancelled, a new one is proposed, and the old one says so', async () => {
  const { app } = await openPatching();
  const { db } = app.demo;
  for (const plan of db.where('job-production-plans', { project: 1, 'start-on': '2026-06-07' }))
    plan.remove();
  addPlan(db.get('job-sites', 1), {
    project: 1,
    'job-name': 'Rained Off',
    'start-on': '2026-06-07',
    status: 'cancelled',
  });
  await app.user.click(
    screen.getAllByRole('button', { name: /^Plan Pavement Patching on/ })[0] as HTMLElement,
  );
  await app.networkIdle();

  expect(await dialog().findByRole('radio', { name: 'New plan' })).toBeChecked();
  await app.user.click(dialog().getByRole('radio', { name: 'On this day' }));
  await dialog().findByRole('button', { name: /Rained Off.* · Cancelled$/ });
});

test('a quantity of 0 is not called saved, because the old one stays', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning',
  });
  const [input] = await screen.findAllByRole('textbox', { name: /^Planned quantity/ });
  const before = input?.getAttribute('value');

  await user.clear(input as HTMLElement);
  await user.type(input as HTMLElement, '0{Tab}');
  await networkIdle();
  expect(input).toHaveValue(before);
  expect(screen.queryByText('Saved')).toBeNull();
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);
});

test('all actuals of an item are rebuilt although the page is left meanwhile', async () => {
  const { user, demo, visit } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/projects/1/revenue-item-planning?weeks=4',
  });
  const saves = () => demo.requests.filter(({ method }) => method === 'PATCH');
  const [rebuild] = await screen.findAllByRole('button', { name: 'Rebuild Actuals' });

  const release = demo.faults.hold({ method: 'PATCH' });
  await user.click(rebuild as HTMLElement);
  await waitFor(() => expect(saves()).toHaveLength(1));
  await visit('/browse/branches/1/projects');
  release();
  await waitFor(() => expect(saves().length).toBeGreaterThan(1));
});

test('several days say which of them have a plan already, also one that a colleague has just made', async () => {
  const { app } = await openPatching();
  addPlan(app.demo.db.get('job-sites', 1), { project: 1, 'start-on': '2026-06-16' });

  await openDay(app, 5);
  await app.user.click(dialog().getByRole('switch', { name: 'Plan several days' }));
  await fill(app, 'Last day', '2026-06-16');
  await waitFor(() =>
    expect(dialog().getByLabelText('Days to plan')).toHaveTextContent(
      '3 plans: Fri, Jun 12; Mon, Jun 15 (a second plan); Tue, Jun 16 (a second plan)',
    ),
  );
});

test('days of the coming December that are typed in June are not those of the last one', async () => {
  const { app } = await openPatching();

  await openDay(app, 1);
  await app.user.click(dialog().getByRole('switch', { name: 'Plan several days' }));
  await fill(app, 'First day', '12/14');
  await fill(app, 'Last day', '12/15');
  await app.user.tab();
  expect(dialog().getByLabelText('Days to plan')).toHaveTextContent('2 plans: Mon, Dec 14; Tue, Dec 15');
});
