import { addDays, type Day } from '@lib/dates/day';
import { isSkippedWeekday } from '@lib/dates/weekends';
import { uniq } from '@lib/lists/uniq';

export interface MoveSettings {
  movePlanByDays: number | null;
  isSkippingSaturdays: boolean;
  isSkippingSundays: boolean;
  furtherSkipDays: readonly Day[];
  shouldCompactDays: boolean;
}

export function isSkipDay(day: Day, settings: MoveSettings): boolean {
  return (
    isSkippedWeekday(day, settings.isSkippingSaturdays, settings.isSkippingSundays) ||
    settings.furtherSkipDays.includes(day)
  );
}

/**
 * Returns the new day for the plans of each day. They move by the given number of days, and on past skipped and taken days.
 * With `shouldCompactDays`, a free day ends the move: plans on June 1, 2 and 4 go to June 2, 3 and 4.
 */
export function targetDays(days: readonly Day[], settings: MoveSettings): Map<Day, Day> {
  const distance = Math.trunc(settings.movePlanByDays ?? 0);
  if (distance === 0) return new Map();

  const step = Math.sign(distance);
  const ascending = uniq(days).toSorted();
  const targets = new Map<Day, Day>();
  const taken: Day[] = [];
  let isCompacting = false;

  for (const day of step > 0 ? ascending : ascending.toReversed()) {
    const previous = taken.at(-1);
    if (settings.shouldCompactDays && previous && (step > 0 ? day > previous : day < previous))
      isCompacting = true;

    let target = isCompacting ? day : addDays(day, distance);
    while (isSkipDay(target, settings) || taken.includes(target)) target = addDays(target, step);

    targets.set(day, target);
    taken.push(target);
  }

  return targets;
}
