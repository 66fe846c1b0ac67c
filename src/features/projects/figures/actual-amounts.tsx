import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { signColor } from '@lib/colors/status-colors';
import { formatCurrency, formatPercentage } from '@lib/numbers/format-number';
import type { HasActualAmounts } from '@records/projects/has-actual-amounts';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { ServerErrors } from '@ui/errors/server-errors';
import { observer } from 'mobx-react-lite';
import { ratioOf } from './figure-formats';
import { ProjectFigures } from './project-figures';

/** Sets what happened apart from what was estimated. */
export const ACTUAL_COLOR = 'purple';

/** What a project, a phase or a revenue item has earned and cost so far. It goes in a card. */
export const ActualAmounts = observer(function ActualAmounts({ record }: { record: HasActualAmounts }) {
  const figures = useService(ProjectFigures);

  const load = useComputedTask([record.clientId, figures.revision], function* () {
    yield* figures.loadActualAmounts(record);
  });

  const profitRatio = ratioOf(record.actualProfitAmount ?? 0, record.actualRevenueAmount);

  if (load.errors.length > 0)
    return <ServerErrors errors={load.errors} onRetry={load.retry} className="m-gutter" />;

  return (
    <CardCells>
      <CardCell label="Actual revenue" isLoading={load.isLoading}>
        {formatCurrency(record.actualRevenueAmount)}
      </CardCell>
      <CardCell label="Actual cost" isLoading={load.isLoading}>
        {formatCurrency(record.actualCostAmount)}
      </CardCell>
      <CardCell
        label="Actual profit"
        isLoading={load.isLoading}
        tone={signColor(record.actualProfitAmount ?? 0)}
        hint={profitRatio ? `${formatPercentage(profitRatio)} of the revenue` : undefined}
      >
        {formatCurrency(record.actualProfitAmount)}
      </CardCell>
    </CardCells>
  );
});
