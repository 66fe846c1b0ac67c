import { provideClient } from '@app/provide-client';
import { Router } from '@core/router/router';
import { emptyPage, mount } from '@core/router/tree/mount';
import { App } from '@core/services/app';
import { ServerFetch } from '@data/server/server-fetch';
import { provideStandIns } from '@platform/provide-stand-ins';
import { CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { screen } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { expect, onTestFinished, test } from 'vitest';

const PLAN = `${CUSTOMER}.job-production-plans.show`;
const TIME_CARD = `${TRUCKER}.shifts.show.time-cards.show`;

const to = (type: string, id: string) => ({ data: { type, id } });

const RESPONSES: Record<string, object> = {
  '/v1/job-production-plans/9': {
    data: { type: 'job-production-plans', id: '9', relationships: { customer: to('customers', '4') } },
    included: [{ type: 'customers', id: '4', relationships: { broker: to('brokers', '2') } }],
  },
  '/v1/time-cards/9': {
    data: {
      type: 'time-cards',
      id: '9',
      relationships: {
        broker: to('brokers', '2'),
        trucker: to('truckers', '5'),
        'tender-job-schedule-shift': to('tender-job-schedule-shifts', '6'),
      },
    },
  },
};

class CannedFetch extends ServerFetch {
  override fetch(url: string): Promise<Response> {
    const response = RESPONSES[new URL(url).pathname];
    return Promise.resolve(new Response(JSON.stringify(response ?? {}), { status: response ? 200 : 404 }));
  }
}

test.each([
  [PLAN, '9', '/browse/branches/2/customers/4/job-production-plans/9', []],
  [TIME_CARD, '9', '/browse/branches/2/truckers/5/shifts/6/time-cards/9', []],
  [PLAN, '404', '/start', ['There was a problem transitioning to that route.']],
  ['logout', '9', '/jump-to', []],
])('a jump to %s with the id %s ends at %s', async (routeName, id, path, messages) => {
  const app = new App();
  onTestFinished(() => app.destroy());
  provideStandIns(app);
  app.provide(ServerFetch, () => new CannedFetch(app));
  provideClient(app, { address: '/start', mounts: [mount('', { start: emptyPage })] });

  const router = app.use(Router);
  router.start();
  await router.settled();

  // Only where the jump leads matters here, not what that screen would load.
  let headingFor = '';
  router.addGate((transition) => {
    if (headingFor.startsWith('/browse')) return;

    headingFor = transition.to.path;
    if (headingFor.startsWith('/browse')) transition.abort();
  });

  router.transitionTo('jump-to', { query: { routeName, id } });
  await router.settled();

  expect(headingFor).toBe(path);
  expect(flashTexts(app)).toEqual(messages);
});

test("a record's type and id lead to its page, and a type without a page says so", async () => {
  const { router, visit } = await startApp({
    as: 'planner',
    at: '/browse/jump-to?toResource=job-production-plan&toResourceId=1',
  });
  expect(router.current?.address).toBe('/browse/branches/1/customers/1/job-production-plans/1');

  await visit('/browse/jump-to?toResource=language&toResourceId=1');
  expect(await screen.findByText('This link names nothing to open')).toBeTruthy();
});

test.each(['operations', 'manager'])(
  "a link to a time card leads a customer's approver (%s) to the customer's side",
  async (kind) => {
    const { router, networkIdle, visit, demo } = await startApp({
      as: 'customer',
      at: '/browse',
      prepare({ db }) {
        for (const row of db.where('customer-memberships', { user: 3 })) row.set({ kind });
      },
    });
    const card = demo.db
      .all('time-cards')
      .find(
        (each) => each.one('customer')?.id === '1' && each.one('accepted-customer-tender-job-schedule-shift'),
      );

    await visit(`/jump-to?routeName=${TIME_CARD}&id=${card?.id}`);
    await networkIdle();
    expect(router.current?.path).toMatch(
      new RegExp(`^/browse/branches/1/customers/1/shifts/\\d+/time-cards/${card?.id}$`),
    );
  },
);

test('a link to a time card leads a trucker to its own side, although memberships cannot be read', async () => {
  const { router, networkIdle, visit, demo } = await startApp({
    as: 'trucker',
    at: '/browse',
    prepare: ({ faults }) => faults.add({ path: '/v1/trucker-memberships', status: 403 }),
  });
  const card = demo.db
    .all('time-cards')
    .find(
      (each) => each.one('trucker')?.id === '1' && each.one('accepted-customer-tender-job-schedule-shift'),
    );

  await visit(`/jump-to?routeName=${TIME_CARD}&id=${card?.id}`);
  await networkIdle();
  expect(router.current?.path).toMatch(/^\/browse\/branches\/1\/truckers\/1\/shifts\//);
});
