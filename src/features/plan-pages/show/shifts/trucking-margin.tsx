import type { PlanProps } from '@features/plans/frame/plan';
import { signColor } from '@lib/colors/status-colors';
import { formatCurrency } from '@lib/numbers/format-number';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { observer } from 'mobx-react-lite';

/** Shows what the plan's trucking earns and costs the branch. Load the accepted shifts with their time cards first. */
export const TruckingMargin = observer(function TruckingMargin({ plan }: PlanProps) {
  const { revenue, cost, margin, marginPercent } = plan.marginEstimate;
  const shifts = plan.brokerShiftsAccepted;
  const estimatedCount = shifts.filter((shift) => shift.timeCards.length === 0).length;
  if (revenue === 0 && cost === 0) return null;

  return (
    <CardCells>
      <CardCell
        label="Trucking revenue"
        hint={estimatedCount > 0 && `${estimatedCount} of ${shifts.length} shifts estimated`}
      >
        {formatCurrency(revenue)}
      </CardCell>
      <CardCell label="Trucking cost">{formatCurrency(cost)}</CardCell>
      <CardCell
        label="Margin"
        tone={signColor(margin)}
        hint={revenue > 0 && `${Math.round(marginPercent)}% of the revenue`}
      >
        {formatCurrency(margin)}
      </CardCell>
    </CardCells>
  );
});
