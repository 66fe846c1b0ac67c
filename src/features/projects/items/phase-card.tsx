import { isListed } from '@data/loading/record-list';
import { type PhaseRevenueItem, phaseRevenueOf } from '@features/projects/estimates/estimate-parent';
import { ActualAmounts } from '@features/projects/figures/actual-amounts';
import type { EstimateSet } from '@features/projects/figures/project-figures';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { sortProjectPhaseRevenueItems } from '@records/project-items/item-order';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { PhaseEditor } from './editors/phase-editor';
import { PhaseRevenueItemEditor } from './editors/phase-revenue-item-editor';
import { PhaseRevenueItemCard, type Unfolded } from './phase-revenue-item-card';
import type { Phase } from './project-phases';

interface Props {
  projectId: string;
  phase: Phase;
  title: ReactNode;
  estimateSet: Maybe<EstimateSet>;
  isShowingWeightPercentage?: boolean;
  unfoldedOf?: (item: PhaseRevenueItem) => Unfolded | undefined;
  onMoveUp?: () => void;
  afterDestroy?: () => void;
}

/** Shows a phase with its revenue items. */
export const PhaseCard = observer(function PhaseCard(props: Props) {
  const { projectId, phase, title, estimateSet, isShowingWeightPercentage, unfoldedOf } = props;
  const { onMoveUp, afterDestroy } = props;
  const allowFinancials = useAllowFinancials();
  const [dialog, setDialog] = useState<'edit' | 'add'>();
  const close = () => setDialog(undefined);

  const items = sortProjectPhaseRevenueItems(phase.projectPhaseRevenueItems.filter(isListed));
  const entries =
    estimateSet?.effectiveEstimates.flatMap((entry) => entry.project_phase_revenue_item_estimates) ?? [];

  return (
    <Card
      title={title}
      subtitle={phase.description && <span className="wrap-anywhere">{phase.description}</span>}
      actions={
        <>
          {onMoveUp && (
            <Btn
              variant="ghost"
              icon="arrow-up"
              aria-label={joinPresent(['Move', phase.name, 'up'])}
              onClick={onMoveUp}
            />
          )}
          <Btn
            variant="ghost"
            icon="edit"
            aria-label={joinPresent(['Edit', phase.name])}
            onClick={() => setDialog('edit')}
          />
          <Btn icon="plus" onClick={() => setDialog('add')}>
            Add Revenue Item
          </Btn>
        </>
      }
    >
      {items.length === 0 && <EmptyState isCompact title="No revenue items in this phase" />}
      {items.map((item) => (
        <PhaseRevenueItemCard
          key={item.id}
          {...{ projectId, item }}
          title={item.projectRevenueItem?.label}
          selectedEstimateSet={estimateSet}
          unfolded={unfoldedOf?.(item)}
          wholeRevenue={isShowingWeightPercentage ? sumBy(entries, phaseRevenueOf) : undefined}
        />
      ))}
      {allowFinancials && items.length > 0 && <ActualAmounts record={phase} />}

      {dialog === 'edit' && <PhaseEditor {...{ projectId, phase, afterDestroy }} onClose={close} />}
      {dialog === 'add' && <PhaseRevenueItemEditor {...{ projectId, phase }} onClose={close} />}
    </Card>
  );
});
