import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise, race, settled, sleep, waitUntil } from '@core/tasks/waits';
import { Clock } from '@platform/clock/clock';
import { Configuration } from '@platform/configuration/configuration';
import { NewVersion } from '@platform/new-version/new-version';
import { QuietReload, TRY_AGAIN_MS } from './quiet-reload';

// A cache that keeps serving the old client must not make the page reload without pause.
const READY_AFTER_MS = 60_000;

const FIRST_WORKING_HOUR = 7;
const LAST_WORKING_HOUR = 20;

/** A line that is too slow for it must not keep the user on the old client. */
const LONGEST_FETCH_MS = 120_000;

/**
 * Moves the user to a newer client, once it has been fetched in the background: at their next change of screen, or at
 * once during the night. Either waits until nothing would be lost by it.
 */
export class AppUpdates extends Service {
  private readonly quietReload = this.use(QuietReload);

  private readonly watchTask = task(this, function* (): Flow {
    yield* sleep(READY_AFTER_MS);

    const newVersion = this.use(NewVersion);
    yield* waitUntil(() => newVersion.isNewVersionAvailable);
    const fetching = fromPromise((signal) => newVersion.fetchAhead(signal));
    yield* race([settled(fetching), sleep(LONGEST_FETCH_MS)]);

    // A change of the query alone is somebody typing in a filter.
    this.onDestroy(
      this.use(Router).onDidTransition(({ isQueryOnly }) => isQueryOnly || this.followTask.start()),
    );

    while (this.isNight && !(yield* this.quietReload.tryBetweenReads())) yield* sleep(TRY_AGAIN_MS);
  });

  private readonly followTask = task(this, { policy: 'restartable' }, function* (): Flow {
    // The last screen is still being taken down.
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
