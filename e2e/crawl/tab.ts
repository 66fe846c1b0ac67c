import { type DemoUser, emailAddressOf } from '@demo/demo-users';
import type { ServedDemo } from '@demo/serve-demo';
import { SESSION_KEY, storedSessionFor } from '@platform/access-token/stored-session';
import type { Page } from '@playwright/test';
import { PageWatcher } from '../harness/page-watcher';

export const MONITOR = { width: 1440, height: 900 };
export const PHONE = { width: 390, height: 844 };

/**
 * The one page of a worker. Loading the client's code costs more than any screen, so the code stays, and each
 * visit gets a new application with empty storage. No module holds state, so no visit can tell what came before it.
 */
export class Tab {
  readonly watcher: PageWatcher;

  constructor(
    readonly page: Page,
    readonly served: ServedDemo,
  ) {
    this.watcher = new PageWatcher(page);
  }

  async load(): Promise<void> {
    await this.page.goto(this.served.url);
    await this.watcher.problems();
    await this.stop();
  }

  /** Starts the client at an address, as a link from outside would; signed in, if a user is named. */
  async start(
    address: string,
    user: DemoUser | undefined,
    { settings, size = MONITOR }: { settings?: object; size?: typeof MONITOR } = {},
  ): Promise<void> {
    const session = user && storedSessionFor(this.served.demo.accessTokenFor(emailAddressOf(user)));

    await this.page.setViewportSize(size);
    await this.page.evaluate(
      (visit) => {
        localStorage.clear();
        sessionStorage.clear();
        if (visit.session) localStorage.setItem(visit.key, visit.session);
        if (visit.settings) localStorage.setItem('storage:ui', JSON.stringify(visit.settings));

        history.replaceState(null, '', `#${visit.address}`);
        dispatchEvent(new Event('client:start'));
      },
      { address, session, settings, key: SESSION_KEY },
    );
  }

  /** Returns what has gone wrong since the last look. */
  async stop(): Promise<string[]> {
    await this.page.evaluate(() => dispatchEvent(new Event('client:stop')));
    await this.page.context().clearCookies();

    return this.watcher.lastProblems();
  }

  get address(): string {
    return new URL(this.page.url()).hash.slice(1);
  }

  /** The client shows neither the screen that was asked for nor one that it forwards to. */
  async wrongTurns({ isSignedOut = false, isNotFound = false } = {}): Promise<string[]> {
    if (this.address.startsWith('/login') && !isSignedOut) return ['It leads to signing in'];

    const showsNotFound = (await this.page.locator('[data-not-found]').count()) > 0;
    return showsNotFound && !isNotFound ? ['The not-found page shows'] : [];
  }
}
