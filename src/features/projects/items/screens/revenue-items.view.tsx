import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { Store } from '@data/store/store';
import {
  phaseCostOf,
  phaseRevenueOf,
  revenueEntryOf,
  revenueOf,
  type RevenueItem,
} from '@features/projects/estimates/estimate-parent';
import { EstimateSetChoice, useEstimateSet } from '@features/projects/estimates/estimate-set-choice';
import { RevenueInPhases } from '@features/projects/estimates/revenue-in-phases';
import { ratioOf, UNIT_PRICE } from '@features/projects/figures/figure-formats';
import type { EstimateSet } from '@features/projects/figures/project-figures';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { containsText } from '@lib/text/search';
import { MISSING, type Maybe } from '@lib/values/presence';
import { sortProjectPhaseRevenueItems } from '@records/project-items/item-order';
import { Btn } from '@ui/buttons/btn';
import { SearchInput } from '@ui/inputs/search-input';
import { TextLink } from '@ui/navigation/text-link';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { useState } from 'react';
import { RevenueItemEditor } from '../editors/revenue-item-editor';
import { RevenueItemQuantityEstimateSummary } from '../estimate-summaries';
import { heldRevenueItemsOf } from '../project-revenue-items';
import { RevenueItemsRoute } from './revenue-items.route';

type ItemRow = ReturnType<typeof rowOf>;

/** Shows nothing until the estimates are loaded. Otherwise each item would seem to earn and cost $0. */
function dollarColumn(header: string, amountOf: (row: ItemRow) => number): Column<ItemRow> {
  return {
    header,
    type: 'number',
    format: { format: '$0,0' },
    isWideOnly: true,
    value: (row) => row.entry && amountOf(row),
    total: (rows) => (isEstimated(rows) ? sumBy(rows, amountOf) : MISSING),
  };
}

function rowOf(item: RevenueItem, set: Maybe<EstimateSet>) {
  const entry = revenueEntryOf(item, set);
  const price = toNumber(entry?.project_revenue_item_price_estimate_price_per_unit);
  const quantity = entry?.project_revenue_item_quantity_estimate_estimate?.mean;
  const phases = sortProjectPhaseRevenueItems(entry?.project_phase_revenue_item_estimates);

  return {
    id: item.id,
    item,
    entry,
    price,
    quantity,
    phases,
    // Counts the revenue of the phases, to compare it with the costs. Those are estimated for each phase.
    revenue: sumBy(phases, phaseRevenueOf),
    cost: sumBy(phases, phaseCostOf),
    itemRevenue: revenueOf(entry),
  };
}

const isEstimated = (rows: readonly ItemRow[]) => rows.some(({ entry }) => entry);

function revenueCell(rows: readonly ItemRow[]) {
  if (!isEstimated(rows)) return MISSING;

  return (
    <RevenueInPhases
      revenue={sumBy(rows, 'revenue')}
      itemRevenue={sumBy(rows, 'itemRevenue')}
      note="for the whole quantity"
    />
  );
}

function marginOf(rows: readonly ItemRow[]): number | null {
  const revenue = sumBy(rows, 'revenue');

  return ratioOf(revenue - sumBy(rows, 'cost'), revenue);
}

export const RevenueItemsView = routeView(RevenueItemsRoute, ({ route, screen, modelTask }) => {
  const projectId = route.param('project_id');
  const store = useService(Store);
  const navigate = useNavigate();
  const [isAdding, setIsAdding] = useState(false);
  const estimateSet = useEstimateSet(projectId, screen.estimateSet);

  const items = modelTask.value ? heldRevenueItemsOf(store, projectId) : [];
  const linkOf = ({ id }: RevenueItem) => ({
    params: { revenue_item_id: id },
    query: { estimateSet: screen.estimateSet },
  });

  return (
    <PageLayout
      title="Revenue Items"
      subtitle="What the developer pays for, and what it costs"
      icon="project-estimates"
      width="full"
      toolbar={
        <div className="flex w-full flex-wrap items-center gap-3">
          <SearchInput
            value={screen.q}
            placeholder="Number or name"
            className="grow sm:max-w-xs"
            onSearch={(q) => (screen.q = q)}
          />
          <EstimateSetChoice
            projectId={projectId}
            selected={estimateSet}
            onChange={(id) => (screen.estimateSet = id)}
          />
        </div>
      }
      actions={
        <Btn variant="primary" icon="plus" onClick={() => setIsAdding(true)}>
          New Revenue Item
        </Btn>
      }
    >
      <LoadedItems
        from={modelTask}
        items={items}
        empty={{
          icon: 'project-estimates',
          title: 'No revenue items yet',
          description: 'A revenue item is something that the developer pays for.',
        }}
      >
        {(all) => (
          <DataTable
            aria-label="Revenue items"
            rows={all
              .filter(({ label }) => !screen.q || containsText(label, screen.q))
              .map((item) => rowOf(item, estimateSet))}
            emptyText="No revenue item matches"
            columns={[
              {
                header: 'Revenue Item',
                wraps: true,
                className: 'min-w-36',
                cell: ({ item, phases }) => (
                  <>
                    <TextLink to="~revenue-items.show" {...linkOf(item)}>
                      {item.label}
                    </TextLink>
                    <div className="text-xs text-ink-subtle">
                      {phases.map((phase) => phase.project_phase_name).join(', ')}
                    </div>
                  </>
                ),
              },
              {
                header: 'Quantity',
                type: 'number',
                isWideOnly: true,
                value: ({ quantity }) => quantity,
                cell: ({ entry, item }) => (
                  <RevenueItemQuantityEstimateSummary entry={entry} unitOfMeasure={item.unitOfMeasure} />
                ),
              },
              {
                header: 'Price',
                type: 'number',
                format: UNIT_PRICE,
                isWideOnly: true,
                value: ({ price }) => price,
              },
              {
                header: 'Revenue',
                type: 'number',
                className: 'whitespace-normal',
                value: ({ revenue }) => revenue,
                cell: (row) => revenueCell([row]),
                total: revenueCell,
              },
              dollarColumn('Cost', ({ cost }) => cost),
              dollarColumn('Profit', ({ revenue, cost }) => revenue - cost),
              {
                header: 'Margin',
                type: 'number',
                format: { type: 'percentage' },
                value: (row) => marginOf([row]),
                total: (rows) => marginOf(rows) ?? MISSING,
              },
            ]}
          />
        )}
      </LoadedItems>

      {isAdding && (
        <RevenueItemEditor
          {...{ projectId, estimateSet }}
          afterSaveAction={(item) => navigate('~revenue-items.show', linkOf(item))}
          onClose={() => setIsAdding(false)}
        />
      )}
    </PageLayout>
  );
});
