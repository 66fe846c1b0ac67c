import { useQueryAll } from '@data/loading/use-query-all';
import { referenceTo } from '@data/server/reference-to';
import { sortByDescending } from '@lib/lists/sort-by';
import { ACTION_ITEM_INDEX_INCLUDES } from '@records/action-items/action-item';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import {
  MANAGEMENT_ROUTES,
  type ResponsibleOrganization,
  responsibleReferenceOf,
} from '../responsible-organization';
import { ActionItemListItem } from './action-item-list-item';

const SHOWN_COUNT = 10;

interface Props {
  organization: ResponsibleOrganization;
  /** Shows only this project's items. Without it, the card leaves out items that come from incidents, meetings and projects. */
  projectId?: string;
}

export const RecentOpenActionItems = observer(function RecentOpenActionItems({
  organization,
  projectId,
}: Props) {
  const reference = referenceTo(organization);

  const load = useQueryAll('action-item', {
    filter: {
      'is-completed': false,
      'responsible-organization': reference,
      ...(projectId ? { project: projectId } : { 'not-source-type': 'Incident,Meeting,Project' }),
    },
    sort: '-created-at',
    include: [...ACTION_ITEM_INDEX_INCLUDES, 'project', 'source'],
    loadSinglePage: true,
  });

  // An item leaves the list as soon as the user completes it, deletes it or gives it to another organization.
  const open = (load.current.value ?? []).filter(
    (item) => !item.completedOn && !item.isActionItemDeleted && responsibleReferenceOf(item) === reference,
  );

  return (
    <Card
      title="Recent Open Action Items"
      icon="action-item"
      actions={
        <BtnLinkTo
          to={
            projectId ? '~projects.show.action-items' : `${MANAGEMENT_ROUTES[organization.type]}.action-items`
          }
          size="sm"
        >
          View All
        </BtnLinkTo>
      }
    >
      <LoadedList
        aria-label="Recent open action items"
        from={load.current}
        items={sortByDescending(open, (item) => item.createdAt?.getTime()).slice(0, SHOWN_COUNT)}
        empty={{ title: 'No open action items' }}
      >
        {(item) => <ActionItemListItem item={item} />}
      </LoadedList>
    </Card>
  );
});
