import { ServerError } from '@core/errors/server-error';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { PressRelease } from '@records/content/press-release';
import { pageTitle } from '@session/layout/title-bar';

export class PressReleaseRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.headline)];

  override modelTask: ModelTask<PressRelease> = modelTask(
    this,
    { preload: () => this.use(Store).peek('press-release', this.param('press_release_id')) },
    function* (): Flow<PressRelease> {
      const id = this.param('press_release_id');

      try {
        return yield* this.use(Store).find('press-release', id, { reload: true });
      } catch (failure) {
        if (failure instanceof ServerError && failure.status === '404') {
          this.use(FlashMessages).warning(`A press release with id ${id} was not found.`);
          this.replaceWith('~press-releases');
        }
        throw failure;
      }
    },
  );
}
