import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { sumBy } from '@lib/numbers/statistics';
import type { Scenario, ScenarioKind } from '@records/projects/margin-scenario';
import { meanOf, revenuePriceOf } from './estimates';

const WORKING_MS = 4000;

interface Amounts {
  revenue: number;
  cost: number;
}

function actualAmountsOf(item: Row): Amounts {
  const actuals = item.many('project-phase-revenue-item-actuals');

  return {
    revenue: sumBy(actuals, (row) => row.number('revenue-amount')),
    cost: sumBy(actuals, (row) => row.number('cost-amount')),
  };
}

function estimatedAmountsOf(item: Row, set: Row | undefined): Amounts {
  return {
    revenue:
      (revenuePriceOf(item.one('project-revenue-item'), set) ?? 0) * meanOf(item, 'quantity-estimates', set),
    cost: sumBy(
      item.many('project-phase-cost-items'),
      (cost) => meanOf(cost, 'price-estimates', set) * meanOf(cost, 'quantity-estimates', set),
    ),
  };
}

function scenario(project: Row, kind: ScenarioKind, amountsOf: (item: Row) => Amounts): Scenario {
  return {
    kind,
    project_phase_revenue_items: project
      .many('project-phases.project-phase-revenue-items')
      .map((item) => ({ item, ...amountsOf(item) }))
      .map(({ item, revenue, cost }) => ({
        id: Number(item.id),
        project_revenue_item_id: Number(item.one('project-revenue-item')?.id),
        revenue_amount: revenue.toFixed(2),
        profit_amount: (revenue - cost).toFixed(2),
      })),
  };
}

export const marginMatrices = resource('project-margin-matrices', {
  required: ['project'],
  onCreate(matrix, { later }) {
    later(WORKING_MS, () => {
      const project = matrix.one('project');
      if (!project) return;

      const estimated = (kind: ScenarioKind, set: string) =>
        scenario(project, kind, (item) => estimatedAmountsOf(item, project.one(set)));

      matrix.set({
        scenarios: [
          scenario(project, 'actual', actualAmountsOf),
          estimated('bid_estimate', 'bid-estimate-set'),
          estimated('actual_estimate', 'actual-estimate-set'),
          estimated('possible_estimate', 'possible-estimate-set'),
        ],
      });
    });
  },
});
