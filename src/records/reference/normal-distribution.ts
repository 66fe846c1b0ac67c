import { tracked } from '@core/reactive/tracked';
import { transformed } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { toNumber } from '@lib/numbers/parse-number';
import { isObject } from '@lib/values/objects';

type Amount = number | string | null;

const wholeNumber = () => [
  validates.presence(),
  validates.number({ allowString: true, integer: true, gte: 0 }),
];

/** A duration that varies. A record holds it as one value, so assign a new one to change it. */
export class NormalDistribution {
  readonly className = 'NormalDistribution';

  @tracked accessor mean: Amount;
  @tracked accessor standardDeviation: Amount;

  readonly validations: Validations = validations(this, () => ({
    mean: wholeNumber(),
    standardDeviation: wholeNumber(),
  }));

  constructor({ mean = 0, standardDeviation = 0 }: { mean?: Amount; standardDeviation?: Amount } = {}) {
    this.mean = mean;
    this.standardDeviation = standardDeviation;
  }
}

/**
 * Declares an attribute that holds one: `loadMinutes: normalDistribution`.
 *
 * @public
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
