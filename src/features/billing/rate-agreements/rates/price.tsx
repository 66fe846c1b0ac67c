import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import type { Rate } from '@records/rates/rate';
import { observer } from 'mobx-react-lite';

/** Two decimals, and up to four when needed. */
export function formatPrice(amount: Maybe<number>): string {
  return formatNumber(amount, { format: '$0.00[00]' });
}

/** "$2.125 / ton" */
export const PricePerUnit = observer(function PricePerUnit({
  amount,
  rate,
}: {
  amount: Maybe<number>;
  rate: Rate;
}) {
  const unit = rate.serviceTypeUnitOfMeasure?.unitOfMeasure;

  return (
    <span className="tabular-nums">
      <span className="font-medium whitespace-nowrap text-ink">{formatPrice(amount)}</span>{' '}
      {unit && <span className="text-xs text-ink-subtle">/ {unit.abbrLabel}</span>}
    </span>
  );
});
