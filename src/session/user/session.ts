import { errorObjectsOf, NO_RESPONSE, ServerError } from '@core/errors/server-error';
import type { Destination } from '@core/router/destination';
import { RouterHistory } from '@core/router/history/router-history';
import { Router } from '@core/router/router';
import type { Transition } from '@core/router/transition';
import { Service } from '@core/services/service';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { allSettled, fromPromise, race, sleep } from '@core/tasks/waits';
import { Server } from '@data/server/server';
import { AccessToken } from '@platform/access-token/access-token';
import { Configuration } from '@platform/configuration/configuration';
import { ErrorReports } from '@platform/error-reports/error-reports';
import type { Unsubscribe } from '@platform/events/listeners';
import { FlashMessages } from '@platform/flash/flash-messages';
import { NetworkStatus } from '@platform/network/network-status';
import { Native } from '@platform/shell/native';
import { PushNotifications } from '@platform/shell/push-notifications';
import { localStorageProperty } from '@platform/storage/local-storage-property';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { loadSessionUser } from './load-session-user';
import { PageUser } from './page-user';
import { endMasquerade } from './session-requests';
import { SessionUser } from './session-user';

/** These top routes never load the user. So a user whose token is refused can still sign out. */
const SIGN_IN_ROUTES = new Set(['login', 'logout']);

/** These top routes also open without a sign-in. */
const OPEN_ROUTES = new Set(['to', 'not-found']);

const INTENTION_LASTS_MS = 30 * 60_000;

/** The logout waits no longer than this for the server and the phone's plugins. */
const CLEAN_UP_MS = 3000;

/** Signs users in and out, and checks the session before every route. */
export class Session extends Service {
  /** The page to open after the sign-in. It is stored, because a phone may unload the client while the user looks up the code. */
  @localStorageProperty('intendedURL', { expiry: INTENTION_LASTS_MS }) private accessor intendedURL!:
    | string
    | undefined;

  /** The user who was on the way to that page. If another user signs in, that user begins on Now. */
  @localStorageProperty('intendedUserId', { expiry: INTENTION_LASTS_MS }) private accessor intendedUserId!:
    | string
    | undefined;

  /** The last user of this browser. `SessionUser` does not know it before the user has loaded, nor after the logout. */
  @localStorageProperty('lastUserId', { defaultValue: '' }) private accessor lastUserId!: string;

  // Created early, because a phone takes a moment to report whether it is online.
  readonly #network = this.use(NetworkStatus);

  /** Removes the notice of the last failed load, or stops its wait for the network. */
  #forgetFailedLoad: Unsubscribe | undefined;

  #addressAfterNextSignIn = '';

  get isAuthenticated(): boolean {
    return Boolean(this.use(AccessToken).value);
  }

  /** Call it once the stored token has been restored, and before the router starts. */
  start(): void {
    this.onDestroy(this.use(Router).addGate((transition) => this.#admit(transition)));

    this.use(PageUser).start();
  }

  /** Stores a new token and opens the page that the user wanted. The session's gate loads the user on the way. */
  readonly authenticateTask = task(
    this,
    { policy: 'drop' },
    function* (token: string | null | undefined): Flow {
      if (!token?.trim()) throw new Error('The server sent no access token.');
      yield* fromPromise(() => this.use(AccessToken).persist(token));

      const router = this.use(Router);
      router.visit(this.intendedURL || '/now', { replace: true });
      this.intendedURL = '';

      yield* fromPromise(() => router.settled());
    },
  );

  readonly logoutTask = task(this, { policy: 'drop' }, function* (): Flow {
    const router = this.use(Router);
    if (!this.isAuthenticated) return router.transitionTo('login');

    // If another user has signed in with another tab, that user stays signed in.
    if (this.use(AccessToken).isWithdrawn) return yield* this.use(PageUser).startAnewTask.perform();

    const cleanUps = this.#startCleanUps().map((work) => fromPromise(() => work));
    yield* race([allSettled(cleanUps), sleep(CLEAN_UP_MS)]);

    yield* fromPromise(() => this.use(AccessToken).clear());
    router.replaceWith('login');
    yield* fromPromise(() => router.settled());

    this.intendedURL = this.#addressAfterNextSignIn;
    this.intendedUserId = this.#addressAfterNextSignIn && this.lastUserId;
    this.use(SessionUser).user = null;
    this.use(FlashMessages).clearMessages();
    this.use(ErrorReports).configure({});

    // Records, caches and screen states all hold data of the user. Only a reload is sure to remove all of it.
    this.use(PageUser).reload();
  });

  /** Signs out. After the next sign-in, the user returns to the present page. */
  readonly loginAgain = (): void => {
    if (this.logoutTask.isIdle) this.#addressAfterNextSignIn = this.use(RouterHistory).address;
    this.logoutTask.start();
  };

  private readonly loadUserTask = task(this, function* (): Flow {
    this.#forgetFailedLoad?.();

    try {
      yield* loadSessionUser(this.app);

      this.lastUserId = this.use(SessionUser).userId ?? '';
      if (this.intendedUserId && this.intendedUserId !== this.lastUserId) this.use(Router).replaceWith('now');
      this.intendedUserId = '';
    } catch (failure) {
      this.#forgetFailedLoad = this.#handleFailedLoad(failure);
      throw failure;
    }
  });

  /** If the user cannot be loaded, no right can be checked. So the failure shows in place of the screen. The token is kept. */
  #admit({ to, intent }: Transition): Run<void> | undefined {
    const top = to.node.chain[0]?.key ?? '';
    if (SIGN_IN_ROUTES.has(top)) return undefined;

    if (this.isAuthenticated) {
      if (this.use(SessionUser).user) return undefined;

      // The user comes first, because some servers take only a few requests at once.
      const loading = this.loadUserTask.runs[0] ?? this.loadUserTask.perform();
      this.#fetchCode(to);
      return loading;
    }

    if (!OPEN_ROUTES.has(top)) {
      this.intendedURL = to.address;
      // After a logout, Back leads to a page of the former user. Only that user returns to it after signing in. A link leads anybody to
      // its page.
      this.intendedUserId = intent === 'history' ? this.lastUserId : '';
      this.use(Router).replaceWith('login');
    }
    return undefined;
  }

  /**
   * Loads the screen's code while the user loads. The router asks for the same code again, and reports a failure. Without a
   * connection, this does nothing, because a browser may remember the failure until the page is reloaded.
   */
  #fetchCode({ node }: Destination): void {
    if (this.#network.isOffline) return;
    for (const { load } of node.chain) load?.().catch(() => undefined);
  }

  /** Stops the work that would otherwise go on in the user's name after the logout, such as location tracking. */
  #startCleanUps(): Promise<unknown>[] {
    const { shell } = this.use(Native);
    const work: Promise<unknown>[] = [];

    // The cache also holds translated messages, which are private.
    this.use(GoogleTranslate).deleteTranslationCache();

    if (this.use(SessionUser).isMasquerading) work.push(this.use(Server).send(endMasquerade()));
    if (shell) {
      work.push(this.use(PushNotifications).unregister(), this.#stopTracking(), shell.keepAwake(false));
    }

    return work;
  }

  /** Imports the tracking's code only here. The phone app contains it, but a browser would have to load it before the sign-in. */
  async #stopTracking(): Promise<void> {
    const { BackgroundGeolocation } = await import('@platform/geolocation/background-geolocation');
    await this.use(BackgroundGeolocation).reset();
  }

  #handleFailedLoad(failure: unknown): Unsubscribe {
    if (this.#network.isOffline) return this.#network.runOnNetworkReconnect(() => this.use(Router).refresh());

    const flashMessages = this.use(FlashMessages);
    const reason = `Error logging in: ${errorObjectsOf(failure)[0]?.detail || String(failure)}`;
    const hasResponse = failure instanceof ServerError && failure.status !== NO_RESPONSE;
    if (!hasResponse) return flashMessages.add({ type: 'error', message: reason }).exitMessage;

    const message =
      this.use(Configuration).environment === 'development'
        ? "Couldn't find user with given auth_token"
        : `${reason}; Please try logging in again if the problem persists.`;

    const button = { btnText: 'Login Again', action: this.loginAgain };
    return flashMessages.add({ type: 'error', message, sticky: true, ...button }).exitMessage;
  }
}
