import { pathToFileURL } from 'node:url';
import { type DemoUser, emailAddressOf } from '@demo/demo-users';
import type { demoHost, DemoHost, ServedDemo } from '@demo/serve-demo';
import type { DemoServer } from '@demo/server/demo-server';
import { SESSION_KEY, storedSessionFor } from '@platform/access-token/stored-session';
import type { ConfigurationJson } from '@platform/configuration/configuration';
import { test as base } from '@playwright/test';
import { keepOffTheInternet, startClockAt } from '@testing/browser/prepare-context';
import { TEST_TIME } from '@testing/test-time';

export { expect } from '@playwright/test';

interface Fixtures {
  /** `test.use({ configuration })` lays settings over those of the host page. */
  configuration: ConfigurationJson;
  /** The most rows that the server sends in one response, whatever was asked for. `DEMO_PAGE_CAP` sets it for any journey. */
  pageCap: number;
  /** This test's own server: its data, its faults and the requests that it got. */
  demo: DemoServer;
  /** Opens an address of the client, such as "/browse/branches/1"; signed in, if a user is named. */
  visit: (address: string, options?: { as?: DemoUser | `${string}@${string}` }) => Promise<void>;
  served: ServedDemo;
}

interface WorkerFixtures {
  /** Where the clocks start. A file that sets it gets a demo company of its own. */
  now: Date;
  host: DemoHost;
}

export const test = base.extend<Fixtures, WorkerFixtures>({
  configuration: [{}, { option: true }],
  pageCap: [Number(process.env.DEMO_PAGE_CAP ?? 25), { option: true }],

  now: [TEST_TIME, { option: true, scope: 'worker' }],

  host: [
    async ({ now }, provide) => {
      const bundle: { demoHost: typeof demoHost } = await import(
        pathToFileURL(process.env.E2E_DEMO_BUNDLE ?? '').href
      );
      const { DEMO_SCALE, DEMO_HISTORY } = process.env;
      await provide(bundle.demoHost({ scale: DEMO_SCALE, hasHistory: !!DEMO_HISTORY, now }));
    },
    { scope: 'worker' },
  ],

  served: async ({ host, configuration }, provide) => {
    const served = await host.serve({ clientFolder: process.env.E2E_CLIENT_FOLDER, configuration });
    await provide(served);
    served.close();
  },

  demo: ({ served: { demo }, pageCap }, provide) => {
    demo.pageCap = { rows: pageCap };
    return provide(demo);
  },
  baseURL: ({ served }, provide) => provide(served.url),

  context: async ({ context, demo }, provide) => {
    await startClockAt(context, new Date(demo.db.calendar.now));
    await provide(context);
  },

  page: async ({ page }, provide) => {
    await keepOffTheInternet(page);
    await provide(page);
  },

  visit: ({ page, demo }, provide) =>
    provide(async (address, { as: user } = {}) => {
      if (user) {
        // A page of the same origin that does not start the client.
        await page.goto('/VERSION.txt');
        await page.context().clearCookies();
        await page.evaluate(
          ({ key, session }) => {
            localStorage.clear();
            localStorage.setItem(key, session);
          },
          { key: SESSION_KEY, session: storedSessionFor(demo.accessTokenFor(emailAddressOf(user))) },
        );
      }
      await page.goto(`/#${address}`);
    }),
});
