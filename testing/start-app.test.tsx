import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { mount } from '@core/router/tree/mount';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { Server } from '@data/server/server';
import { screen } from '@testing-library/react';
import { expect, it } from 'vitest';
import { startApp } from './start-app';

class WhoRoute extends Route {
  override modelTask = task(this, () => fromPromise(() => this.use(Server).send({ path: '/v1/users/me' })));
}

const WhoView = routeView(WhoRoute, ({ route }) => (
  <p>{JSON.stringify(route.modelTask.last?.value) ?? 'Waiting'}</p>
));

it('shows a screen with the data of its own demo server, as the named user', async () => {
  await startApp({
    as: 'planner',
    at: '/who',
    mounts: [mount('', { who: () => Promise.resolve(WhoView) })],
    prepare: ({ db }) => db.get('users', 2).set({ name: 'Renamed Planner' }),
  });

  expect(await screen.findByText(/Renamed Planner/)).toBeVisible();
});
