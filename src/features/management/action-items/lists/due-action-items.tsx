import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { sortBy } from '@lib/lists/sort-by';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { useReadersToday } from '@ui/dates/use-today';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { ActionItemListItem } from './action-item-list-item';

const DAYS_AHEAD = 7;
const SHOWN_COUNT = 5;

/** The open action items of a user's teams that are overdue or due within a week, the most pressing first. */
export const DueActionItems = observer(function DueActionItems({ userId }: { userId: string }) {
  const queryAll = useService(QueryAll);
  const dueBy = addDays(useReadersToday(), DAYS_AHEAD);

  const due = useComputedTask([userId, dueBy], ([user, day]) =>
    queryAll.perform('action-item', {
      filter: { 'team-member': user, 'is-completed': false, 'due-on-max': day },
      sort: '-updated-at',
      include: ['responsible-person', 'responsible-organization'],
    }),
  );

  const open = (due.value ?? []).filter((item) => !item.isCompleted && !item.isActionItemDeleted);

  return (
    <Card
      title="Due Action Items"
      subtitle={open.length > SHOWN_COUNT && `The first ${SHOWN_COUNT} of ${open.length}`}
      actions={
        <BtnLinkTo
          variant="ghost"
          to="browse.users.show.action-items"
          params={{ user_id: userId }}
          query={{ selectedTab: 'all' }}
        >
          All Action Items
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Due action items"
        from={due}
        items={sortBy(open, 'dueOn').slice(0, SHOWN_COUNT)}
        empty={{ title: 'Nothing is due within a week' }}
      >
        {(item) => <ActionItemListItem item={item} showsOrganization />}
      </LoadedList>
    </Card>
  );
});
