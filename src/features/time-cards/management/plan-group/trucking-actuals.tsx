import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { formatCurrency } from '@lib/numbers/format-number';
import { FinancialRights } from '@session/rights/financial-rights';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

const INCLUDES = [
  'job-production-plan',
  'project-phase-cost-item',
  'project-phase-cost-item.cost-code',
  'project-phase-cost-item.unit-of-measure',
  'project-phase-cost-item.project-cost-classification',
  'project-phase-cost-item.project-cost-classification.parent',
  'cost-code-allocation',
].join(',');

/** Shows the trucking costs that the plan has booked to its project's cost items. */
export const TruckingActuals = observer(function TruckingActuals({
  planId,
  projectId,
}: {
  planId: string;
  projectId: string;
}) {
  const queryAll = useService(QueryAll);
  const { canUserViewProjectFinancials } = useService(FinancialRights);

  const actuals = useComputedTask([planId, projectId], function* () {
    const [trucking] = yield* queryAll.perform('project-resource-classification', {
      filter: { name: 'Trucking' },
      only: ({ name }) => name === 'Trucking',
    });
    if (!trucking) return [];

    const items = yield* queryAll.perform('project-phase-cost-item', {
      filter: { project_resource_classification: trucking.id, project: projectId },
    });
    if (items.length === 0) return [];

    return yield* queryAll.perform('project-phase-cost-item-actual', {
      filter: {
        job_production_plan_id: planId,
        project_phase_cost_item: items.map(({ id }) => id).join(','),
      },
      include: INCLUDES,
    });
  });

  return (
    <LoadedItems
      from={actuals}
      empty={{ title: 'No trucking has been booked to the project', isCompact: true }}
    >
      {(rows) => (
        <DataTable
          aria-label="Trucking actuals"
          rows={rows}
          columns={[
            {
              header: 'Cost item',
              value: ({ projectPhaseCostItem: item }) => item?.projectCostClassification?.name,
            },
            {
              header: 'Cost code',
              isWideOnly: true,
              value: ({ projectPhaseCostItem: item }) => item?.costCode?.code,
            },
            {
              header: 'Quantity',
              type: 'number',
              format: { precision: 2 },
              value: ({ quantity }) => quantity,
            },
            {
              header: 'Unit',
              isWideOnly: true,
              value: ({ projectPhaseCostItem: item }) => item?.unitOfMeasure?.name,
            },
            {
              header: 'Cost',
              type: 'number',
              value: ({ costAmount }) => costAmount,
              cell: ({ costAmount }) => formatCurrency(costAmount),
              hidden: !canUserViewProjectFinancials,
            },
          ]}
        />
      )}
    </LoadedItems>
  );
});
