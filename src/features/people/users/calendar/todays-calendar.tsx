import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { useReadersToday } from '@ui/dates/use-today';
import { List } from '@ui/lists/list';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { loadCalendar } from './load-calendar';
import { EntryRow } from './user-calendar';

/** Shows the plans in which a user takes part today, and today's meetings. */
export const TodaysCalendar = observer(function TodaysCalendar({ userId }: { userId: string }) {
  const queryAll = useService(QueryAll);

  const entries = useComputedTask([userId, useReadersToday()], ([user, today]) =>
    loadCalendar(queryAll, user, { startOn: today, endOn: today }, { isForPlansAndMeetings: true }),
  );
  useRefreshWhileShown(entries, { every: 5 * 60_000 });

  return (
    <Card
      title="Today"
      actions={
        <BtnLinkTo variant="ghost" to="browse.users.show.calendar" params={{ user_id: userId }}>
          My Calendar
        </BtnLinkTo>
      }
    >
      <LoadedItems from={entries} empty={{ title: 'Nothing in your calendar today' }}>
        {(ofToday) => (
          <List aria-label="Today">
            {ofToday.map((entry) => (
              <EntryRow key={entry.key} entry={entry} />
            ))}
          </List>
        )}
      </LoadedItems>
    </Card>
  );
});
