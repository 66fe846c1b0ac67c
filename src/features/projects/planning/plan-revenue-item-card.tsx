import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { planLink } from '@features/plans/navigation/plan-link';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { formatJobName } from '@lib/labels/job-labels';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { sumBy } from '@lib/numbers/statistics';
import { pluralize } from '@lib/text/pluralize';
import { Badge } from '@ui/badges/badge';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { NumberInput } from '@ui/inputs/number-input';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import type { PlannedItem } from './planning-figures';

const SMALL = 10;

interface Props {
  item: PlannedItem;
  isHighlighted: boolean;
}

/** Compares the planned and the produced quantity of a revenue item on one plan. */
export const PlanRevenueItemCard = observer(function PlanRevenueItemCard({ item, isHighlighted }: Props) {
  const { jobProductionPlan: plan, projectPhaseRevenueItem: phaseItem, quantity } = item;
  const allowFinancials = useAllowFinancials();
  const unit = phaseItem?.projectRevenueItem?.unitOfMeasure?.abbrLabel ?? '';
  const actuals = item.projectPhaseRevenueItemActuals;

  const field = useAutosave<number | null>({
    label: 'Planned quantity',
    value: quantity ?? null,
    subject: item,
    *save(typed): Flow<boolean> {
      // If the user has emptied the field, the quantity stays as it was.
      if (!typed) return false;

      yield* saveValues(item, { quantity: typed });
      return true;
    },
  });

  return (
    <div
      className={cn(
        'grid grid-cols-1 gap-1.5 rounded-control border bg-surface p-2 text-xs transition-colors',
        isHighlighted && 'border-accent bg-accent-soft',
      )}
    >
      {plan && (
        <TextLink {...planLink(plan)} className="wrap-anywhere">
          {formatJobName(plan)}
        </TextLink>
      )}
      {plan?.isPlanCancelledOrAbandoned && <StatusBadge status={plan.status} />}
      <span className="wrap-anywhere text-ink-muted">{phaseItem?.projectRevenueItem?.label}</span>
      <NumberInput
        {...field}
        label={`Planned quantity on ${formatJobName(plan)}`}
        isLabelHidden
        size="sm"
        placeholder="0"
        suffix={pluralize(unit)}
      />
      {actuals.length > 0 && (
        <>
          <span className="block wrap-anywhere">
            <Badge variant="soft" tone="green">
              R
            </Badge>{' '}
            {allowFinancials && formatCurrency(sumBy(actuals, 'revenueAmount'))} (
            {formatNumber(sumBy(actuals, 'quantity'), {
              format: (quantity ?? 0) > SMALL ? '0,0' : '0,0.[000]',
            })}{' '}
            {unit})
          </span>
          {allowFinancials && (
            <span className="block wrap-anywhere">
              <Badge tone="red">C</Badge> {formatCurrency(sumBy(actuals, 'costAmount'))}
            </span>
          )}
        </>
      )}
    </div>
  );
});
