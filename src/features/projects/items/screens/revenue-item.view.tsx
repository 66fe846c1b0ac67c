import { routeView } from '@core/router/route-view';
import { useNavigate } from '@core/router/use-route';
import { isListed } from '@data/loading/record-list';
import { type EstimateKind, revenueEntryOf } from '@features/projects/estimates/estimate-parent';
import { EstimateSetChoice, useEstimateSet } from '@features/projects/estimates/estimate-set-choice';
import { ManageEstimates } from '@features/projects/estimates/manage-estimates';
import { ActualAmounts } from '@features/projects/figures/actual-amounts';
import { formatInUnit, formatUnitPrice } from '@features/projects/figures/figure-formats';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { sortBy } from '@lib/lists/sort-by';
import { roundTo } from '@lib/numbers/arithmetic';
import { getProjectPhaseRevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { RecordPage } from '@ui/page/record-page';
import { EmptyState } from '@ui/states/empty-state';
import { useState } from 'react';
import { RevenueItemEditor } from '../editors/revenue-item-editor';
import { RevenueItemPhaseAdder } from '../editors/revenue-item-phase-adder';
import { EstimateHeader, RevenueItemQuantityEstimateSummary } from '../estimate-summaries';
import { PhaseRevenueItemCard } from '../phase-revenue-item-card';
import { distributedQuantityOf } from '../project-revenue-items';
import { RevenueItemRoute } from './revenue-items.route';

export const RevenueItemView = routeView(RevenueItemRoute, ({ route, screen, modelTask }) => {
  const projectId = route.param('project_id');
  const navigate = useNavigate();
  const allowFinancials = useAllowFinancials();
  const estimateSet = useEstimateSet(projectId, screen.estimateSet);
  const [dialog, setDialog] = useState<'edit' | 'phase' | EstimateKind>();
  const close = () => setDialog(undefined);

  return (
    <RecordPage
      from={modelTask}
      title="Revenue Item"
      icon="project-estimates"
      width="full"
      header={(item) => ({
        title: item.label,
        subtitle: item.revenueClassification?.name,
        actions: (
          <>
            <EstimateSetChoice
              projectId={projectId}
              selected={estimateSet}
              onChange={(id) => (screen.estimateSet = id)}
            />
            <Btn icon="edit" onClick={() => setDialog('edit')}>
              Edit Item
            </Btn>
          </>
        ),
      })}
    >
      {(item) => {
        const entry = revenueEntryOf(item, estimateSet);
        const shares = sortBy(
          item.projectPhaseRevenueItems.filter(isListed),
          (share) => getProjectPhaseRevenueItemEstimates(share, estimateSet)?.project_phase_sequence_index,
        );

        return (
          <>
            <Card>
              <CardCells>
                <CardCell label="Developer's quantity">
                  <span className="uppercase">
                    {formatInUnit(item.developerQuantityEstimate, item.unitOfMeasure)}
                  </span>
                </CardCell>
                <CardCell
                  label={<EstimateHeader attr="quantity" onClick={() => setDialog('quantity-estimate')} />}
                >
                  <RevenueItemQuantityEstimateSummary entry={entry} unitOfMeasure={item.unitOfMeasure} />
                </CardCell>
                <CardCell label={<EstimateHeader attr="price" onClick={() => setDialog('price-estimate')} />}>
                  {formatUnitPrice(entry?.project_revenue_item_price_estimate_price_per_unit)}
                </CardCell>
              </CardCells>
              {allowFinancials && <ActualAmounts record={item} />}
            </Card>

            <Card
              title="Phases"
              actions={
                <Btn icon="plus" onClick={() => setDialog('phase')}>
                  Add to a Phase
                </Btn>
              }
            >
              {shares.length === 0 && (
                <EmptyState
                  isCompact
                  title="Not in a phase yet"
                  description="Add it to a phase to estimate its costs and to plan it."
                />
              )}
              {shares.map((share) => (
                <PhaseRevenueItemCard
                  key={share.id}
                  projectId={projectId}
                  item={share}
                  title={share.projectPhase?.name}
                  selectedEstimateSet={estimateSet}
                  unfolded={{}}
                />
              ))}
            </Card>

            {dialog === 'edit' && (
              <RevenueItemEditor
                projectId={projectId}
                revenueItem={item}
                afterSaveAction={close}
                afterDestroyAction={() => navigate('~revenue-items', { replace: true })}
                onClose={close}
              />
            )}
            {dialog === 'phase' && (
              <RevenueItemPhaseAdder
                projectId={projectId}
                projectRevenueItem={item}
                unallocatedQuantity={roundTo(
                  (entry?.project_revenue_item_quantity_estimate_estimate?.mean ?? 0) -
                    distributedQuantityOf(entry),
                  2,
                )}
                selectedEstimateSet={estimateSet}
                onClose={close}
              />
            )}
            {(dialog === 'price-estimate' || dialog === 'quantity-estimate') && (
              <ManageEstimates
                projectId={projectId}
                parent={item}
                description={item.label}
                relationshipNames={[dialog]}
                onClose={close}
              />
            )}
          </>
        );
      }}
    </RecordPage>
  );
});
