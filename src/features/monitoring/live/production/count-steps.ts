import { sortBy } from '@lib/lists/sort-by';

/** Returns the points of a line that shows how many of the spans overlap at each time. */
export function countSteps(spans: readonly { startAt: Date; endAt: Date }[]): { x: Date; y: number }[] {
  const changes = new Map<number, number>();
  const add = (at: Date, change: number) => changes.set(Number(at), (changes.get(Number(at)) ?? 0) + change);

  for (const { startAt, endAt } of spans) {
    add(startAt, 1);
    add(endAt, -1);
  }

  let count = 0;
  return sortBy([...changes], ([at]) => at).flatMap(([at, change]) => [
    { x: new Date(at), y: count },
    { x: new Date(at), y: (count += change) },
  ]);
}
