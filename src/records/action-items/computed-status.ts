import type { Day } from '@lib/dates/day';
import { isPresent, type Maybe } from '@lib/values/presence';

/** The status to show: its own, else "overdue" once the whole due day has passed, else "open". */
export function computedStatus(
  { status, dueOn }: { status: Maybe<string>; dueOn: Maybe<Day> },
  today: Day,
): string {
  if (isPresent(status)) return status;

  return dueOn && dueOn < today ? 'overdue' : 'open';
}
