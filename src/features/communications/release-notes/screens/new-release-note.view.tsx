import { useNavigate } from '@core/router/use-route';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { ReleaseNoteForm } from '../release-note-form';

export const NewReleaseNoteView = observer(function NewReleaseNoteView() {
  const navigate = useNavigate();

  return (
    <PageLayout title="New Release Note" icon="release-note" width="narrow">
      <ReleaseNoteForm
        afterSave={({ id }) => navigate('~release-notes.show', { params: { release_note_id: id } })}
      />
    </PageLayout>
  );
});
