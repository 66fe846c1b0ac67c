import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { PageUser } from './page-user';
import { endMasquerade, startMasquerade } from './session-requests';

/** Lets an administrator act as another user. The server stores which user that is, and the page reloads to show them. */
export class Masquerade extends Service {
  readonly enterMasqueradeModeTask = task(this, { policy: 'drop' }, function* (userId: string): Flow {
    if (!this.use(UnsavedWork).mayReload()) return;

    yield* fromPromise(() => this.use(PageUser).switchUser(startMasquerade(userId)));

    // The masqueraded user may mostly not see the screen on which the administrator picked them.
    const router = this.use(Router);
    router.transitionTo('now');
    yield* fromPromise(() => router.settled());

    this.use(PageUser).reload();
  });

  readonly exitMasqueradeModeTask = task(this, { policy: 'drop' }, function* (): Flow {
    if (!this.use(UnsavedWork).mayReload()) return;

    yield* fromPromise(() => this.use(PageUser).switchUser(endMasquerade()));
    this.use(PageUser).reload();
  });

  /** Whether the client is changing to this user right now. The button in the user's row shows it. */
  isMasqueradingAs(user: { id: string }): boolean {
    return this.enterMasqueradeModeTask.runs.some(({ args }) => args[0] === user.id);
  }
}
