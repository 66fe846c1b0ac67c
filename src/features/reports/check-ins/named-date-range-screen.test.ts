import { MemoryHistory } from '@core/router/history/memory-history';
import { RouterHistory } from '@core/router/history/router-history';
import { Route } from '@core/router/route';
import { Router } from '@core/router/router';
import { mount } from '@core/router/tree/mount';
import { RouteTree } from '@core/router/tree/route-tree';
import { App } from '@core/services/app';
import { expect, onTestFinished, test, vi } from 'vitest';
import { defaultDateRange, NamedDateRangeScreen } from './named-date-range-screen';

async function open(address: string) {
  vi.setSystemTime(new Date('2024-03-16T23:50-05:00'));
  const loads: string[] = [];

  class ReportRoute extends Route {
    override screen = this.screenState(NamedDateRangeScreen);
    override behaviours = [defaultDateRange()];
    override model = () => loads.push(`${this.screen.startOn} ${this.screen.endOn}`);
  }

  const app = new App();
  const routes = mount('', { now: () => Promise.resolve({ ReportRoute }) });
  app
    .provide(RouteTree, () => RouteTree.from({ names: [], mounts: [routes] }))
    .provide(RouterHistory, () => new MemoryHistory(app, address));
  onTestFinished(() => app.destroy());

  const router = app.use(Router);
  router.start();
  await router.settled();

  return { router, loads, screen: router.screenFor('now', NamedDateRangeScreen) };
}

test.each([
  ['/now', '2024-03-01 2024-03-15'],
  ['/now?selectedNamedDateRange=yesterday', '2024-03-15 2024-03-15'],
  ['/now?startOn=2024-01-01&endOn=2024-01-31', '2024-01-01 2024-01-31'],
])('%s loads %s, once', async (address, days) => {
  const { router, loads } = await open(address);

  expect(loads).toEqual([days]);
  expect(`${router.current?.query.startOn} ${router.current?.query.endOn}`).toBe(days);
});

test('after midnight, today is the new day', async () => {
  const { router, loads, screen } = await open('/now');

  vi.setSystemTime(new Date('2024-03-17T00:10-05:00'));
  screen.selectNamedDateRange('today');
  await router.settled();

  expect(loads.at(-1)).toBe('2024-03-17 2024-03-17');
});

test('a time limit that was set yesterday holds at the same time today', async () => {
  const { screen } = await open('/now?selectedNamedDateRange=today');
  screen.setStartAtMax('2024-03-16T07:00:00-05:00');

  vi.setSystemTime(new Date('2024-03-17T08:00-05:00'));
  screen.selectNamedDateRange('today');
  expect(screen.latestStart).toEqual(new Date('2024-03-17T07:00:00-05:00'));
});

test('only today keeps a time limit, and an unknown name changes no days', async () => {
  const { screen } = await open('/now');
  screen.setStartAtMax('2024-03-16T09:00:00-05:00');

  screen.selectNamedDateRange('today');
  expect(screen.startAtMax).toBe('2024-03-16T14:00:00.000Z');

  screen.selectNamedDateRange('last_century');
  expect(screen).toMatchObject({ selectedNamedDateRange: null, startAtMax: null, startOn: '2024-03-16' });
});
