import { range } from './range';

/** Cuts a list into parts of `size` items. The last part can be shorter. */
export function chunk<T>(list: readonly T[], size: number): T[][] {
  return range(1, Math.ceil(list.length / size)).map((run) => list.slice((run - 1) * size, run * size));
}
