import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { Server } from '@data/server/server';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { endMasquerade, startMasquerade } from './session-requests';

/** Lets an administrator act as another user. The server keeps who is acted as; the page reloads to become them. */
export class Masquerade extends Service {
  readonly enterMasqueradeModeTask = task(this, { policy: 'drop' }, function* (userId: string): Flow {
    if (!this.#mayLeavePage()) return;

    yield* fromPromise(() => this.use(Server).send(startMasquerade(userId)));

    // The screen on which a user is picked is mostly one that they may not see.
    const router = this.use(Router);
    router.transitionTo('now');
    yield* fromPromise(() => router.settled());

    this.#reload();
  });

  readonly exitMasqueradeModeTask = task(this, { policy: 'drop' }, function* (): Flow {
    if (!this.#mayLeavePage()) return;

    yield* fromPromise(() => this.use(Server).send(endMasquerade()));
    this.#reload();
  });

  /** Whether the switch to this user is under way, for the button in their row. */
  isMasqueradingAs(user: { id: string }): boolean {
    return this.enterMasqueradeModeTask.runs.some(({ args }) => args[0] === user.id);
  }

  #mayLeavePage(): boolean {
    const { isEmpty } = this.use(UnsavedWork);
    if (!isEmpty) this.use(FlashMessages).warning('Save or discard your changes first.');

    return isEmpty;
  }

  /** The server takes the next request for the other user's, so the browser must not offer to stay on this page. */
  #reload(): void {
    this.use(UnsavedWork).giveUp();
    this.use(Page).reload();
  }
}
