import { Route } from '@core/router/route';
import { mount } from '@core/router/tree/mount';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';
import { Container } from './container';
import { Sidebar } from './sidebar';
import { extraWidePage, widePage } from './wide-page';

test("a wide page takes the sidebar's room until it is left", async () => {
  class WideRoute extends Route {
    override behaviours = [widePage()];
  }
  class ExtraWideRoute extends Route {
    override behaviours = [extraWidePage()];
  }

  const { app, visit } = await startApp({
    at: '/wide',
    mounts: [
      mount('', { wide: () => Promise.resolve(WideRoute), wider: () => Promise.resolve(ExtraWideRoute) }),
    ],
  });
  const layout = () => [app.use(Container).maxWidth, app.use(Sidebar).isVisible];
  expect(layout()).toEqual([1900, false]);

  await visit('/wider');
  expect(layout()).toEqual([4000, false]);

  await visit('/browse');
  expect(layout()).toEqual([1560, true]);
});
