import { addHours } from '@lib/dates/instant';
import { isPresent, type Maybe } from '@lib/values/presence';

/** The status to show: its own, else "overdue" once the whole due day has passed, else "open". */
export function computedStatus(
  { status, dueOn }: { status: Maybe<string>; dueOn: Maybe<string> },
  now: Date,
): string {
  if (isPresent(status)) return status;

  return dueOn && new Date(dueOn) < addHours(now, -24) ? 'overdue' : 'open';
}
