import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { isEmptyObject } from '@lib/values/objects';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import { UiStorage } from '@platform/storage/ui-storage';

/**
 * Resumes work that an earlier visit has stored. Its code loads separately, so that the first screen opens even if this fails on
 * a weak signal.
 */
export class UnfinishedWork extends Service {
  readonly resumeTask = task(this, { policy: 'drop' }, function* (): Flow {
    try {
      yield* fromPromise(() => this.resume());
    } catch (failure) {
      this.use(ErrorReports).warning('Earlier work could not be taken up', failure);

      // A browser remembers that a script failed to load, so only a new page can try again.
      this.use(FlashMessages).error('Reload the page to go on with it.', {
        label: 'Some of your earlier work is still waiting',
        sticky: true,
        btnText: 'Reload',
        action: () => this.use(Page).reload(),
      });
    }
  });

  private async resume(): Promise<void> {
    const storage = this.use(UiStorage);

    if (storage.get<unknown[]>('asyncDriverAssignments')?.length) {
      const { AsyncDriverAssigner } = await import('@features/shifts/assigning/async-driver-assigner');
      this.use(AsyncDriverAssigner).resumeTask.start();
    }

    if (!isEmptyObject(storage.get('unsentInspections') ?? {})) {
      const { InspectionsManager } = await import('@features/ticket-checks/inspections/inspections-manager');
      this.use(InspectionsManager).resumeTask.start();
    }
  }
}
