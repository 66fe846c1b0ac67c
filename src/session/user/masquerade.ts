import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { PageUser } from './page-user';
import { endMasquerade, startMasquerade } from './session-requests';

/** Lets an administrator act as another user. The server keeps who is acted as; the page reloads to become them. */
export class Masquerade extends Service {
  readonly enterMasqueradeModeTask = task(this, { policy: 'drop' }, function* (userId: string): Flow {
    if (!this.use(UnsavedWork).mayReload()) return;

    yield* fromPromise(() => this.use(PageUser).switchUser(startMasquerade(userId)));

    // The screen on which a user is picked is mostly one that they may not see.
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

  /** Whether the switch to this user is under way, for the button in their row. */
  isMasqueradingAs(user: { id: string }): boolean {
    return this.enterMasqueradeModeTask.runs.some(({ args }) => args[0] === user.id);
  }
}
