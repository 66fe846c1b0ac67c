import { humanize } from '@lib/text/casing';
import { ActionItemMetadata } from '@records/action-items/action-item-metadata';
import { screen, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { dueState } from './due-state';

test.each([
  ['2030-05-14', 'overdue'],
  ['2030-05-20', 'soon'],
  ['2030-05-22', 'later'],
])('on 14 May, a due date of %s is %s', (dueOn, state) => {
  expect(dueState(dueOn, '2030-05-14')).toBe(state);
});

test('an item may have any kind that the server names', async () => {
  const { user, app } = await startApp({ as: 'admin', at: '/browse/admin/action-item-tracker' });
  const { kinds } = app.use(ActionItemMetadata);

  const [first] = await screen.findAllByRole('button', { name: /^Kind: / });
  await user.click(first ?? document.body);
  const offered = (await screen.findAllByRole('menuitem')).map(({ textContent }) => textContent);
  expect(offered).toEqual(kinds.map((kind) => humanize(kind)));
  expect(offered.length).toBeGreaterThan(1);
});

test('a move holds through the edits that follow it, also when the user leaves at once', async () => {
  const { user, demo, visit } = await startApp({ as: 'admin', at: '/browse/admin/action-item-tracker' });
  const tracker = demo.db.get('action-item-trackers', 2);
  const title = tracker.one('action-item')?.text('title') ?? '';
  const moveUp = () => screen.findByRole('button', { name: `Move ${title} up` });

  await user.click(await moveUp());
  await expect.poll(() => screen.getAllByRole('row')[1]?.textContent).toContain(title);

  const row = within(screen.getAllByRole('row')[1] ?? document.body);
  await user.click(row.getAllByRole('button', { expanded: false })[0] ?? document.body);
  await user.click(await screen.findByRole('switch', { name: 'Due date agreed' }));
  await user.type(screen.getByLabelText('Effort in minutes'), '90');
  await visit('/browse/admin');

  await expect
    .poll(() =>
      ['priority-index', 'has-due-date-agreement', 'dev-effort-minutes'].map((key) => tracker.get(key)),
    )
    .toEqual([1, true, 90]);
});

test('an item that was not tracked yet takes its place, although the page is left while its tracker is made', async () => {
  const { user, demo, visit } = await startApp({
    as: 'admin',
    at: '/browse/admin/action-item-tracker',
    prepare: ({ db }) =>
      db.add('action-items', { id: 901, title: 'Order cones', 'responsible-organization': 'Broker|1' }),
  });
  const last = demo.db.all('action-item-trackers').length;

  const release = demo.faults.hold({ method: 'POST', path: '/v1/action-item-trackers' });
  await user.click(await screen.findByRole('button', { name: 'Move Order cones up' }));
  await visit('/browse/admin');
  release();

  await expect
    .poll(() => demo.db.get('action-items', 901).one('tracker')?.number('priority-index'))
    .toBe(last);
});

test('an update can be requested for an item that was not tracked yet', async () => {
  const { user, demo } = await startApp({
    as: 'admin',
    at: '/browse/admin/action-item-tracker?searchString=Order%20cones',
    prepare: ({ db }) =>
      db.add('action-items', { id: 901, title: 'Order cones', 'responsible-organization': 'Broker|1' }),
  });
  const move = await screen.findByRole('button', { name: 'Move Order cones up' });
  const [unfold] = within(move.closest('tr') ?? document.body).getAllByRole('button', { expanded: false });
  await user.click(unfold ?? document.body);
  await user.click(await screen.findByRole('button', { name: 'Request an Update' }));

  const dialog = within(await screen.findByRole('dialog', { name: 'Update Request' }));
  await pickOption(user, /^Requested from/, /./);
  await user.type(dialog.getByLabelText(/^Due/), demo.db.calendar.day(2));
  await user.type(dialog.getByRole('textbox', { name: 'Question' }), 'Are they here?');
  await user.click(dialog.getByRole('button', { name: 'Create' }));

  await screen.findByText('Are they here?');
  const [request] = demo.db.where('action-item-tracker-update-requests', {
    'request-note': 'Are they here?',
  });
  expect(request?.one('action-item-tracker.action-item')?.id).toBe('901');
});

test('a tracker that a colleague has created meanwhile keeps what they entered', async () => {
  const { user, demo, networkIdle } = await startApp({
    as: 'admin',
    at: '/browse/admin/action-item-tracker',
    prepare: ({ db }) =>
      db.add('action-items', { id: 901, title: 'Order cones', 'responsible-organization': 'Broker|1' }),
  });
  const moveUp = await screen.findByRole('button', { name: 'Move Order cones up' });
  await networkIdle();
  const tracker = demo.db.add('action-item-trackers', { 'action-item': 901, 'dev-effort-minutes': 120 });

  await user.click(moveUp);

  await expect.poll(() => tracker.number('priority-index')).toBeGreaterThan(0);
  expect(demo.db.get('action-items', 901).one('tracker')?.number('dev-effort-minutes')).toBe(120);
});

test('the update is posted as a comment only once its request is saved, also when the page is left', async () => {
  const { user, demo, visit } = await startApp({
    as: 'admin',
    at: '/browse/admin/action-item-tracker',
    prepare({ db }) {
      for (const request of db.all('action-item-tracker-update-requests')) request.remove();
      db.add('action-item-tracker-update-requests', {
        'action-item-tracker': 1,
        'requested-by': 1,
        'requested-from': 1,
        'due-on': db.calendar.day(2),
        'request-note': 'Where does it stand?',
      });
    },
  });
  const title = demo.db.get('action-item-trackers', 1).one('action-item')?.text('title') ?? '';
  const posted = () => demo.db.where('comments', { body: 'Half done' }).length;

  const move = await screen.findByRole('button', { name: `Move ${title} up` });
  const row = within(move.closest('tr') ?? document.body);
  await user.click(row.getAllByRole('button', { expanded: false })[0] ?? document.body);
  await user.click(await screen.findByRole('button', { name: 'Answer' }));

  const dialog = within(await screen.findByRole('dialog', { name: 'Update Request' }));
  await user.type(dialog.getByRole('textbox', { name: 'Update' }), 'Half done');
  await user.click(dialog.getByRole('checkbox', { name: /Post the update/ }));

  demo.faults.add({
    method: 'PATCH',
    path: '/v1/action-item-tracker-update-requests',
    status: 422,
    times: 1,
  });
  await user.click(dialog.getByRole('button', { name: 'Update' }));
  await dialog.findByRole('alert');
  expect(posted()).toBe(0);

  const release = demo.faults.hold({ method: 'PATCH', path: '/v1/action-item-tracker-update-requests' });
  await user.click(dialog.getByRole('button', { name: 'Update' }));
  await visit('/browse/admin');
  release();
  await expect.poll(posted).toBe(1);
});

test('a refused effort stays in its field, with the reason', async () => {
  const { user, demo } = await startApp({ as: 'admin', at: '/browse/admin/action-item-tracker' });
  const [, first] = await screen.findAllByRole('row');
  const [unfold] = within(first ?? document.body).getAllByRole('button', { expanded: false });
  await user.click(unfold ?? document.body);

  demo.faults.add({ path: '/v1/action-item-trackers', status: 422, detail: 'Too much' });
  const effort = await screen.findByLabelText<HTMLInputElement>('Effort in minutes');
  await user.clear(effort);
  await user.type(effort, '95');
  await user.tab();

  await screen.findByText(/Too much/);
  expect(effort.value).toBe('95');
});
