import { useRoute } from '@core/router/use-route';
import { trySave } from '@data/persistence/try-save';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { observer } from 'mobx-react-lite';
import { ReleaseNotePage } from '../release-note-page';
import { ReleaseNoteRoute } from './release-note.route';

export const ReleaseNoteView = observer(function ReleaseNoteView() {
  return (
    <ReleaseNotePage
      from={useRoute(ReleaseNoteRoute).modelTask}
      actions={(note) => (
        <>
          <ClickTaskButton onClick={() => trySave(note, { isArchived: !note.isArchived })}>
            {note.isArchived ? 'Restore' : 'Archive'}
          </ClickTaskButton>
          <BtnLinkTo to="~release-notes.show.edit" icon="edit" variant="primary">
            Edit
          </BtnLinkTo>
        </>
      )}
    />
  );
});
