import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { findRecordOrRedirect } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import type { PressRelease } from '@records/content/press-release';
import { pageTitle } from '@session/layout/title-bar';

export class PressReleaseRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.headline)];

  override modelTask: ModelTask<PressRelease> = modelTask(
    this,
    { preload: () => this.use(Store).peek('press-release', this.param('press_release_id')) },
    function* (): Flow<PressRelease> {
      const id = this.param('press_release_id');

      return yield* findRecordOrRedirect(this, {
        type: 'press-release',
        id,
        message: `A press release with id ${id} was not found.`,
      });
    },
  );
}
