import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import type { DistanceCalculator } from '@data/directions/distance-calculator';
import type { Maybe } from '@lib/values/presence';
import type { AddressedSite } from '@platform/maps/geometry';

// With more shifts than this, there would be too many orders to compare. Seven shifts have 5,040.
const MAX_SHIFTS_TO_SORT = 7;

interface HaulingShift {
  startSite: Maybe<AddressedSite & { modelName: string }>;
  jobSite: Maybe<AddressedSite>;
  materialSites: readonly AddressedSite[];
}

/** Returns the place where a truck ends the shift: the far end of its haul. */
function endSiteOf({ startSite, jobSite, materialSites }: HaulingShift): Maybe<AddressedSite> {
  return startSite?.modelName.includes('job-site') ? materialSites[0] : jobSite;
}

/** Returns every order of a list, beginning with abc, acb, bac. There are n! of them. */
export function generateSortingPermutations<Item>(items: readonly Item[]): Item[][] {
  if (items.length === 0) return [[]];

  return items.flatMap((first, index) =>
    generateSortingPermutations(items.toSpliced(index, 1)).map((rest) => [first].concat(rest)),
  );
}

/** Returns the shifts in the order with the least driving between them. Too many shifts keep their order. */
export function minimizeDistanceAndSortShifts<Shift extends HaulingShift>(
  calculator: DistanceCalculator,
  shifts: readonly Shift[],
): Run<Shift[]> {
  return spawn(calculator, function* () {
    if (shifts.length > MAX_SHIFTS_TO_SORT) return [...shifts];

    const waysFrom = (from: Shift) =>
      all(shifts.map((to) => (to === from ? null : calculator.getDirections(endSiteOf(from), to.startSite))));
    const ways = yield* all(shifts.map(waysFrom));

    const gap = (from: Shift, to?: Shift) =>
      to ? (ways[shifts.indexOf(from)]?.[shifts.indexOf(to)]?.distance ?? Infinity) : 0;
    const total = (order: Shift[]) =>
      order.reduce((sum, shift, index) => sum + gap(shift, order[index + 1]), 0);

    return generateSortingPermutations(shifts).reduce((best, order) =>
      total(order) < total(best) ? order : best,
    );
  });
}
