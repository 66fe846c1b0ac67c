import type { RecordOf } from '@core/store/record-types';
import type { ComputedTask } from '@core/tasks/computed-task';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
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

type DueItems = ComputedTask<readonly RecordOf<'action-item'>[]>;

interface Props {
  userId: string;
  /** The result of `useDueActionItems`, which both cards share. */
  from: DueItems;
  /** If true, only overdue items show, and nothing if there are none. Otherwise, only the other items show. */
  isOverdue?: boolean;
}

/** Loads the open action items of a user's teams that are overdue, or due within a week. */
export function useDueActionItems(userId: string): DueItems {
  const dueBy = addDays(useReadersToday(), DAYS_AHEAD);

  const items = useQueryAll('action-item', {
    filter: { 'team-member': userId, 'is-completed': false, 'due-on-max': dueBy },
    sort: '-updated-at',
    include: ['responsible-person', 'responsible-organization'],
  });
  useRefreshWhileShown(items);

  return items;
}

/** Lists a user's action items, the most urgent first. */
export const DueActionItems = observer(function DueActionItems({ userId, from, isOverdue = false }: Props) {
  const today = useReadersToday();
  const items = (from.value ?? []).filter(
    (item) =>
      !item.isCompleted && !item.isActionItemDeleted && (!!item.dueOn && item.dueOn < today) === isOverdue,
  );
  // While the items load, or if that fails, only the overdue card shows. Otherwise, both cards would say the same.
  if (from.value ? isOverdue && items.length === 0 : !isOverdue) return null;

  const title = isOverdue ? 'Overdue Action Items' : 'Due Action Items';

  return (
    <Card
      title={title}
      subtitle={items.length > SHOWN_COUNT && `The first ${SHOWN_COUNT} of ${items.length}`}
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
        aria-label={title}
        from={from}
        items={sortBy(items, 'dueOn').slice(0, SHOWN_COUNT)}
        empty={{ title: 'Nothing is due in the next seven days' }}
      >
        {(item) => <ActionItemListItem item={item} showsOrganization showsStatus={!isOverdue} />}
      </LoadedList>
    </Card>
  );
});
