import { ServerError } from '@core/errors/server-error';
import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { Server, type ServerRequest } from '@data/server/server';
import { Clock } from '@platform/clock/clock';
import type { Unsubscribe } from '@platform/events/listeners';
import { NetworkStatus } from '@platform/network/network-status';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { BrowserStorage } from '@platform/storage/browser-storage';
import { endMasquerade, startMasquerade } from './session-requests';
import { SessionUser } from './session-user';

/** When the last masquerade began or ended. Other tabs share the token, and so the user who is acted as. */
const SWITCHED_AT = 'ovan-masquerade-switched-at';

/** Lets an administrator act as another user. The server keeps who is acted as; the page reloads to become them. */
export class Masquerade extends Service {
  /** The last switch that this page knows of. */
  #switchedAt = this.use(BrowserStorage).getItem(SWITCHED_AT);
  #hasSwitchedElsewhere = false;

  readonly enterMasqueradeModeTask = task(this, { policy: 'drop' }, function* (userId: string): Flow {
    if (!this.use(UnsavedWork).mayReload()) return;

    yield* fromPromise(() => this.#switch(startMasquerade(userId)));

    // The screen on which a user is picked is mostly one that they may not see.
    const router = this.use(Router);
    router.transitionTo('now');
    yield* fromPromise(() => router.settled());

    this.#reload();
  });

  readonly exitMasqueradeModeTask = task(this, { policy: 'drop' }, function* (): Flow {
    if (!this.use(UnsavedWork).mayReload()) return;

    yield* fromPromise(() => this.#switch(endMasquerade()));
    this.#reload();
  });

  /** Whether the switch to this user is under way, for the button in their row. */
  isMasqueradingAs(user: { id: string }): boolean {
    return this.enterMasqueradeModeTask.runs.some(({ args }) => args[0] === user.id);
  }

  /** Tells when another tab has begun or ended a masquerade. */
  onSwitchElsewhere(listener: () => void): Unsubscribe {
    const storage = this.use(BrowserStorage);

    return storage.outsideChanges.add((key) => {
      const switchedAt = storage.getItem(SWITCHED_AT);
      const hasMissedSwitch = key === null && switchedAt !== null && switchedAt !== this.#switchedAt;
      if (key !== SWITCHED_AT && !hasMissedSwitch) return;

      this.#switchedAt = switchedAt;
      this.#hasSwitchedElsewhere = true;
      listener();
    });
  }

  /** After a new sign-in over an open page: its requests are to be for the user whom it shows. */
  async resume(): Promise<void> {
    const { isMasquerading, userId } = this.use(SessionUser);

    if (isMasquerading && userId) await this.use(Server).send(startMasquerade(userId));
    else if (this.#hasSwitchedElsewhere) await this.use(Server).send(endMasquerade());

    if (this.#hasSwitchedElsewhere) this.#tellOtherTabs();
    this.#hasSwitchedElsewhere = false;
  }

  async #switch(request: ServerRequest): Promise<void> {
    try {
      await this.use(Server).send(request);
    } catch (failure) {
      // If only the response got lost, the server has switched. The new page learns from it whom it acts as.
      const hasNoResponse = failure instanceof ServerError && failure.status === undefined;
      if (!hasNoResponse || this.use(NetworkStatus).isOffline) throw failure;
    }
    this.#tellOtherTabs();
  }

  #tellOtherTabs(): void {
    this.#switchedAt = this.use(Clock).now().toISOString();
    this.use(BrowserStorage).setItem(SWITCHED_AT, this.#switchedAt);
  }

  /** The server takes the next request for the other user's, so the browser must not offer to stay on this page. */
  #reload(): void {
    this.use(UnsavedWork).giveUp();
    this.use(Page).reload();
  }
}
