import { routeView } from '@core/router/route-view';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Badge } from '@ui/badges/badge';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { emptyOrNoMatches } from '@ui/filters/empty-or-no-matches';
import { ListFilters } from '@ui/filters/list-filters';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { PageLayout } from '@ui/page/page-layout';
import { Facts } from '@ui/text/facts';
import { ReleaseNotesRoute } from './release-notes.route';

export const ReleaseNotesView = routeView(ReleaseNotesRoute, ({ screen, modelTask }) => {
  const formatWhen = useFormatWhen();

  return (
    <PageLayout
      title="Release Notes"
      icon="release-note"
      toolbar={<ListFilters screen={screen} />}
      actions={
        <>
          <BtnLinkTo to="~release-notes.scoreboard" icon="weight">
            Scoreboard
          </BtnLinkTo>
          <BtnLinkTo to="~release-notes.new" variant="primary" icon="plus">
            New Release Note
          </BtnLinkTo>
        </>
      }
    >
      <LoadedList
        aria-label="Release notes"
        from={modelTask}
        empty={emptyOrNoMatches(screen, {
          icon: 'release-note',
          title: 'No release notes yet',
          description: 'Tell your users what has changed.',
        })}
      >
        {(note) => (
          <ListItem
            link={{ to: '~release-notes.show', params: { release_note_id: note.id } }}
            title={note.headline}
            subtitle={<Facts of={[note.createdBy?.name, formatWhen(note.releasedOn)]} />}
            aside={
              <>
                {note.isArchived && <Badge>Archived</Badge>}
                {!note.isPublished && <Badge>Not published</Badge>}
              </>
            }
          />
        )}
      </LoadedList>
    </PageLayout>
  );
});
