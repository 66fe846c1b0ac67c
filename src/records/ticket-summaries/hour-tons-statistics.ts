import { safeDivide } from '@lib/numbers/arithmetic';
import { sum } from '@lib/numbers/statistics';

/**
 * How many tons a site sold in one hour of the day, over many days. The "sparse" values leave out days without a sale in that
 * hour.
 */
export interface HourTonsStatistics {
  hour: number;
  tons: readonly number[];
  sparseTons: readonly number[];
  sumOfTons: number;
  totalMean: number;
  sparseMean: number;
  max: number;
  sellingPct: number;
}

export function hourTonsStatistics(hour: number, tons: readonly number[]): HourTonsStatistics {
  const sparseTons = tons.filter((value) => value !== 0);
  const sumOfTons = sum(tons);

  return {
    hour,
    tons,
    sparseTons,
    sumOfTons,
    totalMean: safeDivide(sumOfTons, tons.length),
    sparseMean: safeDivide(sumOfTons, sparseTons.length),
    max: sparseTons.length > 0 ? Math.max(...sparseTons) : 0,
    sellingPct: safeDivide(sparseTons.length, tons.length),
  };
}
