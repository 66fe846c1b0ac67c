import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { PhaseVariance, VarianceItem } from './phase-variances';

const FEWEST_DRIVERS = 3;
const MOST_PASSES = 3;
const COVERAGE_GROWTH = 1.1;

/** Returns all revenue items, and after them the resources that they need. */
export function allVarianceItems(phases: readonly PhaseVariance[]): VarianceItem[] {
  return [
    ...phases.flatMap((phase) => phase.phaseRevenueItems),
    ...phases.flatMap((phase) => phase.phaseResourceItems),
  ];
}

/**
 * Returns the few items that cause most of a compared set's change. They cover all of it but `share`. If that takes fewer than
 * three items, they cover more.
 */
export function keyDrivers<Item extends Pick<VarianceItem, 'variances'>>(
  items: readonly Item[],
  index: number,
  share = 0.2,
): Item[] {
  const weighed = sortByDescending(
    items.map((item) => ({ item, weight: weightOf(item, index) })),
    'weight',
  );
  const total = sumBy(weighed, 'weight');

  let drivers: Item[] = [];
  let coverage = 1 - share;

  for (let pass = 0; pass < MOST_PASSES && drivers.length < FEWEST_DRIVERS; pass++) {
    let covered = 0;
    drivers = [];

    for (const { item, weight } of weighed) {
      if (covered > total * coverage) break;

      drivers.push(item);
      covered += weight;
    }
    coverage = Math.min(coverage * COVERAGE_GROWTH, 1);
  }

  return drivers;
}

function weightOf({ variances }: Pick<VarianceItem, 'variances'>, index: number): number {
  return sumBy(
    variances,
    ({ pricePerUnitImpacts, quantityImpacts }) =>
      Math.abs(pricePerUnitImpacts[index] ?? 0) + Math.abs(quantityImpacts[index] ?? 0),
  );
}
