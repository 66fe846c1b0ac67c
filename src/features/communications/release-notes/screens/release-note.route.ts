import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { type ModelTask, modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import type { ReleaseNote } from '@records/content/release-note';
import { pageTitle } from '@session/layout/title-bar';

export class ReleaseNoteRoute extends Route {
  override behaviours = [pageTitle(() => this.modelTask.value?.headline)];

  override modelTask: ModelTask<ReleaseNote> = modelTask(this, function* (): Flow<ReleaseNote> {
    const store = this.use(Store);
    const id = this.param('release_note_id');

    return (
      store.peek('release-note', id) ?? (yield* store.find('release-note', id, { include: 'created-by' }))
    );
  });
}
