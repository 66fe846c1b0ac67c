import { signColor } from '@lib/colors/status-colors';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import type { ReactNode } from 'react';
import { type Line, priceOf, totalImpactOf, type Variance } from './variance-line';

const formatDollars = (amount: number) => formatNumber(amount, { format: '$0,0' });

/** Shows a figure with its difference from the base. The colour says whether the difference raises or lowers the profit. */
function Changed({ change, impact, children }: { change: number; impact: number; children: ReactNode }) {
  const rounded = roundTo(change, 2);

  return (
    <span className="inline-block text-right">
      {children}
      <small data-tone={signColor(impact)} className="block text-xs text-tone-ink">
        {rounded !== 0 && `${rounded > 0 ? '+' : ''}${formatQuantity(rounded)}`}
      </small>
    </span>
  );
}

/** Shows an estimate such as "3,000 x 0.85 = $2,550", and how it changes the profit. */
export function ItemVarianceCell({ item, index }: { item: Variance; index: number }) {
  const { base, sets, pricePerUnitImpacts, quantityImpacts } = item;
  const set: Line = sets[index] ?? { quantity: 0, pricePerUnit: 0 };
  const total = totalImpactOf(item, index);

  return (
    <span className="flex items-start justify-end gap-1.5 tabular-nums max-sm:flex-wrap">
      <Changed change={set.quantity - base.quantity} impact={quantityImpacts[index] ?? 0}>
        {formatQuantity(set.quantity)}
      </Changed>
      x
      <Changed change={set.pricePerUnit - base.pricePerUnit} impact={pricePerUnitImpacts[index] ?? 0}>
        {formatQuantity(set.pricePerUnit)}
      </Changed>
      =
      <Changed change={Math.round(priceOf(set) - priceOf(base))} impact={total}>
        {formatDollars(priceOf(set))}
      </Changed>
      <Impact total={total} />
    </span>
  );
}

/** Shows the total of one resource's costs, and how it changes the profit. */
export function ResourceVarianceCell({ items, index }: { items: readonly Variance[]; index: number }) {
  const price = sumBy(items, ({ sets }) => priceOf(sets[index] ?? { quantity: 0, pricePerUnit: 0 }));
  const total = sumBy(items, (item) => totalImpactOf(item, index));

  return (
    <span className="flex items-start justify-end gap-1.5 tabular-nums max-sm:flex-wrap">
      <Changed change={Math.round(price - sumBy(items, ({ base }) => priceOf(base)))} impact={total}>
        {formatDollars(price)}
      </Changed>
      <Impact total={total} />
    </span>
  );
}

function Impact({ total }: { total: number }) {
  return (
    <span data-tone={signColor(total)} className="min-w-20 text-left font-medium text-tone-ink">
      {formatDollars(total)}
    </span>
  );
}
