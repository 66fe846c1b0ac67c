import { Router } from '@core/router/router';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test } from 'vitest';

test('each page that opens is noted with its memory, for the next error report', async () => {
  const memory = { usedJSHeapSize: 40_000_000, jsHeapSizeLimit: 4_000_000_000 };
  Object.defineProperty(performance, 'memory', { configurable: true, value: memory });
  onTestFinished(() => void Reflect.deleteProperty(performance, 'memory'));

  const { app, errorReports } = await startApp({ at: '/browse/users/me' });

  expect(app.use(NavHierarchy)).toMatchObject(memory);
  expect(errorReports.events.at(-1)).toEqual({
    action: 'page-opened',
    routeName: app.use(Router).current?.name,
    ...memory,
  });
});
