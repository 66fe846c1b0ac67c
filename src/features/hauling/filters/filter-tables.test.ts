import { MemoryHistory } from '@core/router/history/memory-history';
import { RouterHistory } from '@core/router/history/router-history';
import { Route } from '@core/router/route';
import { Router } from '@core/router/router';
import { mount } from '@core/router/tree/mount';
import { RouteTree } from '@core/router/tree/route-tree';
import { platformApp } from '@testing/platform-app';
import type { Filter } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { expect, test } from 'vitest';
import { DRIVER_SHIFT_FILTERS, USER_SHIFT_FILTERS } from './shift-filters';
import { TRUCKER_FILTERS } from './trucker-filters';

const TABLES = {
  truckers: TRUCKER_FILTERS,
  driverShifts: DRIVER_SHIFT_FILTERS,
  userShifts: USER_SHIFT_FILTERS,
};

async function filterAt(table: Readonly<Record<string, Filter>>, query: string) {
  const ListScreen = filteredScreen(table);

  class ListRoute extends Route {
    override screen = this.screenState(ListScreen);
  }

  const routes = mount('about', { 'glossary-terms': () => Promise.resolve({ ListRoute }) });
  const { app } = platformApp();
  app
    .provide(RouteTree, () => RouteTree.from({ names: ['login'], mounts: [routes] }))
    .provide(RouterHistory, () => new MemoryHistory(app, `/about/glossary-terms?${query}`));

  const router = app.use(Router);
  router.start();
  await router.settled();

  return router.screenFor('about.glossary-terms', ListScreen).filter;
}

test.each([
  ['truckers', '', { 'is-active': true }],
  ['truckers', 'company-name=ACME&is-active=false', { 'company-name': 'acme', 'is-active': false }],
  ['truckers', 'is-active=all', {}],

  ['driverShifts', '', {}],
  [
    'driverShifts',
    'job-id=7&with-job-production-plan=false&ticket-number=A1&with-time-card=true&relative-start-time=past',
    { job: '7', 'with-job-production-plan': false, 'time-card-ticket-number': 'A1', 'on-time-card': true },
  ],

  ['userShifts', '', {}],
  ['userShifts', 'with-driver=false', { 'without-seller-operations-contact': true }],
  [
    'userShifts',
    'with-driver=true&driver=5&time-card-status=approved&start-date=2026-05-01',
    {
      'without-seller-operations-contact': false,
      'seller-operations-contact': '5',
      'time-card-status': 'approved',
    },
  ],
] as const)('%s at "%s" ask for %o', async (name, query, filter) => {
  expect(await filterAt(TABLES[name], query)).toEqual(filter);
});
