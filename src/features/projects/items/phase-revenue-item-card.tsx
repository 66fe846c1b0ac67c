import { ActualsPreflight } from '@features/projects/actuals/actuals-preflight';
import { RevenueItemActuals } from '@features/projects/actuals/revenue-item-actuals';
import { CostItemEditor } from '@features/projects/cost-items/cost-item-editor';
import { CostItems } from '@features/projects/cost-items/cost-items';
import {
  phaseCostOf,
  phaseQuantityOf,
  type PhaseRevenueItem,
  phaseRevenueOf,
} from '@features/projects/estimates/estimate-parent';
import { ManageEstimates } from '@features/projects/estimates/manage-estimates';
import { formatDollars, formatInUnit, ratioOf } from '@features/projects/figures/figure-formats';
import type { EstimateSet } from '@features/projects/figures/project-figures';
import { formatPercentage } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { MISSING, type Maybe } from '@lib/values/presence';
import { getProjectPhaseRevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { Icon } from '@ui/icons/icon';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import { PhaseRevenueItemEditor } from './editors/phase-revenue-item-editor';
import { EstimateHeader } from './estimate-summaries';

type Tool = 'costItems' | 'preflight' | 'actuals' | 'edit' | 'estimates';

/** The parts of a phase's revenue item that are unfolded at first. The page's address decides. */
export interface Unfolded {
  costItemId?: string;
  actualId?: string;
  isShowingActuals?: boolean;
}

interface Props {
  projectId: string;
  item: PhaseRevenueItem;
  title: ReactNode;
  selectedEstimateSet: Maybe<EstimateSet>;
  /** If given, the card is unfolded at first. */
  unfolded?: Unfolded;
  /** The project's estimated revenue, to show the item's share of it. */
  wholeRevenue?: number;
}

/** Shows how much of a revenue item a phase has. It unfolds to show its costs and tools. Put it in a card. */
export const PhaseRevenueItemCard = observer(function PhaseRevenueItemCard(props: Props) {
  const { item, title, selectedEstimateSet, unfolded, wholeRevenue } = props;
  const [isExpanded, setIsExpanded] = useState(!!unfolded);
  const entry = getProjectPhaseRevenueItemEstimates(item, selectedEstimateSet);
  const [revenue, cost] = [phaseRevenueOf(entry), phaseCostOf(entry)];

  const figures = {
    Quantity: formatInUnit(phaseQuantityOf(entry), item.projectRevenueItem?.unitOfMeasure),
    Revenue: formatDollars(entry && revenue),
    Cost: formatDollars(entry && cost),
    ...(wholeRevenue === undefined
      ? { Margin: formatPercentage(ratioOf(revenue - cost, revenue)) || MISSING }
      : { Weight: formatPercentage(ratioOf(revenue, wholeRevenue)) || MISSING }),
  };

  return (
    <div className="divide-y">
      <div className="relative flex flex-wrap items-center gap-x-4 gap-y-1 px-gutter py-2.5 hover:bg-hover">
        <button
          type="button"
          aria-expanded={isExpanded}
          className="flex min-w-0 grow basis-48 cursor-pointer items-center gap-2 text-left font-medium wrap-anywhere after:absolute after:inset-0"
          onClick={() => setIsExpanded(!isExpanded)}
        >
          <Icon name={isExpanded ? 'chevron-down' : 'chevron-right'} size="sm" className="text-ink-subtle" />
          {title}
        </button>

        <dl className="grid w-full grid-cols-[1.3fr_1fr_1fr_0.7fr] gap-3 text-right tabular-nums sm:w-md">
          {Object.entries(figures).map(([label, value]) => (
            <div key={label} className="min-w-0">
              <dt className="text-xs text-ink-subtle">{label}</dt>
              <dd className="wrap-anywhere">{value}</dd>
            </div>
          ))}
        </dl>
      </div>

      {isExpanded && <Details {...props} />}
    </div>
  );
});

const Details = observer(function Details({
  projectId,
  item,
  selectedEstimateSet: estimateSet,
  unfolded,
}: Props) {
  const [tool, setTool] = useState<Tool | null>(unfolded?.isShowingActuals ? 'actuals' : null);
  const close = () => setTool(null);
  const isPlanned = item.jobProductionPlanProjectPhaseRevenueItems.length > 0;

  const tools = [
    { name: 'costItems', label: 'Add Cost Items', icon: 'project-phase-cost-item', tone: 'blue' },
    {
      name: 'preflight',
      label: 'Actuals Pre-flight',
      icon: 'list-check',
      tone: isPlanned ? 'green' : 'orange',
    },
    { name: 'actuals', label: 'Manage Actuals', icon: 'project-actuals', tone: 'blue' },
    { name: 'edit', label: 'Edit', icon: 'edit', tone: 'blue' },
  ] as const;

  return (
    <>
      <div className="flex flex-wrap items-center gap-2 bg-sunken/60 px-gutter py-2">
        {tools.map(({ name, label, icon, tone }) => (
          <BtnToggle
            key={name}
            size="sm"
            isActive={tool === name}
            activeColor={tone}
            onClick={() => setTool(tool === name ? null : name)}
          >
            <span data-tone={tone} className="mr-1.5 inline-flex align-[-0.15em] text-tone-ink">
              <Icon name={icon} size="sm" />
            </span>
            {label}
          </BtnToggle>
        ))}
        <span className="text-xs text-ink-muted sm:ml-auto">
          <EstimateHeader attr="quantity" onClick={() => setTool('estimates')} />
        </span>
      </div>

      {item.note && <p className="px-gutter py-2 wrap-anywhere text-ink-muted">{item.note}</p>}
      {tool === 'preflight' && <ActualsPreflight item={item} />}
      {tool === 'actuals' && <RevenueItemActuals item={item} openId={unfolded?.actualId} />}
      <CostItems {...{ projectId, item, estimateSet }} openId={unfolded?.costItemId} />

      {tool === 'costItems' && <CostItemEditor {...{ projectId, item, estimateSet }} onClose={close} />}
      {tool === 'edit' && item.projectPhase && (
        <PhaseRevenueItemEditor {...{ projectId, item }} phase={item.projectPhase} onClose={close} />
      )}
      {tool === 'estimates' && (
        <ManageEstimates
          projectId={projectId}
          parent={item}
          description={joinPresent([item.projectPhase?.name, item.projectRevenueItem?.label], ' · ')}
          relationshipNames={['quantity-estimate']}
          onClose={close}
        />
      )}
    </>
  );
});
