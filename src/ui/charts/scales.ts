import { scaleLinear, scaleTime } from 'd3-scale';
import type { Plot } from './chart';

/** Returns a scale over the width of the plot, from the earliest to the latest time. */
export function timeScale(plot: Plot, times: readonly Date[]) {
  const instants = times.map(Number);

  return scaleTime([Math.min(...instants), Math.max(...instants)], [0, plot.width]);
}

/** Returns a scale over the height of the plot. It ends at a round number above the largest value. */
export function valueScale(plot: Plot, values: readonly number[], from = 0) {
  return scaleLinear([from, Math.max(from + 1, ...values)], [plot.height, 0]).nice(5);
}

/** Returns the item nearest to a position. If two are equally near, it returns the first. */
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
