import { sumBy } from '@lib/numbers/statistics';
import { figureIn, type SummaryRow } from '@records/summaries/summary-table';

/** The driver days that cost about the same. `band` is the lowest cost in dollars, and the next band is the upper limit. */
export interface CostBand {
  band: number;
  days: number;
  cost: number;
}

/** Returns the cost bands, lowest first. */
export function costBandsOf(rows: readonly SummaryRow[]): CostBand[] {
  return rows
    .map((row) => ({
      band: figureIn(row, 'time_card_cost_band_50') ?? 0,
      days: figureIn(row, 'driver_day_count') ?? 0,
      cost: figureIn(row, 'time_card_cost_sum') ?? 0,
    }))
    .toSorted((a, b) => a.band - b.band);
}

/** Returns the band with the most driver days. It shows what a full day usually costs. */
export function usualBand(bands: readonly CostBand[]): number | undefined {
  const most = Math.max(...bands.map(({ days }) => days));

  return bands.find(({ days }) => days === most)?.band;
}

/**
 * Estimates how much more work the trucks could have done if each day from the band `start` on had cost as much as `end`. Returns
 * this in dollars, as a part of the total cost, and in driver days.
 */
export function latentCapacity(bands: readonly CostBand[], start: number, end: number) {
  if (bands.length === 0) return null;

  const total = sumBy(bands, ({ band, days }) => (band < start ? 0 : Math.max(0, end - band) * days));
  const cost = sumBy(bands, 'cost');
  const share = cost > 0 ? total / cost : null;

  return { total, share, driverDays: share === null ? null : share * sumBy(bands, 'days') };
}

export interface DistributedBand {
  band: number;
  count: number;
  count_pct: number;
  /** The part of all driver days that fall in this band or a lower one. */
  at_most_pct: number;
  at_least_pct: number;
}

export function distributionOf(bands: readonly CostBand[]): DistributedBand[] {
  const all = sumBy(bands, 'days');
  let below = 0;

  return bands
    .filter(({ days }) => days > 0)
    .map(({ band, days }) => {
      const row = {
        band,
        count: days,
        count_pct: days / all,
        at_most_pct: (below + days) / all,
        at_least_pct: (all - below) / all,
      };
      below += days;
      return row;
    });
}
