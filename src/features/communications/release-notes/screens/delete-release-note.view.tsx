import { useRoute } from '@core/router/use-route';
import { DeletePage } from '@ui/page/delete-page';
import { observer } from 'mobx-react-lite';
import { ReleaseNoteRoute } from './release-note.route';

export const DeleteReleaseNoteView = observer(function DeleteReleaseNoteView() {
  return (
    <DeletePage
      from={useRoute(ReleaseNoteRoute).modelTask}
      kind="Release Note"
      nameOf={(note) => note.headline}
      cancelTo="~release-notes.show.edit"
      doneTo="~release-notes"
    />
  );
});
