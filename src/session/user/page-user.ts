import { NO_RESPONSE, ServerError } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, race, sleep, waitUntil } from '@core/tasks/waits';
import { startPoll } from '@data/polling/poll';
import { RequestTracker } from '@data/server/request-tracker';
import { Server, type ServerRequest } from '@data/server/server';
import { AccessToken } from '@platform/access-token/access-token';
import { Clock } from '@platform/clock/clock';
import { listen } from '@platform/events/listen';
import { Listeners } from '@platform/events/listeners';
import { NetworkStatus } from '@platform/network/network-status';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { BrowserStorage } from '@platform/storage/browser-storage';
import { reaction } from 'mobx';
import { askWhoseToken, endMasquerade, startMasquerade } from './session-requests';
import { SessionUser } from './session-user';

/** Warns the other tabs of a change of user, because all tabs share one token. */
const USER_SWITCH_KEY = 'ovan-masquerade-switch';
const RUNNING_SINCE = 'under way since ';

/** If the other tab is closed before it has changed the user, this page goes on after this time. No request takes longer. */
const LONGEST_SWITCH_MS = 60_000;

/** How soon a page that stays in view notices a masquerade that has begun or ended on another device. */
const CHECK_INTERVAL_MS = 30_000;

interface TokenUser {
  userId: string;
  isMasquerading: boolean;
}

/**
 * Checks that the token still belongs to the user of this page. Another tab, another device or a new sign-in may have changed
 * that. If the user is another one, the page sends nothing more, and keeps what was typed.
 */
export class PageUser extends Service {
  /** Called when the page can send requests again, because its user has signed in again here or in another tab. */
  readonly returns = new Listeners();

  /** Another tab is changing the user. Until then, the page sends nothing, because it might be sent in the wrong name. */
  @tracked accessor isSwitchingElsewhere = false;

  start(): void {
    const page = this.use(Page);
    const comeBack = reaction(
      () => page.isHidden,
      (isHidden) => isHidden || this.checkTask.start(),
    );

    for (const stop of [
      comeBack,
      this.use(AccessToken).onChangeElsewhere((token) => this.#followToken(token)),
      this.use(BrowserStorage).outsideChanges.add(
        (key) => key === USER_SWITCH_KEY && this.#followUserSwitch(),
      ),
      this.use(Router).onDidTransition(() => this.#startAnewIfNothingUnsaved()),
    ])
      this.onDestroy(stop);

    // If two windows are side by side, both are always in view. So also check when this one gets the focus.
    listen(this, 'focus', () => this.checkTask.start());
    // Only an administrator's token can change to another user, so all others need no polling.
    startPoll(this, { every: CHECK_INTERVAL_MS }, function* (): Flow {
      const { isActuallyAdmin, isMasquerading } = this.use(SessionUser);
      if (isActuallyAdmin || isMasquerading) yield* this.checkTask.perform();
    });
  }

  private readonly checkTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* race([waitUntil(() => !this.isSwitchingElsewhere), sleep(LONGEST_SWITCH_MS)]);
    this.isSwitchingElsewhere = false;

    const accessToken = this.use(AccessToken);
    const token = yield* fromPromise(() => accessToken.readStored());

    // If the page has no token of its own, it is signing out already.
    if (!accessToken.value || !this.#hasUser) return undefined;
    if (!token) return this.#leave();

    let tokenUser: TokenUser;
    try {
      tokenUser = yield* this.#userOf(token);
    } catch {
      // While the user is offline, no request can be sent for the wrong user either. If the token was refused, the user is told
      // elsewhere.
      return undefined;
    }

    if (!this.#isUser(tokenUser)) return this.#leave(tokenUser);
    accessToken.value = token;
    this.returns.emit();
    return undefined;
  });

  /** Gives the page to the user who is signed in now, or who signs in next. That user begins on Now. */
  readonly startAnewTask = task(this, { policy: 'drop' }, function* (): Flow {
    const router = this.use(Router);

    this.use(AccessToken).value = null;
    router.replaceWith('login');
    yield* fromPromise(() => router.settled());

    this.reload();
  });

  /** Continues this page with a new sign-in. Fails if another user has signed in, because nothing may be saved in their name. */
  *goOnWith(token: string): Flow {
    const { user, userId, isMasquerading, isActuallyAdmin } = this.use(SessionUser);

    let tokenUser = yield* this.#userOf(token);
    // Only administrators act as others. If the user of this page is no administrator, the masquerade is a colleague's, so leave
    // it running.
    const canSwitch = isMasquerading || (tokenUser.isMasquerading && isActuallyAdmin);
    if (userId && !this.#isUser(tokenUser) && canSwitch) {
      const request = isMasquerading ? startMasquerade(userId) : endMasquerade();
      yield* fromPromise(() => this.switchUser({ ...request, token }));
      tokenUser = yield* this.#userOf(token);
    }
    if (!this.#isUser(tokenUser)) {
      throw new Error(
        `This is somebody else's code. Only ${user?.name ?? 'its user'} can go on with this page.`,
      );
    }

    yield* fromPromise(() => this.use(AccessToken).persist(token));
    this.returns.emit();
  }

  /** Changes the user for whom the token acts. The other tabs are told first, and send nothing until the change is done. */
  async switchUser(request: ServerRequest): Promise<void> {
    const storage = this.use(BrowserStorage);
    const now = this.use(Clock).now().toISOString();

    storage.setItem(USER_SWITCH_KEY, RUNNING_SINCE + now);
    try {
      await this.use(Server).send(request);
    } catch (failure) {
      // If only the response was lost, the server has changed the user. The page that loads next asks the server who the user is.
      const hasNoResponse = failure instanceof ServerError && failure.status === NO_RESPONSE;
      if (!hasNoResponse || this.use(NetworkStatus).isOffline) throw failure;
    } finally {
      storage.setItem(USER_SWITCH_KEY, now);
    }
  }

  /** The browser must not offer to stay on this page, because the server now takes its requests for another user's. */
  reload(): void {
    this.use(UnsavedWork).giveUp();
    this.use(Page).reload();
  }

  #leave(next?: TokenUser): void {
    const { isMasquerading } = this.use(SessionUser);
    this.use(AccessToken).withdraw();

    if (this.#hasUser && !this.use(UnsavedWork).isEmpty) this.use(RequestTracker).tokenRefusals.emit();
    // If an administrator starts or ends a masquerade elsewhere, the page reloads at the same address.
    else if (next && (isMasquerading || next.isMasquerading)) this.reload();
    else this.startAnewTask.start();
  }

  #followToken(token: string | null): void {
    if (token && this.#hasUser) this.checkTask.start();
    else this.#leave();
  }

  /** If the page stayed open only because of unsaved work, and that is discarded now, the page goes to the next user. */
  #startAnewIfNothingUnsaved(): void {
    const isKept = this.isSwitchingElsewhere || !this.use(UnsavedWork).isEmpty;
    if (this.use(AccessToken).isWithdrawn && !isKept) this.startAnewTask.start();
  }

  #followUserSwitch(): void {
    this.isSwitchingElsewhere = !!this.use(BrowserStorage)
      .getItem(USER_SWITCH_KEY)
      ?.startsWith(RUNNING_SINCE);
    if (this.isSwitchingElsewhere) this.use(AccessToken).withdraw();
    this.checkTask.start();
  }

  get #hasUser(): boolean {
    return !!this.use(SessionUser).user;
  }

  #isUser({ userId, isMasquerading }: TokenUser): boolean {
    const pageUser = this.use(SessionUser);
    return userId === pageUser.userId && isMasquerading === pageUser.isMasquerading;
  }

  *#userOf(token: string): Flow<TokenUser> {
    const { data, meta } = yield* fromPromise((signal) =>
      this.use(Server).document({ ...askWhoseToken(token), signal }),
    );
    const [user] = [data].flat();
    return { userId: user?.id ?? '', isMasquerading: Boolean(meta?.masquerading) };
  }
}
