/**
 * Returns the new place of an item that the user has moved. The user saw the list as `shown`, but the result is a place in the
 * list as it is `now`. Undefined if the item has left the list, or has already passed the others.
 */
export function placeAfterMove<T>(
  item: T,
  steps: number,
  { shown, now }: { shown: readonly T[]; now: readonly T[] },
): number | undefined {
  const passed = shown[shown.indexOf(item) + steps];
  const from = now.indexOf(item);
  const to = passed !== undefined && now.includes(passed) ? now.indexOf(passed) : Math.max(0, from + steps);

  return from >= 0 && Math.sign(to - from) === Math.sign(steps) ? to : undefined;
}
