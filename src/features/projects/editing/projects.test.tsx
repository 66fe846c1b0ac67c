import type { Row } from '@demo/database/row';
import { addPlan } from '@demo/domains/plans/add-plan';
import { SessionUser } from '@session/user/session-user';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const PROJECTS = '/browse/branches/1/projects';

type App = Awaited<ReturnType<typeof startApp>>;

async function fill({ user }: App, name: string | RegExp, text: string) {
  const input = await screen.findByRole('textbox', { name });

  await user.clear(input);
  await user.type(input, text);
}

const save = ({ user }: App, name = 'Create') => user.click(screen.getByRole('button', { name }));

test('a number that the developer has already used is saved only once the user insists', async () => {
  const app = await startApp({ as: 'planner', at: PROJECTS });
  const { db } = app.demo;
  const [taken] = db.all('projects');
  await app.user.click(await screen.findByRole('link', { name: 'New Project' }));

  await fill(app, /Name/, 'Elm Street');
  await pickOption(app.user, /Developer/, taken?.one('developer')?.text('name') ?? '');
  await fill(app, 'Number', taken?.text('number') ?? '');
  await save(app);

  await screen.findByText(/This number is taken/);
  expect(db.where('projects', { name: 'Elm Street' })).toEqual([]);

  // The user has accepted a duplicate for the first number only, so the second one is checked again.
  await app.user.click(screen.getByRole('checkbox', { name: 'Use it all the same' }));
  await fill(app, 'Number', taken?.text('number') ?? '');
  await save(app);
  await screen.findByText(/This number is taken/);
  expect(db.where('projects', { name: 'Elm Street' })).toEqual([]);

  await app.user.click(screen.getByRole('checkbox', { name: 'Use it all the same' }));
  await save(app);
  await screen.findByRole('heading', { name: 'Elm Street' });

  const [project] = db.where('projects', { name: 'Elm Street' });
  expect(project?.one('project-manager')?.id).toBe(app.app.use(SessionUser).userId);

  await app.visit(PROJECTS);
  expect(await screen.findByRole('link', { name: 'Elm Street' })).toBeDefined();
});

test('editing a project looks for no duplicates, keeps its manager, and gives its coming plans the new number', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECTS}/1/edit` });
  const { db, requests } = app.demo;
  const manager = db.get('projects', 1).one('project-manager');
  const former = { project: 1, 'job-number': db.get('projects', 1).text('number') };
  const tomorrow = { 'start-on': db.calendar.day(1) };
  const plans = [tomorrow, {}, { ...tomorrow, status: 'complete' }].map((own) =>
    addPlan(db.get('job-sites', 1), { ...former, status: 'approved', ...own }),
  );

  // The number is pasted with a blank. The plans' tickets are matched by it.
  await fill(app, 'Number', `${db.get('projects', 2).text('number')} `);
  await save(app, 'Update');
  await screen.findByRole('heading', { level: 1, name: db.get('projects', 1).text('name') });
  expect(plans.map((plan) => plan.text('job-number'))).toEqual([
    db.get('projects', 2).text('number'),
    former['job-number'],
    former['job-number'],
  ]);
  await screen.findByText(/If you copy one, correct the number/);

  expect(db.get('projects', 1).text('number')).toBe(db.get('projects', 2).text('number'));
  expect(db.get('projects', 1).one('project-manager')).toBe(manager);
  expect(requests.filter(({ address }) => address.includes('filter[number]'))).toEqual([]);
});

test('the coming plans of a project go to its next manager, but for those that have one of their own', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECTS}/1/edit` });
  const { db } = app.demo;
  const manager = db.get('projects', 1).one('project-manager') as Row;
  const plans = (
    [
      [1, manager],
      [1, db.get('users', 16)],
      [-1, manager],
    ] as const
  ).map(([day, each]) =>
    addPlan(db.get('job-sites', 1), {
      project: 1,
      status: 'approved',
      'start-on': db.calendar.day(day),
      'project-manager': each,
    }),
  );

  await pickOption(app.user, 'Project manager', 'Omar Whitlock');
  await save(app, 'Update');
  await waitFor(() =>
    expect(plans.map((plan) => plan.one('project-manager')?.text('name'))).toEqual([
      'Omar Whitlock',
      'Andre Zielinski',
      manager.text('name'),
    ]),
  );
});

test('a project from the list tells whether it needs certifications, also once that was changed', async () => {
  const app = await startApp({
    as: 'planner',
    at: PROJECTS,
    prepare: ({ db }) =>
      void db.get('projects', 1).set({ 'is-time-card-payroll-certification-required-explicit': true }),
  });
  const shownRule = async () =>
    (await screen.findByText('Time cards need a payroll certification')).parentElement?.textContent;

  await screen.findByRole('link', { name: app.demo.db.get('projects', 1).text('name') });
  await app.visit(`${PROJECTS}/1`);
  expect(await shownRule()).toMatch(/Yes$/);

  await app.visit(`${PROJECTS}/1/edit`);
  await fill(app, 'Number', 'P-7001');
  await save(app, 'Update');
  await screen.findByText('P-7001');
  expect(await shownRule()).toMatch(/Yes$/);
});

test("a customer's manager is asked for from the third letter on", async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECTS}/new` });
  const searches = () =>
    app.demo.requests.filter(({ address }) => decodeURIComponent(address).includes('customer-memberships'));
  const before = searches().length;

  await app.user.click(await screen.findByRole('combobox', { name: /Project manager/ }));
  await app.user.keyboard('Em');
  await app.networkIdle();
  expect(searches()).toHaveLength(before);

  await app.user.keyboard('i');
  await waitFor(() => expect(searches()).toHaveLength(before + 1));
});

test('a customer is linked once, and then no longer offered', async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECTS}/1` });
  const { db } = app.demo;
  const links = () => db.get('projects', 1).many('project-customers');
  const [other] = db
    .all('customers')
    .filter((each) => links().every((link) => link.one('customer') !== each));
  const name = other?.text('company-name') ?? '';

  await pickOption(app.user, 'Add a customer', name);
  expect(await within(await screen.findByRole('list', { name: 'Customers' })).findByText(name)).toBeDefined();
  expect(links()).toHaveLength(2);

  await app.user.click(screen.getByRole('combobox', { name: 'Add a customer' }));
  expect(screen.queryByRole('option', { name })).toBeNull();
});

test("a trucker's exemption is kept although the user leaves at once", async () => {
  const app = await startApp({ as: 'planner', at: `${PROJECTS}/1` });
  const [checkbox] = await screen.findAllByRole('checkbox', { name: 'Needs no payroll certification' });

  await app.user.click(checkbox as HTMLElement);
  await app.visit(PROJECTS);
  await app.networkIdle();

  expect(
    app.demo.db
      .get('projects', 1)
      .many('project-truckers')
      .filter((each) => each.flag('is-excluded-from-time-card-payroll-certification-requirements')),
  ).toHaveLength(1);
});

test("a customer's page of the project has that customer's cost codes only", async () => {
  const { demo, networkIdle } = await startApp({
    as: 'planner',
    at: '/browse/branches/1/customers/1/projects/1',
    prepare({ db }) {
      const customer = db.get('customers', 2);
      const code = db.add('cost-codes', { customer, code: '999-B', description: 'Of another customer' });
      db.add('project-cost-codes', { project: 1, customer, 'cost-code': code });
    },
  });

  await screen.findByRole('heading', { name: 'Cost Codes' });
  await networkIdle();

  expect(screen.queryByText(/999-B/)).toBeNull();
  expect(demo.requests.find(({ address }) => address.includes('/project-cost-codes'))?.address).toContain(
    'customer',
  );
});

test('the cost codes of a customer that a colleague has just admitted are offered', async () => {
  const { demo, user } = await startApp({ as: 'planner', at: '/browse/branches/1/projects/1' });
  const { db } = demo;
  await screen.findByRole('list', { name: 'Customers' });

  const customer = db.get('customers', 2);
  db.add('project-customers', { project: 1, customer });
  db.add('cost-codes', { customer, code: '999-B', description: 'Of the new one' });
  await user.click(screen.getByRole('button', { name: 'New Cost Code' }));
  await pickOption(user, /^Cost code/, /999-B/);
  await user.click(screen.getByRole('button', { name: 'Create' }));

  await waitFor(() =>
    expect(
      db
        .where('project-cost-codes', { project: 1, customer })
        .map((row) => row.one('project-customer')?.one('customer')),
    ).toEqual([customer]),
  );
});

test("a developer's staff read its projects, which only its managers can change", async () => {
  const { demo, visit } = await startApp({
    as: 'developer',
    at: '/browse/branches/1/developers/1/projects',
    prepare({ db }) {
      for (const each of db.where('developer-memberships', { user: 7 })) each.set({ kind: 'operations' });
    },
  });
  await screen.findByRole('list', { name: 'Projects' });
  expect(screen.queryByRole('link', { name: 'New Project' })).toBeNull();

  const [project] = demo.db.where('projects', { developer: 1 });
  await visit(`/browse/branches/1/developers/1/projects/${project?.id}`);
  await screen.findByRole('heading', { name: 'Developer references' });
  expect(screen.queryByRole('link', { name: 'Edit' })).toBeNull();
  expect(screen.queryByRole('button', { name: /New Reference/ })).toBeNull();
});

test("a comment from a plan's recap leads to that plan", async () => {
  await startApp({
    as: 'planner',
    at: `${PROJECTS}/1/activity`,
    prepare({ db }) {
      const plan = addPlan(db.get('job-sites', 1), {
        project: 1,
        'job-name': 'Elm Lane',
        'job-number': 'E-1',
        'start-on': '2026-06-08',
      });
      db.add('comments', { commentable: plan, body: 'Ran out of tack at 2', 'include-in-recap': true });
    },
  });

  const entry = (await screen.findByText('Ran out of tack at 2')).closest('li') as HTMLElement;
  await within(entry).findByRole('link', { name: /^Elm Lane.*Mon, Jun 8$/ });
});

test("a project's coming plans say which of them are cancelled", async () => {
  await startApp({
    as: 'planner',
    at: `${PROJECTS}/1/activity?view=plans`,
    prepare({ db }) {
      const tomorrow = { project: 1, 'start-on': db.calendar.day(1) };
      addPlan(db.get('job-sites', 1), { ...tomorrow, 'job-name': 'Elm Lane', status: 'cancelled' });
      addPlan(db.get('job-sites', 1), { ...tomorrow, 'job-name': 'Oak Court', status: 'approved' });
    },
  });

  const rowOf = async (name: RegExp) => (await screen.findByRole('link', { name })).closest('li');
  expect(await rowOf(/^Elm Lane/)).toHaveTextContent('Cancelled');
  expect(await rowOf(/^Oak Court/)).toHaveTextContent('Approved');
});
