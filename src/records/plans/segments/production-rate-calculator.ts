import { lazy } from '@core/reactive/lazy';
import { number } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { isPresent } from '@lib/values/presence';

const INCHES_PER_FOOT = 12;
const TONNES_PER_POUND = 0.000_453_592_37;

export class ProductionRateCalculator extends record(
  'production-rate-calculator',
  {
    /** In inches. */
    depth: number,
    /** In feet. */
    width: number,
    /** In feet per minute. */
    speed: number,
    /** In pounds per cubic foot. */
    density: number({ clientOnly: true }),
  },
  { isInquiry: true },
) {
  /** In whole metric tonnes per hour. */
  get productionRate(): number | null {
    const { depth, width, speed, density } = this;
    if (!isPresent(depth) || !isPresent(width) || !isPresent(speed) || !isPresent(density)) return null;

    return Math.round(density * (depth / INCHES_PER_FOOT) * width * speed * 60 * TONNES_PER_POUND);
  }

  @lazy get validations(): Validations {
    const positive = validates.number({ gt: 0, allowString: true });

    return validations(this, () => ({ depth: positive, width: positive, speed: positive }));
  }
}
