import { SESSION_KEY, storedSessionFor } from '@platform/access-token/stored-session';
import type { BrowserContext, Page } from '@playwright/test';

/**
 * Responds to every request that would leave the machine (map tiles, avatars) with nothing. Unlike a route, it neither slows
 * down the requests that stay nor turns the browser's cache off.
 */
export async function keepOffTheInternet(page: Page): Promise<void> {
  const browser = await page.context().newCDPSession(page);

  // The page may have cancelled the request.
  browser.on('Fetch.requestPaused', ({ requestId }) =>
    browser.send('Fetch.fulfillRequest', { requestId, responseCode: 204 }).catch(() => {}),
  );

  await browser.send('Fetch.enable', { patterns: [{ urlPattern: 'https://*' }] });
}

/** Stores a session, as signing in does. It does so only once, so that logging out works. */
export async function storeSession(context: BrowserContext, url: string, accessToken: string): Promise<void> {
  await context.setStorageState({
    cookies: [],
    origins: [{ origin: url, localStorage: [{ name: SESSION_KEY, value: storedSessionFor(accessToken) }] }],
  });
}

/**
 * Sets the date of every page. Time goes on from there, and starts there again when the client restarts. Unlike Playwright's clock,
 * this leaves the timers alone.
 */
export async function startClockAt(context: BrowserContext, start: Date): Promise<void> {
  await context.addInitScript(
    (clock) => {
      const RealDate = Date;
      const now = () => RealDate.now() + clock.offset;
      addEventListener('client:start', () => (clock.offset = clock.start - RealDate.now()));

      globalThis.Date = new Proxy(RealDate, {
        construct: (_, values, subclass) =>
          Reflect.construct(RealDate, values.length > 0 ? values : [now()], subclass),
        get: (_, key) => (key === 'now' ? now : Reflect.get(RealDate, key)),
      });
    },
    { start: start.getTime(), offset: start.getTime() - Date.now() },
  );
}
