import { useNavigate, useRoute } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ReleaseNoteForm } from '../release-note-form';
import { ReleaseNoteRoute } from './release-note.route';

export const EditReleaseNoteView = observer(function EditReleaseNoteView() {
  const navigate = useNavigate();

  return (
    <PageLayout title="Edit Release Note" icon="release-note">
      <Loaded from={useRoute(ReleaseNoteRoute).modelTask}>
        {(note) => (
          <ReleaseNoteForm key={note.id} note={note} afterSave={() => navigate('~release-notes.show')} />
        )}
      </Loaded>
    </PageLayout>
  );
});
