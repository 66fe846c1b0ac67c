import { formatPrice } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import type { Rate } from '@records/rates/rate';
import { observer } from 'mobx-react-lite';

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
