import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';

/**
 * Loads the note again for its form. The page before may have shown an old description, and a save would put that in place of a
 * colleague's.
 */
export class EditReleaseNoteRoute extends Route {
  override modelTask = modelTask(this, () =>
    this.use(Store).find('release-note', this.param('release_note_id'), {
      reload: true,
      include: 'created-by',
    }),
  );
}
