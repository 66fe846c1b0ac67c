import { tracked } from '@core/reactive/tracked';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { roundTo } from '@lib/numbers/arithmetic';
import type { Maybe } from '@lib/values/presence';

export const WEIGHT_ATTRIBUTES = [
  { field: 'grossWeightQuantity', label: 'Gross', attribute: 'grossWeightLbs' },
  { field: 'tareWeightQuantity', label: 'Tare', attribute: 'tareWeightLbs' },
  { field: 'netWeightQuantity', label: 'Net', attribute: 'netWeightLbs' },
  { field: 'maxGvmWeightQuantity', label: 'Max GVM', attribute: 'maxGvmWeightLbs' },
] as const;

const LBS_PER_UNIT = { lbs: 1, tons: 2000 };

type WeightUnit = keyof typeof LBS_PER_UNIT;
type Pounds = Record<(typeof WEIGHT_ATTRIBUTES)[number]['attribute'], Maybe<number>>;

const scaled = (weight: Maybe<number>, factor: number) =>
  weight == null ? null : roundTo(weight * factor, 6);

/** The weights as the user types them, in pounds or tons. A ticket stores pounds. */
export class TruckWeights {
  @tracked accessor unit: WeightUnit = 'lbs';
  @tracked accessor grossWeightQuantity: number | null = null;
  @tracked accessor tareWeightQuantity: number | null = null;
  /** The net weight that the user typed. Null if it is calculated: see `net`. */
  @tracked accessor netWeightQuantity: number | null = null;
  @tracked accessor maxGvmWeightQuantity: number | null = null;

  readonly validations: Validations = validations(this, () => ({
    grossWeightQuantity: validates.number({ gte: 0, allowBlank: true }),
    tareWeightQuantity: validates.number({
      gte: 0,
      lte: this.grossWeightQuantity ?? undefined,
      allowBlank: true,
    }),
    netWeightQuantity: validates.number({ gte: 0, allowBlank: true }),
    maxGvmWeightQuantity: validates.number({ gte: 0, allowBlank: true }),
  }));

  constructor(ticket?: Pounds) {
    for (const { field, attribute } of WEIGHT_ATTRIBUTES) this[field] = ticket?.[attribute] ?? null;

    // A net weight that equals gross minus tare was probably calculated. So it follows when the user corrects gross or tare.
    const saved = this.netWeightQuantity;
    this.netWeightQuantity = null;
    if (this.net !== saved) this.netWeightQuantity = saved;
  }

  get net(): number | null {
    const { grossWeightQuantity: gross, tareWeightQuantity: tare } = this;
    return this.netWeightQuantity ?? (gross === null || tare === null ? null : roundTo(gross - tare, 6));
  }

  get inPounds(): Pounds {
    const factor = LBS_PER_UNIT[this.unit];

    return {
      grossWeightLbs: scaled(this.grossWeightQuantity, factor),
      tareWeightLbs: scaled(this.tareWeightQuantity, factor),
      netWeightLbs: scaled(this.net, factor),
      maxGvmWeightLbs: scaled(this.maxGvmWeightQuantity, factor),
    };
  }

  /** Changes the unit and converts the weights: 2,000 lbs become 1 ton. */
  readonly setUnit = (unit: WeightUnit): void => {
    const factor = LBS_PER_UNIT[this.unit] / LBS_PER_UNIT[unit];
    for (const { field } of WEIGHT_ATTRIBUTES) this[field] = scaled(this[field], factor);
    this.unit = unit;
  };
}
