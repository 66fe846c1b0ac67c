/**
 * The new place of an item that the user has moved past others in the list that was `shown`, by the list as it is `now`.
 * Nothing where it has left the list, or stands beyond them already.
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
