import { range } from '@lib/lists/range';
import { sortBy, sortByDescending } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { Cube } from './cube';

export interface CubeItem {
  id: string;
  label: string;
}

interface ItemOrder {
  /** The attribute that holds the labels; by default the ids serve. */
  attribute?: string;
  /** A measure's name, or "this" for the labels themselves. */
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

/** Every hour from the cube's first to its last; the whole day while there is no cube. */
export function hoursOfCube(cube?: Maybe<Cube>): number[] {
  if (!cube) return range(0, 23);

  const hours = cube
    .getItems('hour')
    .map((hour) => Number.parseInt(hour, 10))
    .filter(Number.isInteger);
  return range(Math.min(23, ...hours), Math.max(0, ...hours));
}
