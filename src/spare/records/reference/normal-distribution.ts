import { transformed } from '@core/store/fields';
import { toNumber } from '@lib/numbers/parse-number';
import { isObject } from '@lib/values/objects';
import { NormalDistribution } from '@records/reference/normal-distribution';

/**
 * Declares an attribute that holds a normal distribution: `loadMinutes: normalDistribution`.
 *
 */
export const normalDistribution = transformed<NormalDistribution | null>({
  deserialize(wire) {
    if (!isObject(wire)) return null;
    return new NormalDistribution({
      mean: amountOf(wire.mean),
      standardDeviation: amountOf(wire.standard_deviation),
    });
  },
  serialize: ({ className, mean, standardDeviation }) => ({
    class_name: className,
    mean: amountOf(mean),
    standard_deviation: amountOf(standardDeviation),
  }),
});

function amountOf(value: unknown): number | null {
  return typeof value === 'number' || typeof value === 'string' ? toNumber(value) : null;
}
