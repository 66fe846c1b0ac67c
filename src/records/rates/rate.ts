import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, hasMany, json, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { type Task, task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export const RATE_INCLUDES = [
  'service-type-unit-of-measure.service-type',
  'service-type-unit-of-measure.unit-of-measure',
  'shift-scope',
  'trailer-classifications',
  'material-types',
  'adjustments',
  'adjustments.cost-index',
  'adjustments.cost-index.broker',
  'adjustments.cost-index.entries',
];

export interface PricePart {
  quantity: Maybe<number>;
  description: Maybe<string>;
  external_id: Maybe<string>;
}

type Rated = RecordOf<'rate-agreement' | 'tender'>;

/** The price of one billable unit. It applies to the shifts in its scope. */
export class Rate extends record('rate', {
  name: string,
  status: string({ default: 'active' }),
  importance: string({ default: 'default' }),
  currencyCode: string({ default: 'USD' }),
  /** The price without its adjustments. */
  pricePerUnit: number,
  pricePerUnitBreakdown: json<readonly PricePart[]>(),
  pricePerUnitSynthesized: number,
  isSynthesized: boolean,
  jobCoefficient: number,
  shiftLevelCriteria: json,
  adjustmentDescriptions: json,

  rated: belongsTo(['rate-agreement', 'tender']),
  /** The rate of an agreement from which a tender's rate was made. */
  parentRate: belongsTo('rate'),
  serviceTypeUnitOfMeasure: belongsTo('service-type-unit-of-measure'),
  shiftScope: belongsTo('shift-scope'),
  materialTypes: hasMany('material-type'),
  trailerClassifications: hasMany('trailer-classification'),
  adjustments: hasMany('rate-adjustment', { inverse: 'rate' }),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      serviceTypeUnitOfMeasure: !this.serviceTypeUnitOfMeasureId && validates.presence(),
      pricePerUnit: [validates.presence(), validates.number()],
    }));
  }

  get label(): string {
    return this.name || this.serviceTypeUnitOfMeasure?.label || 'Rate';
  }

  /** The price with its adjustments, by today's values of the cost indexes. */
  get adjustedPricePerUnit(): number {
    return (this.pricePerUnit ?? 0) + sumBy(this.adjustments, ({ currentAmount }) => currentAmount);
  }

  /** Returns the price for work on this day, as its time cards are billed. Load the adjustments with `loadAdjustments`. */
  priceOn(day: Maybe<Day>): number {
    // Fetches nothing. Otherwise, if the user may not read the adjustments, a list would request them again for each rate.
    const adjustments = this.peek('adjustments');

    return (
      (this.pricePerUnit ?? 0) + sumBy(adjustments, (each) => (day ? each.amountOn(day) : each.currentAmount))
    );
  }

  /**
   * Returns an unsaved copy for another agreement or tender, without the shift scope. Save the copy first, and then its
   * `adjustments`.
   */
  @lazy get copyTask(): Task<Rate, [Rated]> {
    return task(this as Rate, function* (rated: Rated): Flow<Rate> {
      const { adjustments, ...narrowing } = yield* all({
        adjustments: this.load('adjustments'),
        materialTypes: this.load('materialTypes'),
        trailerClassifications: this.load('trailerClassifications'),
      });

      const copy = this.use(Store).create('rate', {
        ...narrowing,
        rated,
        name: this.name,
        status: this.status,
        importance: this.importance,
        currencyCode: this.currencyCode,
        pricePerUnit: this.pricePerUnit,
        pricePerUnitSynthesized: this.pricePerUnitSynthesized,
        isSynthesized: this.isSynthesized,
        jobCoefficient: this.jobCoefficient,
        shiftLevelCriteria: this.shiftLevelCriteria,
        adjustmentDescriptions: this.adjustmentDescriptions,
        serviceTypeUnitOfMeasureId: this.serviceTypeUnitOfMeasureId,
      });

      // Each adjustment belongs to one rate. If the copy had the same ones, this rate would lose them.
      for (const adjustment of adjustments) adjustment.copyFor(copy);
      return copy;
    });
  }
}
