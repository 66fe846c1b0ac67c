import { MemoryHistory } from '@core/router/history/memory-history';
import { RouterHistory } from '@core/router/history/router-history';
import { Route } from '@core/router/route';
import { Router } from '@core/router/router';
import { mount } from '@core/router/tree/mount';
import { RouteTree } from '@core/router/tree/route-tree';
import { task } from '@core/tasks/task';
import { resolved } from '@core/tasks/waits';
import { resolveFiltersFromRouteModels } from '@spare/loading/record-behaviours';
import { flashTexts } from '@testing/flash-texts';
import { scriptedStore } from '@testing/scripted-store';
import { expect, test } from 'vitest';
import { modelTask } from './model-task';
import { findRecordOrRedirect, requireEditable, rollbackOnDeactivate } from './record-behaviours';

class ShowRoute extends Route {
  override modelTask = modelTask(this, () =>
    findRecordOrRedirect(this, { type: 'margin-note', id: this.param('user_id') }),
  );
}

class EditRoute extends Route {
  override behaviours = [
    requireEditable(ShowRoute, (note) => resolved(note.body !== 'Final')),
    rollbackOnDeactivate(),
  ];

  override modelTask = modelTask(this, () => this.enclosing(ShowRoute).modelTask.wait());

  readonly filterTask = task(this, () =>
    resolveFiltersFromRouteModels(this, { 'margin-note': 'browse.users.show', user: 'browse.users' }),
  );
}

function openRouter() {
  const { app, store, nextRequest } = scriptedStore();
  const plain = () => Promise.resolve(class extends Route {});
  const routes = mount('', {
    'browse.users': plain,
    'browse.users.show': { layout: () => Promise.resolve(ShowRoute), page: plain },
    'browse.users.show.edit': () => Promise.resolve(EditRoute),
    'browse.far-away': () => new Promise<never>(() => {}),
  });

  const router = app
    .provide(RouteTree, () => RouteTree.from({ mounts: [routes] }))
    .provide(RouterHistory, () => new MemoryHistory(app, '/browse/users/1/edit'))
    .use(Router);

  return { app, store, router, nextRequest };
}

async function openEditScreen(response: object, status = 200) {
  const { app, store, router, nextRequest } = openRouter();

  router.start();
  await router.settled();
  await (await nextRequest()).respond(response, status);
  await router.settled();

  return { app, store, router, nextRequest, flashes: flashTexts(app) };
}

const note = (body: string) => ({ data: { type: 'margin-notes', id: '1', attributes: { body } } });

test.each([
  [note('Draft'), 200, '/browse/users/1/edit', []],
  [note('Final'), 200, '/browse/users/1', ['margin note cannot be edited.']],
  [{ errors: [] }, 404, '/browse/users', ['margin note (# 1) is not found.']],
])('the response %j (%i) leads to %s', async (response, status, path, messages) => {
  const { router, flashes } = await openEditScreen(response, status);

  expect([router.current?.path, flashes]).toEqual([path, messages]);
});

test.each([
  [note('Final'), 200],
  [{ errors: [] }, 404],
])('the late response %j (%i) does not bring back a user who has left', async (response, status) => {
  const { app, router, nextRequest } = openRouter();
  router.start();
  await router.settled();
  const request = await nextRequest();

  router.visit('/browse/far-away');
  await request.respond(response, status);
  expect([router.pending?.to.path, flashTexts(app)]).toEqual(['/browse/far-away', []]);
});

test('a query can use the records of enclosing routes', async () => {
  const { router } = await openEditScreen(note('Draft'));
  const edit = router.activeSlots.at(-1)?.route as EditRoute;

  expect(await edit.filterTask.perform()).toEqual({ 'margin-note': '1' });
});

test('leaving the screen drops its edits, but a changed query parameter does not', async () => {
  const { store, router } = await openEditScreen(note('Draft'));
  const edited = Object.assign(store.peek('margin-note', '1') ?? {}, { body: 'Half a thought' });

  router.visit('/browse/users/1/edit?tab=2');
  await router.settled();
  expect(edited.body).toBe('Half a thought');

  router.visit('/browse/users/1');
  await router.settled();
  expect(edited.body).toBe('Draft');
});

async function editNote() {
  const opened = await openEditScreen(note('Draft'));
  const edited = opened.store.peek('margin-note', '1');
  if (!edited) throw new Error('The note was not loaded');
  edited.body = 'Half a thought';

  async function visit(address: string) {
    opened.router.visit(address);
    await opened.router.settled();
  }

  return { ...opened, edited, visit };
}

test("going straight to another record's edit screen drops the edits too", async () => {
  const { edited, visit } = await editNote();
  await visit('/browse/users/2/edit');

  expect(edited.body).toBe('Draft');
});

test.each([
  ['accepted', 204, false, 'Half a thought'],
  ['refused', 422, false, 'Draft'],
  ['refused when the user is back at the form', 422, true, 'Half a thought'],
])('the user leaves during a save that is %s', async (_, status, comesBack, body) => {
  const { edited, visit, nextRequest } = await editNote();
  edited.save().wait(() => undefined);
  const save = await nextRequest();

  await visit('/browse/users/1');
  if (comesBack) await visit('/browse/users/1/edit');
  expect(edited.body).toBe('Half a thought');

  await save.respond('', status);
  expect(edited.body).toBe(body);
});
