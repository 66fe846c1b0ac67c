import { range } from '../lists/range';
import { sortBy } from '../lists/sort-by';

/** Returns how many characters must be inserted, deleted or replaced to turn one text into the other. */
export function levenshteinDistance(a: string, b: string): number {
  let row = range(0, b.length);

  for (let i = 0; i < a.length; i++) {
    let diagonal = i;
    let left = i + 1;

    row = row.map((above, j) => {
      if (j > 0) left = Math.min(above + 1, left + 1, diagonal + Number(a[i] !== b[j - 1]));
      diagonal = above;
      return left;
    });
  }

  return row[b.length] ?? 0;
}

export function closestName<Name extends string>(text: string, names: readonly Name[]): Name | undefined {
  return sortBy(names, (name) => levenshteinDistance(name, text))[0];
}
