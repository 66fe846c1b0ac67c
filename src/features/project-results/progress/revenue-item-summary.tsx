import { useService } from '@core/services/use-service';
import { joinLoadables, mapLoadable } from '@core/tasks/loadable';
import { useQueryAll } from '@data/loading/use-query-all';
import { planLink } from '@features/plans/navigation/plan-link';
import type { RevenueItem } from '@features/projects/estimates/estimate-parent';
import { formatDollars, formatInUnit, QUANTITY } from '@features/projects/figures/figure-formats';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import type { Day } from '@lib/dates/day';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';
import { sortProjectRevenueItems } from '@records/project-items/item-order';
import { CardCell } from '@ui/cards/card-cells';
import { Switch } from '@ui/inputs/switch';
import { TextLink } from '@ui/navigation/text-link';
import { Figures } from '@ui/reports/figures';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { getForemanName, type RevenueActual, type SummaryRow, summaryRow } from './summary-row';

const ACTUALS = 'project-phase-revenue-items.project-phase-revenue-item-actuals';
const INCLUDES = [
  'project',
  'revenue-classification',
  'unit-of-measure',
  'project-phase-revenue-items',
  ACTUALS,
  `${ACTUALS}.job-production-plan`,
  `${ACTUALS}.job-production-plan.jobs`,
].join(',');

const ROLES = { isBid: 'Bid', isActual: 'Forecast', isPossible: 'Best case' };
const ROLE_KEYS = Object.keys(ROLES) as (keyof typeof ROLES)[];

/**
 * Returns the name by which the filter offers an estimate set. Sets with a role, such as "Bid", are one choice for all projects.
 * Other sets go by their own names.
 */
function roleOf(set: EstimateSet): string {
  return ROLE_KEYS.find((role) => set[role]) ?? set.name ?? '';
}

interface Props {
  projectIds: readonly string[];
  startOn: Day;
  endOn: Day;
}

/** Shows how much the revenue items have produced and cost, in the chosen days and in total, beside their estimates. */
export const RevenueItemSummary = observer(function RevenueItemSummary({
  projectIds,
  startOn,
  endOn,
}: Props) {
  const figures = useService(ProjectFigures);
  const allowFinancials = useAllowFinancials();
  const [role, setRole] = useState('isBid');
  const [isShowingAll, setIsShowingAll] = useState(false);

  const load = useQueryAll('project-revenue-item', {
    ids: { project: projectIds },
    include: INCLUDES,
    meta: { job: 'contacts' },
  });
  const estimateSets = projectIds.map((id) => figures.estimateSetsOf(id));
  const estimates = joinLoadables(estimateSets);
  const areEstimated = estimateSets.every(({ value }) => value);

  const isInRange = ({ revenueDate }: RevenueActual) =>
    !!revenueDate && revenueDate >= startOn && revenueDate <= endOn;
  const setsOf = (projectId: Maybe<string>) => figures.estimateSetsOf(projectId).value ?? [];
  const roles = uniq(projectIds.flatMap(setsOf).map(roleOf));
  const rowOf = (item: RevenueItem) =>
    summaryRow(
      item,
      setsOf(item.projectId).find((set) => roleOf(set) === role),
      isInRange,
    );

  const quantity = (
    header: string,
    key: 'completedQuantity' | 'totalCompletedQuantity',
  ): Column<SummaryRow> => ({
    header,
    type: 'number',
    value: (row) => row[key],
    cell: (row) => formatInUnit(row[key], row.revenueItem.unitOfMeasure),
  });
  const dollars = (
    header: string,
    key: 'revenue' | 'costItemEstimateTotal' | 'costAmount' | 'totalCostAmount',
    options: Partial<Column<SummaryRow>> = {},
  ): Column<SummaryRow> => ({
    header,
    type: 'number',
    format: { format: '$0,0' },
    total: 'sum',
    isWideOnly: true,
    value: (row) => row[key],
    ...options,
  });

  const estimated = areEstimated ? {} : { value: () => null, total: undefined };

  return (
    <>
      <FailedPart heading="The estimates could not be loaded" from={estimates} beside={load.current} />
      <LoadedItems
        from={mapLoadable(load.current, (items) => sortProjectRevenueItems(items).map(rowOf))}
        empty={{ icon: 'project-estimates', title: 'No revenue items yet' }}
      >
        {(shown) => (
          <div className="grid grid-cols-1 gap-3">
            <Figures>
              <CardCell label="Est. Revenue" isLoading={estimates.isLoading}>
                {areEstimated && formatDollars(sumBy(shown, 'revenue'))}
              </CardCell>
              <CardCell label="Est. Cost" isLoading={estimates.isLoading}>
                {areEstimated && formatDollars(sumBy(shown, 'costItemEstimateTotal'))}
              </CardCell>
              {allowFinancials && (
                <CardCell label="Cost" hint={`${formatDollars(sumBy(shown, 'totalCostAmount'))} in all`}>
                  {formatDollars(sumBy(shown, 'costAmount'))}
                </CardCell>
              )}
            </Figures>
            <div className="flex flex-wrap items-center gap-4">
              <Select<string>
                label="Estimate set"
                isLabelHidden
                className="w-48"
                options={roles.map((value) => ({ value, label: lookUp(ROLES, value) ?? value }))}
                value={role}
                onChange={setRole}
              />
              <Switch label="Show every day" value={isShowingAll} onChange={setIsShowingAll} />
            </div>
            <DataTable
              aria-label="Revenue items"
              rows={shown}
              columns={[
                {
                  header: 'Revenue Item',
                  wraps: true,
                  value: ({ revenueItem }) => revenueItem.label,
                  cell: ({ revenueItem }) => (
                    <>
                      {revenueItem.label}
                      {projectIds.length > 1 && (
                        <span className="block text-xs text-ink-subtle">{revenueItem.project?.name}</span>
                      )}
                    </>
                  ),
                },
                dollars('Est. Revenue', 'revenue', estimated),
                dollars('Est. Cost', 'costItemEstimateTotal', estimated),
                quantity('Done', 'completedQuantity'),
                dollars('Cost', 'costAmount', { hidden: !allowFinancials }),
                { ...quantity('Done in All', 'totalCompletedQuantity'), isWideOnly: true },
                dollars('Cost in All', 'totalCostAmount', { hidden: !allowFinancials }),
              ]}
              details={{
                isShowingAll,
                labelOf: ({ revenueItem }) => revenueItem.label,
                render: ({ actualsInRange }) =>
                  actualsInRange.length > 0 && (
                    <ActualRows actuals={actualsInRange} {...{ allowFinancials }} />
                  ),
              }}
            />
          </div>
        )}
      </LoadedItems>
    </>
  );
});

const ActualRows = observer(function ActualRows(props: {
  actuals: readonly RevenueActual[];
  allowFinancials: boolean;
}) {
  return (
    <DataTable
      aria-label="By day"
      size="sm"
      isInset
      rows={props.actuals}
      defaultSort={{ by: 'Day', direction: 'ascending' }}
      columns={[
        {
          header: 'Day',
          value: ({ revenueDate }) => revenueDate,
          cell: ({ revenueDate }) => formatDay(revenueDate, 'll'),
        },
        {
          header: 'Plan',
          wraps: true,
          cell: ({ jobProductionPlan: plan }) =>
            plan && <TextLink {...planLink(plan)}>{formatJobName(plan)}</TextLink>,
        },
        {
          header: 'Foreman',
          isWideOnly: true,
          value: ({ jobProductionPlan: plan }) => getForemanName(plan),
        },
        { header: 'Quantity', ...QUANTITY, value: ({ quantity }) => quantity },
        {
          header: 'Cost',
          type: 'number',
          hidden: !props.allowFinancials,
          value: ({ costAmount }) => costAmount,
          cell: ({ costAmount }) => formatDollars(costAmount),
        },
      ]}
    />
  );
});
