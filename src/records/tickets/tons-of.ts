import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

interface Quantity {
  quantity: Maybe<number>;
  unitOfMeasure: Maybe<{ name: Maybe<string> }>;
}

/** The tons among a ticket's quantities. For the record and its light copies alike. */
export function tonsOf(quantities: readonly Quantity[]): number {
  return sumBy(
    quantities.filter(({ unitOfMeasure }) => unitOfMeasure?.name === 'Ton'),
    'quantity',
  );
}
