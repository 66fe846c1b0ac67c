import { assign } from '@core/reactive/assign';
import type { Row, Rows } from '@demo/database/row';
import { screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { startServices } from '@testing/start-services';
import { expect, test } from 'vitest';
import { ObjectiveDraft } from './form/objective-draft';
import { NOBODY, ObjectiveTree } from './tree/objective-tree';
import { timeSpent } from './tree/time-spent';

const PLAYBOOK = '/browse/branches/1/vantrel';

test('people are looked for in the whole branch of an objective, but a key result has no sales captain', async () => {
  const { store, demo } = await startServices();
  const { db } = demo;
  const top = db.add('objectives', {
    name: 'Top',
    organization: 'Broker|1',
    owner: 1,
    'sales-responsible-person': 1,
  });
  const win = db.add('key-results', { title: 'First win', objective: top, owner: 1 });
  const deep = db.add('objectives', { name: 'Deep', parent: win, owner: 8, 'sales-responsible-person': 1 });
  await store.query('objective', { include: 'key-results,parent' });

  const tree = new ObjectiveTree(store.peekAll('objective'));
  const objective = await store.find('objective', top.id);
  const matches = (person: string, part: Parameters<ObjectiveTree['matchesPerson']>[2]) =>
    tree.matchesPerson(objective, person, part);

  expect(matches('8', 'owner')).toBe(true);
  expect(matches('2', 'owner')).toBe(false);
  expect(matches(NOBODY, 'owner')).toBe(false);
  expect(matches(NOBODY, 'salesResponsiblePerson')).toBe(false);
  expect(matches(NOBODY, 'customerSuccessResponsiblePerson')).toBe(true);
  expect(tree.branchOf(objective).map(({ id }) => id)).toEqual([top.id, win.id, deep.id]);

  expect(['x', 'f i', 'FIRSTW', 'zz'].map((text) => tree.matchesSearch(objective, text))).toEqual([
    true,
    true,
    true,
    false,
  ]);
});

test.each([
  ['2030-01-01', '2030-01-11', 0.5],
  ['2030-01-08', '2030-01-10', -1],
  ['2030-01-06', '2030-01-06', null],
  [null, '2030-01-06', null],
])('from %s to %s, %s of the time has gone', (startOn, endOn, spent) => {
  expect(timeSpent({ startOn, endOn }, '2030-01-06')).toBe(spent);
});

const rowsOf = (db: Rows) => ({
  objectives: db.all('objectives').length,
  keyResults: db.all('key-results').length,
});

const playNamed = (db: Rows, name: string) =>
  db.all('objectives').find((each) => each.text('name-summary-explicit') === name) as Row;

async function startFromPlay(name: RegExp) {
  const started = await startApp({ as: 'planner', at: PLAYBOOK });
  const { user } = started;

  await user.click(await screen.findByRole('button', { name: 'New Objective' }));
  await user.click(await screen.findByRole('button', { name }));
  const form = within(await screen.findByRole('dialog', { name: 'New Objective' }));

  return { ...started, form, create: () => user.click(form.getByRole('button', { name: 'Create' })) };
}

test('a play is copied with all that belongs to it and stays as it is, whatever is refused on the way', async () => {
  const { demo, form, create, user } = await startFromPlay(/^Digital tickets/);
  const { db } = demo;
  const play = playNamed(db, 'Digital tickets');
  const playBefore = [play.stored, ...play.many('key-results').map(({ stored }) => stored)];
  const before = rowsOf(db);
  const refuse = (path: string) =>
    demo.faults.add({ method: 'POST', path, status: 422, detail: `No ${path}`, times: 1 });
  await user.click(form.getByRole('button', { name: 'Add Key Result' }));

  // If the objective is refused, nothing else is sent.
  refuse('/v1/objectives');
  await create();
  await form.findAllByText('No /v1/objectives');
  expect(rowsOf(db)).toEqual(before);

  refuse('/v1/key-results');
  await create();
  await form.findAllByText('No /v1/key-results');
  await create();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  expect(rowsOf(db)).toEqual({ objectives: before.objectives + 2, keyResults: before.keyResults + 4 });
  const copy = db.where('objectives', { name: play.text('name'), 'is-template': false })[0];
  expect(copy?.many('key-results')).toHaveLength(3);
  expect(copy?.one('organization')?.handle).toBe('brokers/1');
  expect(copy?.text('status')).toBe('not_started');
  expect(copy?.many('objective-stakeholder-classifications')[0]?.number('interest-degree')).toBe(0.6);
  expect(db.where('objectives', { parent: copy })).toHaveLength(1);
  expect([play.stored, ...play.many('key-results').map(({ stored }) => stored)]).toEqual(playBefore);
});

test('a play is copied whole, although the playbook is left meanwhile', async () => {
  const { demo, create, visit } = await startFromPlay(/^Digital tickets/);
  const before = rowsOf(demo.db);

  const release = demo.faults.hold({ method: 'POST', path: '/v1/objectives' });
  await create();
  await visit('/browse/branches/1/customers');
  release();

  await waitFor(() =>
    expect(rowsOf(demo.db)).toEqual({
      objectives: before.objectives + 2,
      keyResults: before.keyResults + 4,
    }),
  );
});

test('a key result gets its owner together with the objective', async () => {
  const { demo, form, create, user } = await startFromPlay(/^From scratch/);
  const owner = demo.db.get('users', 2);

  await user.type(form.getByRole('textbox', { name: 'Name' }), 'Fewer calls');
  await user.type(form.getByRole('textbox', { name: 'Key result 1' }), 'Half as many');
  await pickOption(user, 'Owner of key result 1', owner.text('name'));
  await create();

  await waitFor(() =>
    expect(demo.db.where('key-results', { title: 'Half as many', owner: owner.id })).toHaveLength(1),
  );
});

test('an objective and a key result that are to end on "12/31" end next December, and not last December', async () => {
  const { form, user } = await startFromPlay(/^From scratch/);
  const [ofObjective, ofKeyResult] = form.getAllByRole('textbox', { name: 'End' });

  for (const end of [ofObjective, ofKeyResult]) {
    await user.type(end as HTMLElement, '12/31{Tab}');
    expect(end).toHaveValue('2026-12-31');
  }
});

test('an objective is started from scratch although the plays are refused', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: PLAYBOOK });
  const refuse = demo.faults.hold({ path: 'filter[is-template]', status: 403 });
  await screen.findByRole('button', { name: /^Actions for Paperless/ });

  await user.click(screen.getByRole('button', { name: 'New Objective' }));
  await screen.findByRole('status', { name: 'Loading' });
  refuse();
  await screen.findByText('The plays could not be loaded');
  await user.click(screen.getByRole('button', { name: /^From scratch/ }));
  const form = within(await screen.findByRole('dialog', { name: 'New Objective' }));
  await user.type(form.getByRole('textbox', { name: 'Name' }), 'Fewer calls');
  await user.click(form.getByRole('button', { name: 'Create' }));
  await waitFor(() => expect(demo.db.where('objectives', { name: 'Fewer calls' })).toHaveLength(1));
});

test('a new start and a new end each move the other dates only if the user wants that', async () => {
  const { app } = await startServices();
  const draft = new ObjectiveDraft(app, { tree: new ObjectiveTree([]) });
  assign(draft, { startOn: '2030-01-01', endOn: '2030-01-11', movesDatesWithStart: true });

  draft.setStart('2030-01-03');
  draft.setEnd('2030-01-20');
  expect([draft.startOn, draft.endOn]).toEqual(['2030-01-03', '2030-01-20']);

  assign(draft, { movesDatesWithStart: false, movesDatesWithEnd: true });
  draft.setEnd('2030-01-21');
  draft.setStart('2030-01-01');
  expect([draft.startOn, draft.endOn]).toEqual(['2030-01-01', '2030-01-21']);
});

test('an objective cannot be attached to itself or to what hangs on it', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: PLAYBOOK });
  const onTime = playNamed(demo.db, 'On-time trucks').text('name');

  await user.click(await screen.findByRole('button', { name: /^Actions for On-time trucks/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Edit' }));
  await user.click(await screen.findByRole('combobox', { name: /Attached To/ }));
  const offered = screen.getAllByRole('option').map(({ textContent }) => textContent);

  expect(offered.some((label) => label?.includes('Paperless'))).toBe(true);
  expect(
    offered.filter(
      (label) => label?.includes(onTime) || /Early dispatch|first loads leave/.test(label ?? ''),
    ),
  ).toEqual([]);
});

test('an objective that stored data attaches to its own key result can be opened and set free', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${PLAYBOOK}/901`,
    prepare({ db }) {
      const objective = db.add('objectives', { id: 901, name: 'Lost', organization: 'Broker|1' });
      objective.set({
        parent: db.add('key-results', { title: 'Its own win', objective, 'completion-percentage': 0 }),
      });
    },
  });

  await user.click(await screen.findByRole('button', { name: 'Actions for Lost' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Edit' }));
  const form = within(await screen.findByRole('dialog', { name: 'Edit Objective' }));
  await user.click(form.getByRole('button', { name: /^Clear/ }));
  await user.click(form.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(demo.db.get('objectives', 901).one('parent')).toBeUndefined());
});

test('abandoning takes an objective off the playbook, and its own page restores it', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: PLAYBOOK });
  const row = playNamed(demo.db, 'Paperless');
  const act = async (action: string) => {
    await user.click(await screen.findByRole('button', { name: /^Actions for Paperless/ }));
    await user.click(await screen.findByRole('menuitem', { name: action }));
    await user.click(await screen.findByRole('button', { name: action }));
  };

  await act('Abandon');
  await waitFor(() => expect(screen.queryByRole('button', { name: /^Actions for Paperless/ })).toBeNull());
  await user.click(await screen.findByRole('link', { name: 'Open It' }));
  await act('Restore');
  await waitFor(() => expect(row.text('status')).toBe('not_started'));
});

test('deleting an objective beneath another brings the other’s new progress', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: PLAYBOOK,
    prepare({ db }) {
      const parent = db.add('objectives', { id: 901, name: 'Whole', organization: 'Broker|1' });
      db.add('key-results', { title: 'Done', objective: parent, 'completion-percentage': 1 });
      db.add('objectives', { name: 'Part', organization: 'Broker|1', parent });
    },
  });
  const progress = () =>
    screen.getByRole('progressbar', { name: 'Progress of Whole' }).getAttribute('aria-valuenow');

  await user.click(await screen.findByRole('button', { name: 'Details of Whole' }));
  expect(progress()).toBe('50');
  await user.click(await screen.findByRole('button', { name: 'Actions for Part' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Delete' }));
  await user.click(await screen.findByRole('button', { name: 'Delete' }));

  await waitFor(() => expect(progress()).toBe('100'));
});

test('a scrapped win is struck off, and progress is entered in percent', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: `${PLAYBOOK}/1` });
  const [win] = demo.db.get('objectives', 1).many('key-results');

  await user.click(await screen.findByRole('button', { name: /first loads leave/ }));
  const progress = within(await screen.findByRole('form', { name: /^Progress of/ }));
  const box = progress.getByRole('textbox', { name: /Done/ });
  await user.clear(box);
  await user.type(box, '150');
  await user.click(progress.getByRole('button', { name: 'Save' }));
  expect(win?.number('completion-percentage')).toBe(0.7);

  await user.clear(box);
  await user.type(box, '40');
  await user.click(progress.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(win?.number('completion-percentage')).toBe(0.4));

  // The user has not changed the value, so saving keeps the colleague's.
  await waitFor(() => expect(box).toBeEnabled());
  win?.set({ 'completion-percentage': 0.6 });
  await user.click(progress.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(box).toBeEnabled());
  expect(win?.number('completion-percentage')).toBe(0.6);

  await user.click(progress.getByRole('button', { name: 'Scrap' }));
  await progress.findByRole('button', { name: 'Unscrap' });
  expect(win?.text('status')).toBe('scrapped');

  // A colleague was quicker.
  win?.set({ status: 'unscrapped' });
  demo.faults.add({ method: 'POST', path: '/v1/key-result-unscrappages', status: 422, times: 1 });
  await user.click(progress.getByRole('button', { name: 'Unscrap' }));
  await progress.findByRole('button', { name: 'Scrap' });
});

test('a half-written comment on a key result stays while its details are closed', async () => {
  const { user } = await startApp({ as: 'planner', at: `${PLAYBOOK}/1` });
  const keyResult = await screen.findByRole('button', { name: /first loads leave/ });

  await user.click(keyResult);
  await user.type(await screen.findByRole('textbox', { name: /^Comment/ }), 'Two trucks la');
  await user.click(keyResult);
  expect(screen.queryByRole('textbox', { name: /^Comment/ })).toBeNull();
  await user.click(keyResult);
  expect(screen.getByRole('textbox', { name: /^Comment/ })).toHaveValue('Two trucks la');
});

test('a comment leads to its key result, although its row or all rows have been folded', async () => {
  const { user } = await startApp({
    as: 'planner',
    at: PLAYBOOK,
    prepare({ db }) {
      const objective = db.add('objectives', { name: 'Whole', organization: 'Broker|1' });
      const win = db.add('key-results', { title: 'Its win', objective });
      db.add('comments', { commentable: win, body: 'Well done', 'created-by': 2 });
    },
  });
  const click = async (name: string | RegExp) => user.click(await screen.findByRole('button', { name }));
  const followComment = async () => {
    await click('1 comment on Whole');
    await user.click(await screen.findByRole('menuitem', { name: /Well done/ }));
    expect(await screen.findByRole('form', { name: 'Progress of Its win' })).toBeVisible();
  };

  for (const fold of ['Details of Whole', 'Collapse All']) {
    await click(fold === 'Collapse All' ? 'Expand All' : fold);
    await click(fold);
    expect(screen.queryByRole('button', { name: /Its win$/ })).toBeNull();
    await followComment();
  }
});

test('the owner filter narrows the playbook', async () => {
  const { user } = await startApp({ as: 'planner', at: PLAYBOOK });
  await screen.findByRole('button', { name: /^Actions for Paperless/ });

  await pickOption(user, 'Owner', 'None');
  await screen.findByText('Nothing matches these filters');
});

test('a branch and a customer with one id keep their objectives and their people apart', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'admin',
    at: '/monitor/admin/vantrel?organization=Customer%7C1',
    prepare({ db }) {
      db.add('objectives', { name: "The branch's", organization: 'Broker|1' });
      const objective = db.add('objectives', { name: "The customer's", organization: 'Customer|1' });
      db.add('key-results', { title: 'Its win', objective });
    },
  });

  await screen.findByRole('button', { name: "Actions for The customer's" });
  expect(screen.queryByRole('button', { name: "Actions for The branch's" })).toBeNull();

  await user.click(screen.getByRole('button', { name: "Details of The customer's" }));
  await user.click(await screen.findByRole('button', { name: /Its win$/ }));
  await screen.findByText('Customer-success captain');
  await networkIdle();
  expect(demo.requests.filter(({ address }) => address.includes('team_member_options'))).toEqual([]);
});

test('the sales captain of an open objective is one of the administrators, and is saved at once', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: PLAYBOOK,
    prepare: ({ db }) => db.add('objectives', { name: 'Shorter queues', organization: 'Broker|1' }),
  });
  await user.click(await screen.findByRole('button', { name: 'Details of Shorter queues' }));
  await user.click(await screen.findByRole('combobox', { name: 'Sales captain' }));

  const [administrator] = await screen.findAllByRole('option');
  expect(administrator).toHaveTextContent('Administrator');
  expect(screen.getAllByRole('option')).toHaveLength(1);
  if (administrator) await user.click(administrator);

  const [objective] = demo.db.where('objectives', { name: 'Shorter queues' });
  await waitFor(() => expect(objective?.one('sales-responsible-person')).toBeDefined());
});

test('an objective that has moved to another branch no longer counts beneath its parent', async () => {
  const { demo, visit } = await startApp({
    at: PLAYBOOK,
    prepare({ db }) {
      const parent = db.add('objectives', { name: 'Fewer idle trucks', organization: 'Broker|1' });
      db.add('objectives', { name: 'Shorter queues', organization: 'Broker|1', parent });
    },
  });
  const row = async () => (await screen.findByText('Fewer idle trucks')).closest('li');
  expect(await row()).toHaveTextContent('1 objective');

  demo.db
    .all('objectives')
    .find((each) => each.text('name') === 'Shorter queues')
    ?.set({ organization: 'Broker|2' });
  await visit('/about');
  await visit(PLAYBOOK);
  await waitFor(async () => expect(await row()).not.toHaveTextContent('1 objective'));
});
