import { SESSION_KEY, storedSessionFor } from '@platform/access-token/stored-session';
import type { BrowserContext } from '@playwright/test';

/** Answers every request that would leave the machine (map tiles, avatars) with nothing. */
export async function keepOffTheInternet(context: BrowserContext): Promise<void> {
  await context.route(/^https?:\/\/(?!127\.0\.0\.1|localhost)/, (route) => route.fulfill({ status: 204 }));
}

/** Leaves the session that signing in would have left. It is stored once, so that logging out works. */
export async function storeSession(context: BrowserContext, url: string, accessToken: string): Promise<void> {
  await context.setStorageState({
    cookies: [],
    origins: [{ origin: url, localStorage: [{ name: SESSION_KEY, value: storedSessionFor(accessToken) }] }],
  });
}
