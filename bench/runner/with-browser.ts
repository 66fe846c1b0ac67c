import { existsSync } from 'node:fs';
import { join } from 'node:path';
import { type DemoUser, emailAddressOf } from '@demo/demo-users';
import { demoHost, type ServedDemo } from '@demo/serve-demo';
import { type BrowserContext, chromium, type Page, type Request } from '@playwright/test';
import { buildClient } from '@testing/browser/builds';
import { chromiumLaunchOptions, installChromiumIfMissing } from '@testing/browser/chromium';
import { keepOffTheInternet, startClockAt, storeSession } from '@testing/browser/prepare-context';

/** Late on a working day, when nearly all of it has happened. At night, screens show another day than the plans that a benchmark adds. */
const AFTERNOON = new Date('2026-06-10T21:30:00Z');

interface BenchOptions {
  as?: DemoUser;
  scale?: 'large' | 'busy';
  /** The time of the server and the browser. */
  now?: Date;
}

const REQUESTS_SHOWN = 20;

export interface BrowserBench extends Pick<ServedDemo, 'demo' | 'url'> {
  page: Page;
  /** Opens a further page of the same browser and user. */
  openPage: () => Promise<Page>;
}

/** Measures in a blank page, with the production build and the large company (or the "busy" one, of real size) at `url`. */
export async function withBrowser<T>(
  measure: (bench: BrowserBench) => Promise<T>,
  { as: user, scale = 'large', now = AFTERNOON }: BenchOptions = {},
): Promise<T> {
  installChromiumIfMissing();

  const folder = process.env.BUILD_FOLDER ?? '.output';
  const clientFolder = existsSync(join(folder, 'client')) ? join(folder, 'client') : buildClient(folder);

  const browser = await chromium.launch(chromiumLaunchOptions());
  const { demo, url, close } = await demoHost({ scale, now }).serve({ clientFolder });

  try {
    const context = await browser.newContext({ viewport: { width: 1440, height: 900 } });
    await startClockAt(context, now);
    if (user) await storeSession(context, url, demo.accessTokenFor(emailAddressOf(user)));

    const openRequests = trackOpenRequests(context);
    const openPage = async () => {
      const page = await context.newPage();
      await keepOffTheInternet(page);
      return page;
    };

    try {
      return await measure({ page: await openPage(), openPage, demo, url });
    } catch (failure) {
      const latest = demo.requests
        .slice(-REQUESTS_SHOWN)
        .map(({ status, method, address }) => [status, method, address]);
      console.error('The browser was waiting for', openRequests());
      console.error(`The server had ${demo.openRequestCount} requests under way, and last got`, latest);
      throw failure;
    }
  } finally {
    await browser.close();
    close();
  }
}

function trackOpenRequests(context: BrowserContext): () => string[] {
  const requests = new Set<Request>();
  context.on('request', (request) => requests.add(request));
  context.on('requestfinished', (request) => requests.delete(request));
  context.on('requestfailed', (request) => requests.delete(request));

  return () => [...requests].map((request) => `${request.method()} ${decodeURIComponent(request.url())}`);
}
