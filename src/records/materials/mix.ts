import type { Transform } from '@core/store/transforms';
import { safeDivide } from '@lib/numbers/arithmetic';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export interface MixComponent {
  readonly materialTypeId: string;
  readonly quantity: number | null;
}

interface WireComponent {
  material_type_id: Numeric;
  quantity: Maybe<Numeric>;
}

export const asMix: Transform<readonly MixComponent[]> = {
  deserialize: (wire) =>
    ((wire ?? []) as WireComponent[]).map((entry) => ({
      materialTypeId: String(entry.material_type_id),
      quantity: toNumber(entry.quantity),
    })),

  serialize: (mix) =>
    mix.map(({ materialTypeId, quantity }) => ({ material_type_id: materialTypeId, quantity })),
};

/** Adds each component's share of the mix as `percentage`, a fraction of 1. For example, 0.05 means 5 tons in 100. */
export function withPercentages(mix: readonly MixComponent[]): (MixComponent & { percentage: number })[] {
  const total = sumBy(mix, 'quantity');
  return mix.map((component) => ({ ...component, percentage: safeDivide(component.quantity, total) }));
}
