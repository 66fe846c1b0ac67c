import { addPlan } from '@demo/domains/plans/add-plan';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const NEEDS = '/browse/branches/1/equipment-movement-requirements/plan-requirements';

test('a value narrows the table until it is pressed again, and a machine knows how far its last plan was', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: NEEDS });
  const { db } = demo;
  const table = async () => within((await screen.findAllByRole('table'))[0] as HTMLElement);
  const rows = async () => (await table()).getAllByRole('row').length - 1;

  const machine = 'Milling Machine 1 | ML-101';
  const [value] = await (await table()).findAllByRole('button', { name: machine });
  const all = await rows();
  const own = (await table()).getAllByRole('button', { name: machine }).length;

  await user.click(value as HTMLElement);
  expect(await rows()).toBe(own);
  // The machine's plans start at the same hour each day, so they are exactly 1 day apart.
  expect((await table()).getAllByRole('cell', { name: '1' }).length).toBeGreaterThan(0);

  const [foreman] = db.where('labor-classifications', { name: 'Foreman' });
  const names = db
    .where('labor-requirements', { 'resource-classification': foreman })
    .map((need) => need.one('resource.user')?.text('name') ?? '');
  expect(
    (await table())
      .getAllByRole('cell')
      .some(({ textContent }) => names.some((name) => name && textContent?.startsWith(name))),
  ).toBe(true);

  await user.click((await table()).getAllByRole('button', { name: machine })[0] as HTMLElement);
  expect(await rows()).toBe(all);
});

test('the machines of a plan without a start time are listed on its day, and marked if it is on hold', async () => {
  const { app, demo } = await startApp({
    as: 'planner',
    at: NEEDS,
    prepare({ db }) {
      const plan = addPlan(db.get('job-sites', 1), {
        'start-time': null,
        'job-name': 'Elm Court',
        'is-on-hold': true,
      });
      const [paver] = db.where('equipment-classifications', { name: 'Paver' });
      db.add('equipment-requirements', { 'job-production-plan': plan, 'resource-classification': paver });
    },
  });

  const row = (await screen.findByRole('button', { name: /^26-101 Elm Court/ })).closest('tr');
  expect(row).toHaveTextContent(/^Wed, Jun 10 On hold-Paver/);
  // The needs of the days before come first.
  expect(row?.previousElementSibling).toHaveTextContent(/^Tue, Jun 9/);

  demo.db.where('job-production-plans', { 'job-name': 'Elm Court' })[0]?.set({ 'is-on-hold': false });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(row).not.toHaveTextContent('On hold'));
});

test('a value that no row has any more can still be taken back', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: NEEDS,
    prepare({ db }) {
      const [roller] = db.where('equipments', { nickname: 'Roller 1' });
      for (const need of db.where('equipment-requirements', { resource: roller }))
        need.set({ 'mobilization-method': 'itself' });
    },
  });

  const [value] = await screen.findAllByRole('button', { name: 'Milling Machine 1 | ML-101' });
  await user.click(value as HTMLElement);
  await pickOption(user, 'Mobilization', 'Itself');
  await screen.findByText(/^No plan needs equipment like this/);
  await user.click(screen.getByRole('button', { name: 'Not only Milling Machine 1 | ML-101' }));
  expect(await screen.findAllByRole('button', { name: /^Roller 1/ })).not.toEqual([]);
});

test("a machine comes from its last plan, although only another planner's plans are shown", async () => {
  const { demo } = await startApp({
    as: 'planner',
    at: `${NEEDS}?planners=1`,
    prepare({ db }) {
      const [machine] = db.where('equipments', { nickname: 'Milling Machine 1' });
      const plans = db
        .where('equipment-requirements', { resource: machine })
        .flatMap((need) => need.many('job-production-plan'))
        .toSorted((a, b) => a.text('start-on').localeCompare(b.text('start-on')));
      for (const [index, plan] of plans.entries()) plan.set({ planner: 1 + (index % 2) });
    },
  });

  const [table] = await screen.findAllByRole('table');
  const planners = within(table as HTMLElement).getAllByRole('button', {
    name: demo.db.get('users', 1).text('name'),
  });
  expect(planners.length).toBeGreaterThan(1);
  expect(within(table as HTMLElement).getAllByRole('cell', { name: '1' }).length).toBeGreaterThan(0);
  expect(within(table as HTMLElement).queryAllByRole('cell', { name: '2' })).toEqual([]);
});
