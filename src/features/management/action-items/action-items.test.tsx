import type { DemoUser } from '@demo/demo-users';
import { UiStorage } from '@platform/storage/ui-storage';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { type AppOptions, startApp } from '@testing/start-app';
import { spy } from 'mobx';
import { expect, onTestFinished, test, vi } from 'vitest';
import { nextStatuses } from './lists/filter-rules';

const LIST = '/browse/branches/1/management/action-items';
const MINE = '/browse/users/me/action-items?selectedTab=';

/** Starts with no action items but these. The planner is on the team of each. */
async function start(at: string, options?: AppOptions) {
  const started = await startApp({
    as: 'planner',
    at,
    prepare({ db }) {
      for (const item of db.all('action-items')) item.remove();

      const items = {
        901: { title: 'Zeta open', 'responsible-person': 2 },
        902: { title: 'Zeta done', status: 'complete', 'completed-on': '2026-01-05' },
        903: { title: 'Zeta deleted', 'deleted-at': db.calendar.now },
        904: { title: 'Zeta late', status: 'overdue', 'responsible-organization': 'Customer|1' },
        905: { title: 'Zeta safety', source: db.all('safety-incidents')[0] },
        906: { title: 'Zeta project', source: db.get('projects', 1), project: 1 },
      };
      for (const [id, values] of Object.entries(items)) {
        const item = db.add('action-items', {
          id,
          status: 'open',
          'responsible-organization': 'Broker|1',
          ...values,
        });
        db.add('action-item-team-members', {
          'action-item': item,
          user: 2,
          'is-responsible-person': id === '901',
        });
      }
    },
    ...options,
  });
  await started.networkIdle();

  return started;
}

const listed = () =>
  screen
    .queryAllByText(/^Zeta /)
    .map((each) => each.textContent.slice(5))
    .toSorted()
    .join(' ');
const button = (name: string) => screen.getByRole('button', { name });

test.each([
  [LIST, 'late open safety'],
  [`${LIST}?statusFilters=all`, 'done late open safety'],
  [`${LIST}?completedOnMin=2026-01-05&completedOnMax=2026-01-05`, 'done'],
  [`${LIST}?statusFilters=open&completedOnMin=2026-01-05&completedOnMax=2026-01-05`, ''],
  [`${LIST}?statusFilters=all&completedOnMin=2026-01-05&completedOnMax=2026-01-05&q=%20`, 'done'],
  [`${LIST}?stake=responsible_person`, 'open'],
  ['/browse/branches/1/projects/action-items', 'late open project safety'],
  ['/browse/branches/1/customers/1/management/action-items', 'late'],
  ['/browse/branches/1/management', 'open'],
  ['/browse/branches/1', 'open'],
  ['/browse/branches/1/projects/1', 'project'],
  ['/browse/admin/action-items?statusFilters=all', 'deleted done late open safety', 'admin'],
  [`${MINE}all`, 'late open project safety'],
  [`${MINE}overdue`, 'late'],
  [`${MINE}is-responsible`, 'open'],
  [`${MINE}closed`, 'done'],
  [`${MINE}incidents`, 'safety'],
  [`${MINE}organization&organizationModelName=customer&organizationId=1`, 'late'],
] as [string, string, DemoUser?][])(
  '%s lists: %s, whatever else the store holds',
  async (address, expected, as = 'planner') => {
    const { store } = await start(address, { as });
    await act(async () => {
      await store.query('action-item', {
        include: 'responsible-organization,source,action-item-team-members',
      });
    });

    await waitFor(() => expect(listed()).toBe(expected));
  },
);

test.each([
  [['open'], ['open', 'all'], ['all']],
  [['all'], ['all', 'open'], ['open']],
  [['all'], [], []],
])('statuses %j, picked as %j, become %j', (before, picked, expected) => {
  expect(nextStatuses(before, picked)).toEqual(expected);
});

test('a search shows only what the server found', async () => {
  const { visit } = await start(LIST);
  await visit(`${LIST}?q=late`);

  await waitFor(() => expect(listed()).toBe('late'));
});

test('a user’s search never shows the result of the last one', async () => {
  const { demo, visit } = await start(`${MINE}all&q=late`);
  await waitFor(() => expect(listed()).toBe('late'));

  const release = demo.faults.hold({ path: '/v1/action-items' });
  await visit(`${MINE}all&q=done`);
  await waitFor(() => expect(listed()).toBe(''));

  release();
  await waitFor(() => expect(listed()).toBe('done'));
});

test('a poll that brings nothing new draws no row', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, networkIdle } = await start(LIST);
  const drawn: string[] = [];
  onTestFinished(
    spy(
      (event) => event.type === 'reaction' && /Row|ListItem/.test(event.name) && void drawn.push(event.name),
    ),
  );

  async function pass() {
    await act(() => vi.advanceTimersByTimeAsync(60_000));
    await networkIdle();
  }

  await pass();
  expect(drawn).toEqual([]);

  demo.db.get('action-items', 901).set({ title: 'Zeta renamed' });
  await pass();
  expect(listed()).toContain('renamed');
  expect(drawn).not.toEqual([]);
});

test('an item that a colleague has given away or deleted leaves the open list, the last one with the tenth poll', async () => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { demo, networkIdle } = await start(LIST, {
    prepare({ db }) {
      for (const item of db.all('action-items')) item.remove();
      for (let index = 0; index < 30; index++)
        db.add('action-items', {
          title: `Zeta ${index}`,
          status: 'open',
          'responsible-organization': 'Broker|1',
          'updated-at': db.calendar.at(-index, '12:00'),
        });
    },
  });
  const pass = async () => {
    await act(() => vi.advanceTimersByTimeAsync(60_000));
    await networkIdle();
  };
  const row = (index: number) => demo.db.where('action-items', { title: `Zeta ${index}` })[0];
  act(() => screen.getByRole('button', { name: /^(load|show) more/i }).click());
  await waitFor(() => expect(screen.getAllByText(/^Zeta /)).toHaveLength(30));

  row(3)?.remove();
  row(4)?.set({ 'responsible-organization': 'Broker|2', 'updated-at': demo.db.calendar.at(-4, '12:00') });
  row(28)?.remove();
  await pass();
  expect(listed()).not.toMatch(/\b[34]\b/);
  expect(listed()).toMatch(/\b28\b/);

  for (let count = 0; count < 10; count++) await pass();
  expect(listed()).not.toMatch(/\b28\b/);
});

test('an item that a colleague has completed is open on no later visit, whichever list had brought it', async () => {
  const { demo, visit, networkIdle } = await start(`${MINE}all`);
  const visited = async (address: string) => {
    await visit(address);
    await networkIdle();
    return listed();
  };
  expect(await visited('/browse/branches/1')).toBe('open');

  demo.db.get('action-items', 901).set({ status: 'complete', 'completed-on': '2026-01-05' });
  expect(await visited(`${MINE}all`)).toBe('late project safety');
  expect(await visited('/browse/branches/1')).toBe('');
});

test('the filters offer everybody who is responsible, also for items further down', async () => {
  const { demo, user, visit, networkIdle } = await start('/now');
  const person = demo.db.get('users', 2).text('name');
  for (let id = 910; id < 940; id++)
    demo.db.add('action-items', {
      id: `${id}`,
      title: `Zeta ${id}`,
      status: 'open',
      'responsible-organization': 'Broker|1',
      'updated-at': demo.db.calendar.at(1, '12:00'),
    });

  await visit(LIST);
  await networkIdle();
  expect(listed()).not.toContain('open');

  await user.click(screen.getByRole('combobox', { name: 'Responsible' }));
  await screen.findByRole('option', { name: person });
});

test('only a user’s own visit counts as viewed', async () => {
  const { app, visit, networkIdle } = await start('/browse/users/8/action-items?selectedTab=all');
  const viewedAt = () => app.use(UiStorage).get('lastViewedOpenActionItemsAt');
  expect(viewedAt()).toBeUndefined();

  await visit(`${MINE}all`);
  await networkIdle();
  await waitFor(() => expect(viewedAt()).toBeDefined());
});

test('a new item gets its team, and a second try after a refusal makes no twin', async () => {
  const { app, user, demo, router } = await start(`${LIST}/new`);
  await user.type(await screen.findByRole('textbox', { name: 'Title' }), 'Order cones');
  await pickOption(user, 'Responsible Person', 'Omar Whitlock');
  await user.click(screen.getByRole('checkbox', { name: /Notify me/ }));

  demo.faults.add({
    method: 'POST',
    path: '/v1/action-item-team-members',
    status: 422,
    detail: 'Not now',
    times: 1,
  });
  await user.click(button('Create'));
  await screen.findByText(/Not now/);
  await user.click(button('Save'));
  await waitFor(() => expect(router.current?.address).toMatch(/action-items\/\d+$/));

  const saved = demo.db.where('action-items', { title: 'Order cones' });
  expect(
    saved.map((item) => [item.one('responsible-person')?.id, item.many('action-item-team-members').length]),
  ).toEqual([['8', 2]]);
  expect(flashTexts(app)).toEqual(['Subscribed! You will be notified of updates to this action item']);
});

test('a new item gets its team, although the form is left while it is saved', async () => {
  const { user, demo, visit } = await start(`${LIST}/new`);
  await user.type(await screen.findByRole('textbox', { name: 'Title' }), 'Order cones');
  await pickOption(user, 'Responsible Person', 'Omar Whitlock');

  const release = demo.faults.hold({ method: 'POST', path: '/v1/action-items' });
  await user.click(button('Create'));
  await visit('/browse/branches/1/customers');
  release();

  await waitFor(() =>
    expect(
      demo.db
        .where('action-items', { title: 'Order cones' })
        .map((item) => item.one('responsible-person')?.id),
    ).toEqual(['8']),
  );
});

test('cancelling a new item leads to the list, and leaves nothing behind', async () => {
  const { user, router, store } = await start(`${LIST}/new`);
  await user.click(await screen.findByRole('button', { name: 'Cancel' }));

  await waitFor(() => expect(router.current?.address).toBe(LIST));
  expect(store.peekAll('action-item').filter(({ isNew }) => isNew)).toEqual([]);
});

test('a refused completion or delete claims nothing, and does not go out with the next save', async () => {
  const { app, user, demo, networkIdle } = await start(`${LIST}/901`);
  demo.faults.add({ method: 'PATCH', path: '/v1/action-items', status: 422, detail: 'Locked', times: 2 });

  await user.click(await screen.findByRole('button', { name: 'Mark Complete' }));
  await networkIdle();
  await user.click(button('More actions'));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete Action Item' }));
  await waitFor(() => expect(flashTexts(app)).toEqual(['Locked', 'Locked']));

  await user.click(await screen.findByRole('button', { name: 'Mark Complete' }));
  await waitFor(() => expect(flashTexts(app)).toContain('Marked as complete'));

  const row = demo.db.get('action-items', 901);
  expect(row.text('status')).toBe('complete');
  expect(row.get('deleted-at')).toBeNull();
});

test('an item that a colleague has just completed, too, is complete after one press', async () => {
  const { app, user, demo } = await start(`${LIST}/901`);
  const complete = await screen.findByRole('button', { name: 'Mark Complete' });
  demo.db.get('action-items', 901).set({ 'completed-on': demo.db.calendar.day(-1) });

  await user.click(complete);
  await waitFor(() => expect(flashTexts(app)).toEqual(['Marked as complete']));
});

test('the delete of an item ends on the list', async () => {
  const { app, user, router } = await start(`${LIST}/901`);
  await user.click(await screen.findByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete Action Item' }));

  await waitFor(() => expect(router.current?.address).toBe(LIST));
  expect(flashTexts(app)).toEqual(['Action item was deleted']);
});

test('the team has one responsible person, and lines are added one after another', async () => {
  const { app, user, demo, networkIdle } = await start(`${LIST}/901`);
  await screen.findByRole('list', { name: 'Team' });
  await pickOption(user, 'Add a team member', 'Omar Whitlock');
  await networkIdle();
  await pickOption(user, 'Responsible person', 'Omar Whitlock');
  await waitFor(() => expect(flashTexts(app)).toEqual(['Omar Whitlock is now the responsible person!']));

  const team = within(screen.getByRole('list', { name: 'Team' })).getAllByRole('listitem');
  expect(team.map((row) => row.textContent.includes('Responsible'))).toEqual([true, false]);

  for (const title of ['Call', 'Write']) {
    await user.type(screen.getByRole('textbox', { name: 'Title' }), `${title}{Enter}`);
    await screen.findByRole('checkbox', { name: title });
  }
  expect(
    demo.db
      .get('action-items', 901)
      .many('action-item-line-items')
      .map((line) => line.text('status')),
  ).toEqual(['open', 'open']);
});

test('a refused change of the team or of a line shows why, and what is stored', async () => {
  const { app, user, demo, visit } = await start(LIST);
  demo.db.add('action-item-line-items', { 'action-item': 901, title: 'Call', status: 'open' });
  await visit(`${LIST}/901`);

  demo.faults.add({
    path: '/v1/action-item-line-items',
    method: 'PATCH',
    status: 422,
    detail: 'Line locked',
  });
  await pickOption(user, 'Responsible for Call', 'Omar Whitlock');
  await waitFor(() => expect(flashTexts(app)).toContain('Line locked'));
  expect(screen.getByRole('combobox', { name: /Responsible for Call/ }).textContent).toContain('Anyone');

  for (const [change, method, detail] of [
    ['Relieve of Responsibility', 'PATCH', 'Still needed'],
    ['Remove from Team', 'DELETE', 'Team locked'],
  ] as const) {
    demo.faults.add({ method, path: '/v1/action-item-team-members', status: 422, detail, times: 1 });
    await user.click(button('More actions for Paula Okafor'));
    await user.click(await screen.findByRole('menuitem', { name: change }));
    await screen.findByText(new RegExp(detail));
  }
  expect(screen.getByRole('list', { name: 'Team' }).textContent).toMatch(/Paula Okafor.*Responsible/);
});

test('the next step can be typed while one is saved, and a refused one comes back', async () => {
  const { user, demo } = await start(`${LIST}/901`);
  const box = await screen.findByPlaceholderText<HTMLInputElement>('Add a step');

  const release = demo.faults.hold({ method: 'POST', path: '/v1/action-item-line-items' });
  await user.type(box, 'Sweep{Enter}');
  await waitFor(() => expect(box.value).toBe(''));
  await user.type(box, 'Paint');
  release();
  await screen.findByRole('checkbox', { name: 'Sweep' });
  await waitFor(() => expect(button('Add')).toBeEnabled());
  expect(box.value).toBe('Paint');

  demo.faults.add({ method: 'POST', path: '/v1/action-item-line-items', status: 422, detail: 'Too many' });
  await user.type(box, ' it{Enter}');
  await screen.findByText(/Too many/);
  expect(box.value).toBe('Paint it');
});
