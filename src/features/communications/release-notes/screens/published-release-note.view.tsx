import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { observer } from 'mobx-react-lite';
import { ReleaseNotePage } from '../release-note-page';

export const PublishedReleaseNoteView = observer(function PublishedReleaseNoteView() {
  const store = useService(Store);

  const loaded = useComputedTask(useParam('release_note_id'), function* (id) {
    return (
      store.peek('release-note', id) ?? (yield* store.find('release-note', id, { include: 'created-by' }))
    );
  });

  return <ReleaseNotePage from={loaded} />;
});
