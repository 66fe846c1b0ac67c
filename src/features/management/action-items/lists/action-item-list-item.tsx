import type { LinkTarget } from '@core/router/link-target';
import type { RecordOf } from '@core/store/record-types';
import { markdownText } from '@lib/markup/markdown-text';
import { actionItemLinkBelow } from '@records/action-items/action-item-links';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { organizationName } from '../responsible-organization';
import { ActionItemStatus, DueDay } from './action-item-facts';

interface Props {
  item: RecordOf<'action-item'>;
  /** Opens the item below another record, such as an incident. The link lacks only the item. By default, the item's own page opens. */
  host?: LinkTarget;
  showsOrganization?: boolean;
  showsDescription?: boolean;
  /** Leave this out if the list's title says the status. */
  showsStatus?: boolean;
}

/** A row for a list of action items. It links to the item's page. */
export const ActionItemListItem = observer(function ActionItemListItem({
  item,
  host,
  showsOrganization,
  showsDescription,
  showsStatus = true,
}: Props) {
  const facts = [
    (item.dueOn ?? item.completedOn) && <DueDay key="due" item={item} />,
    item.responsiblePersonId ? item.responsiblePerson?.name : 'Nobody responsible',
    showsOrganization && organizationName(item.responsibleOrganization),
  ];

  return (
    <ListItem
      link={host ? actionItemLinkBelow(host, item) : item.showLink}
      title={item.title || 'Untitled'}
      subtitle={<Facts of={facts} />}
      aside={showsStatus && <ActionItemStatus item={item} />}
    >
      {showsDescription && item.description && (
        <p className="line-clamp-3 text-sm wrap-anywhere text-ink-muted">{markdownText(item.description)}</p>
      )}
    </ListItem>
  );
});
