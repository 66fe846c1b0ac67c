import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { countsInTotals } from '@records/time-sheets/counts-in-totals';
import { zoneOf } from '@records/zones/zone-of';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { StatusChangeDisplay } from '@ui/status/status-change-display';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { type LineItem, type GroupKey, GROUPINGS, groupLineItems } from './line-item-groups';

const HOURS = { header: 'Hours', type: 'number', format: { precision: 2 } } as const;

/** Adds up the hours. Those of rejected time sheets stay in the lists, but do not count. */
export function hoursOf(lineItems: readonly LineItem[]): number {
  const counted = lineItems.filter(({ timeSheet }) => countsInTotals(timeSheet));

  return sumBy(counted, 'durationMinutes') / 60;
}

interface Props {
  lineItems: readonly LineItem[];
  groupBy: readonly GroupKey[];
  /** Only the outermost table has a title, with the export beside it. */
  title?: string;
  /** All line items of these days, also those that a filter hides. With the machines alone, it still finds who ran them. */
  all: readonly LineItem[];
}

/** Shows a row for each group of the first key. A row unfolds to the groups of the next key, and finally to the lines. */
export const LineItemTree = observer(function Tree({
  lineItems,
  groupBy: [key, ...further],
  title,
  all,
}: Props): ReactNode {
  const table = {
    title,
    isExportable: Boolean(title),
    'aria-label': title ? undefined : 'Line items of the group',
  };

  if (!key)
    return (
      <>
        {!title && <LastChange lineItems={lineItems} />}
        <DataTable {...table} rows={sortBy(lineItems, 'startAt')} columns={ITEM_COLUMNS} />
        {!title && <LaborOnMachines lineItems={lineItems} all={all} />}
      </>
    );

  return (
    <DataTable
      {...table}
      rows={groupLineItems(lineItems, key)}
      details={{
        labelOf: ({ label }) => label,
        render: (group) => <LineItemTree lineItems={group.lineItems} groupBy={further} all={all} />,
      }}
      columns={[
        { header: GROUPINGS[key].title, value: ({ label }) => label, className: 'max-w-72 truncate' },
        {
          header: 'Classifications',
          isWideOnly: true,
          value: (group) =>
            uniq(compact(group.lineItems.map((item) => item.timeSheetLineItemClassification?.name))).join(
              ', ',
            ),
        },
        {
          header: 'Time Sheets',
          isWideOnly: true,
          type: 'number',
          value: (group) => uniq(group.lineItems.map((item) => item.timeSheetId)).length,
        },

        // A line item may be in several groups, so the total is not their sum.
        {
          ...HOURS,
          value: (group) => hoursOf(group.lineItems),
          total: () => hoursOf(lineItems),
        },
      ]}
    />
  );
});

/** The group's first sheet says how far its review has come. */
const LastChange = observer(function LastChange({ lineItems }: { lineItems: readonly LineItem[] }) {
  const change = lineItems[0]?.timeSheet?.latestStatusChange;

  return (
    change && (
      <div className="px-gutter py-2">
        <StatusChangeDisplay statusChange={change} />
      </div>
    )
  );
});

/** Lists the laborers who worked with the machines of this group. */
const LaborOnMachines = observer(function LaborOnMachines({
  lineItems,
  all,
}: Record<'lineItems' | 'all', readonly LineItem[]>) {
  const machines = compact(lineItems.map(({ timeSheet }) => timeSheet?.subject))
    .filter((subject) => subject.isA('equipment-requirement'))
    .map(({ id }) => id);
  const labor = sortBy(
    all.filter((item) => item.equipmentRequirementId && machines.includes(item.equipmentRequirementId)),
    'startAt',
  );

  return (
    labor.length > 0 && <DataTable title="Labor with These Machines" rows={labor} columns={ITEM_COLUMNS} />
  );
});

const ITEM_COLUMNS: readonly Column<LineItem>[] = [
  {
    header: 'Resource',
    value: (item) => item.timeSheet?.subjectName,
    cell: ({ timeSheet }) =>
      timeSheet && (
        <TextLink to="browse.time-sheets.show" params={{ time_sheet_id: timeSheet.id }}>
          {timeSheet.subjectName || 'Time sheet'}
        </TextLink>
      ),
  },
  { header: 'Start', value: (item) => item.startAt, zone: (item) => zoneOf(item.timeSheet ?? item) },
  {
    header: 'End',
    isWideOnly: true,
    value: (item) => item.endAt,
    zone: (item) => zoneOf(item.timeSheet ?? item),
  },
  { header: 'Cost Code', isWideOnly: true, value: (item) => item.costCode?.label },
  { header: 'Classification', isWideOnly: true, value: (item) => item.timeSheetLineItemClassification?.name },
  { header: 'Craft Class', isWideOnly: true, value: (item) => item.craftClass?.name },
  { header: 'Machine', isWideOnly: true, value: (item) => item.equipmentRequirement?.resource?.nickname },
  {
    header: 'Status',
    value: (item) => item.timeSheet?.status,
    cell: (item) => <StatusBadge status={item.timeSheet?.status} />,
  },
  { ...HOURS, value: ({ durationMinutes }) => durationMinutes / 60, total: hoursOf },
];
