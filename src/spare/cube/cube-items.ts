import { range } from '@lib/lists/range';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { Cube } from './cube';

export interface CubeItem {
  id: string;
  label: string;
}

interface ItemOrder {
  /** The attribute to use as labels. By default, the ids. */
  attribute?: string;
  /** The measure to sort by, or "this" to sort by the labels. */
  by: string;
  direction: 'asc' | 'desc';
}

export function cubeSortedItems(
  cube: Cube,
  dimensionId: string,
  { attribute, by, direction }: ItemOrder,
): CubeItem[] {
  const labels = cube.getItems(dimensionId, attribute);
  const items = cube.getItems(dimensionId).map((id, index) => ({ id, label: labels[index] ?? id }));
  const sort = direction === 'asc' ? sortBy : sortByDescending;
  if (by === 'this') return sort(items, 'label');

  const totals = cube.totalsBy(dimensionId, by);
  return sort(items, ({ id }) => totals.get(id));
}

/** Returns every hour from the cube's first to its last. Without a cube, it returns all 24 hours. */
export function hoursOfCube(cube?: Maybe<Cube>): number[] {
  if (!cube) return range(0, 23);

  const hours = cube
    .getItems('hour')
    .map((hour) => Number.parseInt(hour, 10))
    .filter(Number.isInteger);
  return range(Math.min(23, ...hours), Math.max(0, ...hours));
}
