import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { ReleaseNoteForm } from '../release-note-form';
import { EditReleaseNoteRoute } from './edit-release-note.route';

export const EditReleaseNoteView = routeView(EditReleaseNoteRoute, ({ route, modelTask }) => (
  <PageLayout title="Edit Release Note" icon="release-note">
    <Loaded from={modelTask}>
      {(note) => (
        <ReleaseNoteForm
          key={note.id}
          note={note}
          afterSave={() => route.transitionTo('~release-notes.show')}
        />
      )}
    </Loaded>
  </PageLayout>
));
