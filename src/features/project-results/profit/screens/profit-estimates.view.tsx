import { routeView } from '@core/router/route-view';
import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { ActualAmounts } from '@features/projects/figures/actual-amounts';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { ProjectRoute } from '@features/projects/frame/project.route';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Card } from '@ui/cards/card';
import { CardViewSwitch } from '@ui/cards/card-view-switch';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { useState } from 'react';
import { type Amount, AMOUNTS, type ProfitRow, ProfitTable } from '../profit-table';
import { profitTotalsByEstimateSet, profitTotalsByRevenueItem } from '../profit-totals';
import { ProfitEstimatesRoute } from './profit-estimates.route';

const AMOUNT_OPTIONS = Object.entries(AMOUNTS).map(([value, { label }]) => ({
  value: value as Amount,
  label,
}));
const VIEWS = [
  { value: 'items', label: 'By revenue item' },
  { value: 'phases', label: 'By phase' },
];

export const ProfitEstimatesView = routeView(ProfitEstimatesRoute, ({ route, modelTask }) => {
  const project = useRoute(ProjectRoute).modelTask.value;
  const allowFinancials = useAllowFinancials();
  const sets = useService(ProjectFigures).estimateSetsOf(route.param('project_id')).value ?? [];
  const [view, setView] = useState('items');
  const [amount, setAmount] = useState<Amount>('profit');

  const byItem = profitTotalsByRevenueItem(sets);

  return (
    <PageLayout
      title="Profit Estimates"
      subtitle="What the project was to earn, and what it has earned so far"
      icon="profit-estimates"
      width="full"
    >
      {allowFinancials && project && (
        <Card>
          <ActualAmounts record={project} />
        </Card>
      )}
      <LoadedItems
        from={modelTask}
        empty={{
          icon: 'profit-estimates',
          title: 'No revenue items yet',
          description: 'Estimates of what the project earns and costs are compared here.',
        }}
      >
        {(items) => (
          <Card>
            <CardViewSwitch aria-label="Rows" options={VIEWS} selected={view} onSelect={setView}>
              <BtnGrp
                aria-label="Amount"
                size="sm"
                options={AMOUNT_OPTIONS}
                selected={amount}
                onSelect={(picked: Amount) => setAmount(picked)}
              />
            </CardViewSwitch>
            {view === 'phases' ? (
              <ProfitTable
                label="Profit by phase"
                levels={['Phase', 'Revenue Item']}
                rows={profitTotalsByEstimateSet(sets)}
                {...{ sets, amount }}
              />
            ) : (
              <ProfitTable
                label="Profit by revenue item"
                levels={['Revenue Item', 'Phase']}
                rows={items.map((item): ProfitRow => {
                  const { totals, parts } = byItem.find(({ id }) => id === item.id) ?? {
                    totals: [],
                    parts: [],
                  };

                  return { id: item.id, name: item.label, totals, parts, record: item };
                })}
                {...{ sets, amount }}
                hasActuals={allowFinancials}
              />
            )}
          </Card>
        )}
      </LoadedItems>
    </PageLayout>
  );
});
