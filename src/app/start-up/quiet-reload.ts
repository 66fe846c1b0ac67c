import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { allSettled, fromPromise, waitUntil } from '@core/tasks/waits';
import { resourcePath, Server } from '@data/server/server';
import { ServerFetch } from '@data/server/server-fetch';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Internet } from '@platform/network/internet';
import { NetworkStatus } from '@platform/network/network-status';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';

/** If the server takes longer than this to respond, the connection is too slow for a reload. */
const LONGEST_RESPONSE_MS = 3000;

/** The pause before an unused page tries to reload again. At night all open pages do this, even while the server is down. */
export const TRY_AGAIN_MS = 50_000;

/** Reloads the page without being asked, but only if nothing is lost. */
export class QuietReload extends Service {
  // Created early, because this service only knows the changes since it was created.
  private readonly network = this.use(NetworkStatus);

  /** Like `try`, but waits until nothing is loading, which may be a long export. For a reload in the middle of a screen. */
  tryBetweenReads(): Flow<boolean> {
    return this.try(() => !this.use(Server).isReading);
  }

  /** Reloads the page if that is safe. Returns whether it did. */
  *try(isReady = () => true): Flow<boolean> {
    const isSafe = () =>
      isReady() && this.use(UnsavedWork).isEmpty && !this.hasUnreadNotice && !this.network.isOffline;
    if (!isSafe() || !(yield* this.isServed())) return false;

    // If the user has just pressed a link, wait until its page is open. Otherwise the reload would return them to the former
    // page.
    yield* waitUntil(() => !this.use(Router).pending);
    const isDone = isSafe();
    if (isDone) this.use(Page).reload();

    return isDone;
  }

  /**
   * A warning, an error or the office's message to a driver may be the only word on a matter, such as "Not saved: Edit Plan", so it must
   * not disappear unread. Two kinds do not count, because the reload brings them back:
   *
   * - Errors with a button. If part of the page could not be loaded, the reload does the same as the button "Try again".
   * - Messages without a view for the reply. These are from drivers, and `DriverMessages` finds them again until they are closed.
   */
  private get hasUnreadNotice(): boolean {
    return this.use(FlashMessages).queue.some(
      ({ type, options }) =>
        type === 'warning' || (type === 'comment' && options.view) || (type === 'error' && !options.action),
    );
  }

  /**
   * Checks that the server and the page can be reached. With a weak signal, or during a new release, a reload could leave the
   * user with an empty page. On a phone, the page itself is stored on the phone.
   */
  private *isServed(): Flow<boolean> {
    const server = this.use(Server);
    const me = server.urlFor(resourcePath('users', 'me'), { fields: { users: 'id' } });
    const signal = AbortSignal.timeout(LONGEST_RESPONSE_MS);

    const outcomes = yield* allSettled([
      fromPromise(() =>
        this.use(Internet).fetch(this.use(Page).address, { method: 'HEAD', cache: 'no-store', signal }),
      ),
      fromPromise(() => this.use(ServerFetch).fetch(me, { headers: server.headers, signal })),
    ]);
    return outcomes.every((outcome) => outcome.state === 'succeeded' && outcome.value.status < 500);
  }
}
