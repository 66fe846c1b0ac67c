import { useQueryAll } from '@data/loading/use-query-all';
import { PlanJumpLink } from '@features/plans/navigation/plan-jump-link';
import type { PhaseRevenueItem } from '@features/projects/estimates/estimate-parent';
import { QUANTITY } from '@features/projects/figures/figure-formats';
import { formatDay } from '@lib/dates/format-in-zone';
import { formatKey } from '@lib/labels/key-labels';
import { sumBy } from '@lib/numbers/statistics';
import { countOf } from '@lib/text/pluralize';
import { AlertBox } from '@ui/alerts/alert-box';
import { CardBody } from '@ui/cards/card';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';

/** Shows from which plans the server takes an item's actuals, and whether they lack anything. */
export const ActualsPreflight = observer(function ActualsPreflight({ item }: { item: PhaseRevenueItem }) {
  const links = useQueryAll('job-production-plan-project-phase-revenue-item', {
    filter: { project_phase_revenue_item: item.id },
    include: 'job-production-plan,project-phase-revenue-item-actuals',
  });

  const costs = item.projectPhaseCostItems;
  const uncoded = costs.filter((cost) => !cost.costCodeId).length;
  const warnings = [
    uncoded > 0 && `${countOf(uncoded, 'cost item')} without a cost code.`,
    item.quantityStrategy === 'indirect' &&
      !costs.some((cost) => cost.isRevenueQuantityDriver) &&
      'The quantity is indirect, but no cost item drives it.',
  ].filter(Boolean);

  return (
    <section aria-label="Actuals pre-flight">
      {warnings.length > 0 && (
        <CardBody>
          <AlertBox tone="orange">{warnings.join(' ')}</AlertBox>
        </CardBody>
      )}

      <LoadedItems from={links} empty={{ title: 'No plan has this item yet' }}>
        {(rows) => (
          <DataTable
            aria-label="Plans with this item"
            size="sm"
            rows={rows}
            defaultSort={{ by: 'Plan', direction: 'descending' }}
            columns={[
              {
                header: 'Plan',
                value: (link) => link.jobProductionPlan?.startOn,
                cell: ({ jobProductionPlan: plan }) =>
                  plan && <PlanJumpLink plan={plan}>{formatDay(plan.startOn, 'll')}</PlanJumpLink>,
              },
              {
                header: 'Status',
                isWideOnly: true,
                value: (link) => formatKey(link.jobProductionPlan?.status),
              },
              {
                header: 'Planned',
                ...QUANTITY,
                value: (link) => link.quantity,
                // Leaves out plans that were called off. The list still has them, but they produce nothing.
                total: (all) =>
                  sumBy(
                    all.filter((link) => !link.jobProductionPlan?.isPlanCancelledOrAbandoned),
                    'quantity',
                  ),
              },
              { header: 'Actual', ...QUANTITY, value: (link) => link.actualQuantity, total: 'sum' },
            ]}
          />
        )}
      </LoadedItems>
    </section>
  );
});
