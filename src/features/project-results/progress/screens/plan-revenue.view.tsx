import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { mapLoadable } from '@core/tasks/loadable';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { planLink } from '@features/plans/navigation/plan-link';
import { estimatedMean } from '@features/projects/estimates/get-estimate';
import { formatInUnit, QUANTITY, UNIT_PRICE } from '@features/projects/figures/figure-formats';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatJobName } from '@lib/labels/job-labels';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { compact } from '@lib/values/presence';
import { sortProjectRevenueItems } from '@records/project-items/item-order';
import { TextLink } from '@ui/navigation/text-link';
import { PageLayout } from '@ui/page/page-layout';
import { FailedPart } from '@ui/states/failed-part';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { isPlannedWork, loadPlanItems, type PlanItem, planRevenueForRevenueItem } from '../plan-revenue';

const DOLLARS = { type: 'number', format: { type: 'currency' } } as const;

/** Shows the revenue of the approved plans, to compare it with the estimates and the actual revenue. */
export const PlanRevenueView = observer(function PlanRevenueView() {
  const queryAll = useService(QueryAll);
  const figures = useService(ProjectFigures);

  const projectId = useParam('project_id');
  const load = useComputedTask(projectId, (project) => loadPlanItems(queryAll, project));
  // The prices are in the estimate sets. If those fail to load, the quantities still show.
  const estimates = figures.estimateSetsOf(projectId);
  const arePriced = estimates.value !== undefined;

  const planned = (load.value ?? []).filter(isPlannedWork);
  const revenueItems = sortProjectRevenueItems(
    uniq(compact(planned.map((item) => item.projectPhaseRevenueItem?.projectRevenueItem))),
  );
  const rows = revenueItems.map((item) => {
    const planItems = planned.filter((each) => each.projectPhaseRevenueItem?.projectRevenueItem === item);

    return {
      id: item.id,
      item,
      planItems,
      revenue: arePriced ? planRevenueForRevenueItem(item, planItems) : null,
    };
  });

  return (
    <PageLayout
      title="Plan Revenue"
      subtitle="What the approved and completed plans are to produce, at the forecast price"
      icon="project-actuals"
    >
      <FailedPart heading="The prices could not be loaded" from={estimates} beside={load} />
      <LoadedItems
        from={mapLoadable(load, () => rows)}
        empty={{ icon: 'job-production-plan', title: 'No approved plan has a revenue item yet' }}
      >
        {(shown) => (
          <DataTable
            aria-label="Plan revenue"
            rows={shown}
            columns={[
              {
                header: 'Revenue Item',
                wraps: true,
                value: ({ item }) => item.label,
              },
              {
                header: 'Planned',
                ...QUANTITY,
                value: ({ planItems }) => sumBy(planItems, 'quantity'),
                cell: ({ item, planItems }) => formatInUnit(sumBy(planItems, 'quantity'), item.unitOfMeasure),
              },
              {
                header: 'Price',
                isWideOnly: true,
                type: 'number',
                format: UNIT_PRICE,
                value: ({ item }) => (arePriced ? estimatedMean(item, 'price', 'actual') : null),
              },
              {
                header: 'Revenue',
                ...DOLLARS,
                value: ({ revenue }) => revenue,
                total: arePriced ? 'sum' : undefined,
              },
            ]}
            details={{
              labelOf: ({ item }) => item.label,
              render: ({ planItems }) => <PlanRows planItems={planItems} arePriced={arePriced} />,
            }}
          />
        )}
      </LoadedItems>
    </PageLayout>
  );
});

const PlanRows = observer(function PlanRows({
  planItems,
  arePriced,
}: {
  planItems: readonly PlanItem[];
  arePriced: boolean;
}) {
  return (
    <DataTable
      aria-label="Plans"
      size="sm"
      isInset
      rows={planItems}
      defaultSort={{ by: 'Day', direction: 'ascending' }}
      columns={[
        {
          header: 'Day',
          value: ({ jobProductionPlan: plan }) => plan?.startOn,
          cell: ({ jobProductionPlan: plan }) => formatDay(plan?.startOn, 'll'),
        },
        {
          header: 'Plan',
          wraps: true,
          value: ({ jobProductionPlan: plan }) => formatJobName(plan),
          cell: ({ jobProductionPlan: plan }) =>
            plan && <TextLink {...planLink(plan)}>{formatJobName(plan)}</TextLink>,
        },
        { header: 'Quantity', ...QUANTITY, value: ({ quantity }) => quantity },
        {
          header: 'Revenue',
          ...DOLLARS,
          value: (item) => (arePriced ? planRevenueForRevenueItem(undefined, [item]) : null),
        },
      ]}
    />
  );
});
