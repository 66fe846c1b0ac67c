import type { Day } from '@lib/dates/day';
import { isPresent, type Maybe } from '@lib/values/presence';

/** Returns the status to show: the item's own, or else "overdue" from the day after it was due, or else "open". */
export function computedStatus(
  { status, dueOn }: { status: Maybe<string>; dueOn: Maybe<Day> },
  today: Day,
): string {
  if (isPresent(status)) return status;

  return dueOn && dueOn < today ? 'overdue' : 'open';
}
