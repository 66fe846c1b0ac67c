import { useService } from '@core/services/use-service';
import { isCalendarLevel, isLevel, labelIn, levelsOver } from '@features/reports/shift-analytics/levels';
import type { DayRange } from '@lib/dates/day-ranges';
import { formatDay } from '@lib/dates/format-in-zone';
import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { joinPresent } from '@lib/text/join';
import { useSummary } from '@records/summaries/load-summary';
import { figureIn, nameIn, type SummaryRow } from '@records/summaries/summary-table';
import { CUSTOMER } from '@session/navigation/perspectives';
import { FinancialRights } from '@session/rights/financial-rights';
import { TextLink } from '@ui/navigation/text-link';
import { Loaded } from '@ui/states/loaded';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { type Grouping, spendOf, surplusOf, underTarget } from './surplus';

const DOLLARS = { type: 'currency|0' } as const;
const SHARE = { format: '0%' };

export interface SurplusRequest extends DayRange {
  afterDate: string;
  filters: Readonly<Record<string, unknown>>;
}

interface GroupingProps {
  grouping: Grouping;
  request: SurplusRequest;
}

/** Compares the cost of the trucks and their surplus before and after the split day. */
export const SurplusTable = observer(function SurplusTable({ grouping, request }: GroupingProps) {
  const summary = useSummary('job-production-plan-summary', {
    ...request,
    groupBy: levelsOver(request, grouping.groupBy),
  });

  return (
    <Loaded from={summary}>{({ rows }) => <GroupingTable {...{ grouping, request }} rows={rows} />}</Loaded>
  );
});

export const GroupingTable = observer(function GroupingTable(
  props: GroupingProps & { rows: readonly SummaryRow[] },
) {
  const { grouping, request, rows } = props;
  const { level, linkBy, title } = grouping;
  const { canUserViewCustomerFinancials } = useService(FinancialRights);
  const sides = groupToMap(rows.filter(grouping.keeps), (row) =>
    JSON.stringify([row.year, row[level], nameIn(row, level)]),
  );
  const placeOf = ([row]: readonly SummaryRow[]) =>
    (figureIn(row, 'year') ?? 0) * 100 + (figureIn(row, level) ?? 0);
  const isCalendar = isLevel(level) && isCalendarLevel(level);
  const lines = isCalendar ? sortBy([...sides.values()], placeOf) : [...sides.values()];
  const sideOf = (line: readonly SummaryRow[], after: boolean) =>
    line.find((row) => (String(row.after) === 'true') === after);
  const nameOf = ([row = {}]: readonly SummaryRow[]) =>
    joinPresent([labelIn(row, level).replaceAll(',', ', '), figureIn(row, 'year')], ', ');

  const figures = (when: string, after: boolean): Column<readonly SummaryRow[]>[] => [
    {
      header: `Spend ${when}`,
      type: 'number',
      format: DOLLARS,
      value: (line) => spendOf(sideOf(line, after) ?? {}),
      total: 'sum',
      isWideOnly: true,
      hidden: !canUserViewCustomerFinancials,
    },
    {
      header: `Surplus ${when}`,
      type: 'number',
      format: SHARE,
      value: (line) => surplusOf(sideOf(line, after) ?? {}),
    },
  ];

  return (
    <DataTable
      title={title}
      isExportable
      size="sm"
      rows={lines}
      rowKey={([row]) => [row?.year, row?.[level]].join(' ')}
      emptyText="No truck spend"
      columns={[
        {
          header: title.replace('By ', ''),
          value: (line) => (isCalendar ? placeOf(line) : (line[0]?.[`${level}_name`] ?? line[0]?.[level])),
          cell: (line) =>
            linkBy && line[0]?.[level] ? (
              <TextLink
                to={`${CUSTOMER}.monitor.plans.job-history`}
                params={{ branch_id: String(line[0]?.broker), customer_id: String(line[0]?.customer) }}
                query={{
                  [linkBy]: String(line[0][level]),
                  startDate: request.startOn,
                  endDate: request.endOn,
                }}
              >
                {nameOf(line)}
              </TextLink>
            ) : (
              nameOf(line)
            ),
          wraps: true,
        },
        ...figures('Before', false),
        ...figures('Since', true),
      ]}
    />
  );
});

interface UnderTargetProps {
  request: Omit<SurplusRequest, 'afterDate'>;
  target: number;
}

export const UnderTargetPlans = observer(function UnderTargetPlans({ request, target }: UnderTargetProps) {
  const { canUserViewCustomerFinancials } = useService(FinancialRights);
  const summary = useSummary('job-production-plan-summary', {
    startOn: request.startOn,
    endOn: request.endOn,
    filters: { ...request.filters, min_goal_tons: 500 },
    groupBy: [
      'broker',
      'customer',
      'planner',
      'job_number',
      'plan',
      'date',
      'material_type_ultimate_parent_qualified_names',
    ],
  });

  return (
    <Loaded from={summary}>
      {({ rows }) => (
        <DataTable
          title="Days Below the Target That Nearly Made Their Goal"
          isExportable
          size="sm"
          rows={underTarget(rows, target)}
          rowKey={(row) => String(row.plan)}
          emptyText="No day ran below the target"
          columns={[
            {
              header: 'Plan',
              value: (row) => nameIn(row, 'plan') || nameIn(row, 'job_number'),
              cell: (row) => (
                <TextLink
                  to={`${CUSTOMER}.job-production-plans.show`}
                  params={{ customer_id: String(row.customer), job_production_plan_id: String(row.plan) }}
                >
                  {nameIn(row, 'plan') || nameIn(row, 'job_number') || 'Unnamed job'}
                </TextLink>
              ),
              wraps: true,
            },
            {
              header: 'Date',
              value: (row) => row.date,
              cell: (row) => formatDay(nameIn(row, 'date'), 'MMM D, YYYY'),
            },
            { header: 'Planner', value: (row) => nameIn(row, 'planner'), isWideOnly: true },
            { header: 'Surplus', type: 'number', format: SHARE, value: surplusOf },
            {
              header: 'Spend',
              type: 'number',
              format: DOLLARS,
              value: spendOf,
              isWideOnly: true,
              hidden: !canUserViewCustomerFinancials,
            },
          ]}
        />
      )}
    </Loaded>
  );
});
