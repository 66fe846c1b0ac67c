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

/** `percentage` is a fraction of 1: tons of the mix times it are tons of the component. */
export function withPercentages(mix: readonly MixComponent[]): (MixComponent & { percentage: number })[] {
  const total = sumBy(mix, 'quantity');
  return mix.map((component) => ({ ...component, percentage: safeDivide(component.quantity, total) }));
}
