import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, race, settled, sleep, waitUntil } from '@core/tasks/waits';
import { Clock } from '@platform/clock/clock';
import { Configuration } from '@platform/configuration/configuration';
import { NewVersion } from '@platform/new-version/new-version';
import { QuietReload, TRY_AGAIN_MS } from './quiet-reload';

// If a cache keeps serving the old client, the page must not reload again and again.
const READY_AFTER_MS = 60_000;

const FIRST_WORKING_HOUR = 7;
const LAST_WORKING_HOUR = 20;

/** After this time, the page reloads even if the new client has not been fetched completely. */
const LONGEST_FETCH_MS = 120_000;

/**
 * Moves the user to a newer client, after it has been fetched in the background. The page reloads at the next change of screen,
 * or during the night. It never reloads while work is unsaved.
 */
export class AppUpdates extends Service {
  private readonly quietReload = this.use(QuietReload);

  private readonly watchTask = task(this, function* (): Flow {
    yield* sleep(READY_AFTER_MS);

    const newVersion = this.use(NewVersion);
    yield* waitUntil(() => newVersion.isNewVersionAvailable);
    const fetching = fromPromise((signal) => newVersion.fetchAhead(signal));
    yield* race([settled(fetching), sleep(LONGEST_FETCH_MS)]);

    // If only the query changes, the user may be typing in a filter.
    this.onDestroy(
      this.use(Router).onDidTransition(({ isQueryOnly }) => isQueryOnly || this.followTask.start()),
    );

    while (this.isNight && !(yield* this.quietReload.tryBetweenReads())) yield* sleep(TRY_AGAIN_MS);
  });

  private readonly followTask = task(this, { policy: 'restartable' }, function* (): Flow {
    // The last screen must be gone first, because it may still hold unsaved work.
    yield* sleep(0);
    yield* this.quietReload.try();
  });

  start(): void {
    if (this.use(Configuration).environment === 'test') return;

    this.use(NewVersion).start();
    this.watchTask.start();
  }

  private get isNight(): boolean {
    const hour = this.use(Clock).now().getHours();
    return hour < FIRST_WORKING_HOUR || hour > LAST_WORKING_HOUR;
  }
}
