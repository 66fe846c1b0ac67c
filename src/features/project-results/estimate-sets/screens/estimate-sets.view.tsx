import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { profitTotalsByEstimateSet } from '@features/project-results/profit/profit-totals';
import { revenueOf } from '@features/projects/estimates/estimate-parent';
import { RevenueInPhases } from '@features/projects/estimates/revenue-in-phases';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { containsText } from '@lib/text/search';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { PageLayout } from '@ui/page/page-layout';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { EstimateSetForm } from '../estimate-set-form';

const DOLLARS = { type: 'number', format: { format: '$0,0' } } as const;

/** Shows what the project uses the set for, such as "Bid". Shows nothing if the set's name says so already. */
const RoleBadge = observer(function RoleBadge({ set }: { set: EstimateSet }) {
  const role = (set.isBid && 'Bid') || (set.isActual && 'Forecast') || (set.isPossible && 'Best case');

  return role && !containsText(set.name, role) ? <Badge>{role}</Badge> : null;
});

function totalsOf(set: EstimateSet) {
  const totals = profitTotalsByEstimateSet([set]).flatMap((phase) => phase.totals);

  return {
    revenue: sumBy(totals, 'totalRevenue'),
    cost: sumBy(totals, 'totalCost'),
    itemRevenue: sumBy(set.effectiveEstimates, revenueOf),
  };
}

export const EstimateSetsView = observer(function EstimateSetsView() {
  const projectId = useParam('project_id');
  const load = useService(ProjectFigures).estimateSetsOf(projectId);
  const [editing, setEditing] = useState<EstimateSet | 'new' | null>(null);

  return (
    <PageLayout
      title="Estimate Sets"
      subtitle="The bid, the forecast, and whatever else the project is estimated as"
      icon="project-estimates"
      actions={
        <>
          <BtnLinkTo to="~estimate-variance">Compare</BtnLinkTo>
          <Btn variant="primary" icon="plus" onClick={() => setEditing('new')}>
            New Estimate Set
          </Btn>
        </>
      }
    >
      <LoadedItems
        from={load}
        empty={{
          icon: 'project-estimates',
          title: 'No estimate sets yet',
          description: 'Every price and quantity is estimated in a set, such as the bid.',
        }}
      >
        {(sets) => (
          <DataTable
            aria-label="Estimate sets"
            rows={sets.map((set) => ({ id: set.id, set, ...totalsOf(set) }))}
            columns={[
              {
                header: 'Estimate Set',
                wraps: true,
                cell: ({ set }) => (
                  <span className="flex flex-wrap items-center gap-2 font-medium">
                    {set.name}
                    <RoleBadge set={set} />
                  </span>
                ),
              },
              { header: 'Backed by', isWideOnly: true, value: ({ set }) => set.backupEstimateSet?.name },
              {
                header: 'Revenue',
                ...DOLLARS,
                isWideOnly: true,
                value: ({ revenue }) => revenue,
                cell: ({ revenue, itemRevenue }) => (
                  <RevenueInPhases {...{ revenue, itemRevenue }} note="in Revenue Items" />
                ),
              },
              { header: 'Cost', ...DOLLARS, isWideOnly: true, value: ({ cost }) => cost },
              { header: 'Profit', ...DOLLARS, value: ({ revenue, cost }) => revenue - cost },
              {
                header: 'Actions',
                isHeaderHidden: true,
                className: 'w-px',
                cell: ({ set }) => (
                  <Btn
                    variant="ghost"
                    size="sm"
                    icon="edit"
                    aria-label={joinPresent(['Edit', set.name])}
                    onClick={() => setEditing(set)}
                  />
                ),
              },
            ]}
          />
        )}
      </LoadedItems>

      {editing && (
        <EstimateSetForm
          projectId={projectId}
          estimateSet={editing === 'new' ? undefined : editing}
          onClose={() => setEditing(null)}
        />
      )}
    </PageLayout>
  );
});
