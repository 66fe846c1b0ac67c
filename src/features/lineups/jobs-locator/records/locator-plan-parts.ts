import { belongsTo } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import { coerceBalance } from '@records/plans/balances/wire-balances';

export class LocatorPlanMaterial extends lightCopy(
  'jobs-locator',
  'job-production-plan-material-type',
  ['quantity'],
  {
    materialSite: belongsTo('material-site', { sync: true }),
    materialType: belongsTo('material-type', { sync: true }),
    unitOfMeasure: belongsTo('unit-of-measure', { sync: true }),
  },
) {}

export class LocatorPlanMaterialSite extends lightCopy(
  'jobs-locator',
  'job-production-plan-material-site',
  ['calculatedTravelMinutes'],
  { materialSite: belongsTo('material-site', { sync: true }) },
) {}

export class LocatorSegment extends lightCopy(
  'jobs-locator',
  'job-production-plan-segment',
  ['plannedMinutes', 'quantity', 'meta'],
  { materialSite: belongsTo('material-site', { sync: true }) },
) {
  get netProductiveCycleMinutes(): Maybe<number> {
    return this.meta.net_productive_cycle_minutes;
  }
}

export class LocatorPlanTrailerClassification extends lightCopy(
  'jobs-locator',
  'job-production-plan-trailer-classification',
  ['trailerClassificationEquivalentIds'],
  { trailerClassification: belongsTo('trailer-classification', { sync: true }) },
) {}

/** Supply and the surplus are in truck-minutes. */
export class LocatorBalance extends lightCopy('jobs-locator', 'job-production-plan-supply-demand-balance', [
  'sumActualPracticalSurplus',
  'actualTrucks',
  'actualBalances',
]) {
  /** Negative if the plan lacks trucks. */
  get surplusNoOfTrucks(): number | undefined {
    const surplus = this.sumActualPracticalSurplus;
    const supply = sumBy(this.actualBalances.map(coerceBalance), 'supply');
    if (surplus === null || surplus === undefined || !supply || this.actualTrucks.length === 0)
      return undefined;

    return Math.round(surplus / (supply / this.actualTrucks.length)) || 0;
  }
}
