import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { task } from '@core/tasks/task';
import { sleep, waitUntil } from '@core/tasks/waits';
import { Clock } from '@platform/clock/clock';
import { Configuration } from '@platform/configuration/configuration';
import { NewVersion } from '@platform/new-version/new-version';
import { Page } from '@platform/page/page';

// A cache that keeps serving the old client must not make the page reload without pause.
const READY_AFTER_MS = 60_000;

const FIRST_WORKING_HOUR = 7;
const LAST_WORKING_HOUR = 20;

/** Moves the user to a newer client: at their next change of screen, or at once during the night. */
export class AppUpdates extends Service {
  private readonly watchTask = task(this, function* () {
    yield* sleep(READY_AFTER_MS);
    yield* waitUntil(() => this.use(NewVersion).isNewVersionAvailable);

    const page = this.use(Page);
    const hour = this.use(Clock).now().getHours();
    if (hour < FIRST_WORKING_HOUR || hour > LAST_WORKING_HOUR) page.reload();

    // A change of the query alone is somebody typing in a filter.
    this.onDestroy(
      this.use(Router).onDidTransition(({ isQueryOnly }) => isQueryOnly || setTimeout(() => page.reload())),
    );
  });

  start(): void {
    if (this.use(Configuration).environment === 'test') return;

    this.use(NewVersion).start();
    this.watchTask.start();
  }
}
