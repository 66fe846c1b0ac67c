import { tracked } from '@core/reactive/tracked';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';

type Amount = number | string | null;

const wholeNumber = () => [
  validates.presence(),
  validates.number({ allowString: true, integer: true, gte: 0 }),
];

/** A duration with a mean and a deviation. To change a record's duration, assign a new object. */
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
