import { scaleLinear, scaleTime } from 'd3-scale';
import type { Plot } from './chart';

/** Across the plot, from the earliest of the times to the latest. */
export function timeScale(plot: Plot, times: readonly Date[]) {
  const instants = times.map(Number);

  return scaleTime([Math.min(...instants), Math.max(...instants)], [0, plot.width]);
}

/** Up the plot, to a round figure above the largest value. */
export function valueScale(plot: Plot, values: readonly number[], from = 0) {
  return scaleLinear([from, Math.max(from + 1, ...values)], [plot.height, 0]).nice(5);
}

/** Ties go to the earlier one. */
export function nearest<Item>(
  items: readonly Item[],
  target: number | Date,
  positionOf: (item: Item) => number | Date,
): Item | undefined {
  const distanceOf = (item: Item) => Math.abs(Number(positionOf(item)) - Number(target));

  return items.reduce<Item | undefined>(
    (best, item) => (best === undefined || distanceOf(item) < distanceOf(best) ? item : best),
    undefined,
  );
}
