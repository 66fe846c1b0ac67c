import { signColor } from '@lib/colors/status-colors';
import { formatCurrency, formatPercentage } from '@lib/numbers/format-number';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import type { Profit } from './estimates';

export function ProfitCells({ revenueAmount, cost, profit, profitPercentage }: Profit) {
  return (
    <CardCells>
      <CardCell label="Revenue">{formatCurrency(revenueAmount)}</CardCell>
      <CardCell label="Cost">{formatCurrency(cost)}</CardCell>
      <CardCell label="Profit" tone={signColor(profit)}>
        {formatCurrency(profit)}
      </CardCell>
      <CardCell label="Margin">{formatPercentage(profitPercentage)}</CardCell>
    </CardCells>
  );
}
