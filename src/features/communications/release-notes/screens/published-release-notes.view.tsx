import { routeView } from '@core/router/route-view';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { PublishedReleaseNotesRoute } from './release-notes.route';

export const PublishedReleaseNotesView = routeView(PublishedReleaseNotesRoute, ({ screen, modelTask }) => {
  const formatWhen = useFormatWhen();

  return (
    <PageLayout
      title="Release Notes"
      subtitle="What is new"
      icon="release-note"
      width="narrow"
      toolbar={<ListFilters screen={screen} />}
    >
      <LoadedList
        aria-label="Release notes"
        from={modelTask}
        empty={emptyOrNoMatches(screen, { icon: 'release-note', title: 'No release notes yet' })}
      >
        {(note) => (
          <ListItem
            link={{ to: 'browse.release-notes.show', params: { release_note_id: note.id } }}
            title={note.headline}
            subtitle={note.createdBy?.name}
            aside={formatWhen(note.releasedOn)}
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
