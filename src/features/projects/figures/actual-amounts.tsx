import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { signColor } from '@lib/colors/status-colors';
import { formatCurrency, formatPercentage } from '@lib/numbers/format-number';
import type { HasActualAmounts } from '@records/projects/has-actual-amounts';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { ratioOf } from './figure-formats';
import { ProjectFigures } from './project-figures';

/** The colour of actual amounts, so that they stand out from the estimates. */
export const ACTUAL_COLOR = 'purple';

/** Shows how much a project, a phase or a revenue item has earned and cost so far. Put it in a card. */
export const ActualAmounts = observer(function ActualAmounts({ record }: { record: HasActualAmounts }) {
  const figures = useService(ProjectFigures);

  const load = useComputedTask([record.clientId, figures.revision], function* () {
    yield* figures.loadActualAmounts(record);
  });

  // The server sends no amounts until something is booked.
  const [revenue, cost, profit] = [
    record.actualRevenueAmount ?? 0,
    record.actualCostAmount ?? 0,
    record.actualProfitAmount ?? 0,
  ];
  const profitRatio = ratioOf(profit, revenue);

  if (load.errors.length > 0) return <FailedPart from={load} className="m-gutter" />;

  return (
    <CardCells>
      <CardCell label="Actual revenue" isLoading={load.isLoading}>
        {formatCurrency(revenue)}
      </CardCell>
      <CardCell label="Actual cost" isLoading={load.isLoading}>
        {formatCurrency(cost)}
      </CardCell>
      <CardCell
        label="Actual profit"
        isLoading={load.isLoading}
        tone={signColor(profit)}
        hint={profitRatio ? `${formatPercentage(profitRatio)} of the revenue` : undefined}
      >
        {formatCurrency(profit)}
      </CardCell>
    </CardCells>
  );
});
