import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { useReadersToday } from '@ui/dates/use-today';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';

const SHOWN = 3;

/** The newest published notes, the oldest of them first. */
export const LatestReleaseNotes = observer(function LatestReleaseNotes() {
  const formatWhen = useFormatWhen();
  const store = useService(Store);

  const notes = useComputedTask(useReadersToday(), function* (today) {
    const latest = yield* store.query('release-note', {
      filter: { 'is-published': true, 'released-on-max': today },
      sort: '-created-at',
      page: { limit: SHOWN },
    });
    return sortByDate(latest, 'createdAt');
  });

  return (
    <Card
      title="What Is New"
      actions={
        <BtnLinkTo to="browse.release-notes" variant="ghost">
          All
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Latest release notes"
        size="sm"
        from={notes}
        empty={{ title: 'No release notes yet', isCompact: true }}
      >
        {(note) => (
          <ListItem
            link={{ to: 'browse.release-notes.show', params: { release_note_id: note.id } }}
            title={note.headline}
            aside={formatWhen(note.releasedOn)}
          />
        )}
      </LoadedList>
    </Card>
  );
});
