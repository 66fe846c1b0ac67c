import type { RecordOf } from '@core/store/record-types';
import { formatKey } from '@lib/labels/key-labels';
import { markdownText } from '@lib/markup/markdown-text';
import { TextLink } from '@ui/navigation/text-link';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { useMemo } from 'react';
import { organizationName } from '../responsible-organization';
import { ActionItemProgress, ActionItemStatus, DueDay } from './action-item-facts';

type ActionItem = RecordOf<'action-item'>;

interface Props {
  items: readonly ActionItem[];
  showsOrganization: boolean;
  showsDescription: boolean;
}

export function ActionItemsTable({ items, showsOrganization, showsDescription }: Props) {
  const columns = useMemo(
    () => columnsOf(showsOrganization, showsDescription),
    [showsOrganization, showsDescription],
  );

  return <DataTable aria-label="Action items" rows={items} columns={columns} />;
}

function columnsOf(showsOrganization: boolean, showsDescription: boolean): Column<ActionItem>[] {
  return [
    {
      header: 'Action Item',
      wraps: true,
      className: 'min-w-64',
      value: (item) => item.title,
      cell: (item) => (
        <>
          <span className="flex flex-wrap items-center gap-x-3">
            <TextLink {...item.showLink} className="font-medium">
              {item.title || 'Untitled'}
            </TextLink>
            <ActionItemProgress item={item} />
          </span>
          {showsDescription && (
            <p className="line-clamp-3 text-ink-muted">{markdownText(item.description)}</p>
          )}
        </>
      ),
    },
    {
      header: 'Status',
      value: (item) => item.computedStatus,
      cell: (item) => <ActionItemStatus item={item} />,
    },
    { header: 'Due', value: (item) => item.dueOn, cell: (item) => <DueDay item={item} prefix="" /> },
    { header: 'Responsible', value: (item) => item.responsiblePerson?.name },
    {
      header: 'Organization',
      hidden: !showsOrganization,
      value: (item) => organizationName(item.responsibleOrganization),
    },
    { header: 'Kind', value: (item) => formatKey(item.kind) },
    { header: 'Priority', value: (item) => formatKey(item.priority) },
  ];
}
