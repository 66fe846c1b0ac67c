import { addDays, type Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

/** A due date counts from the start of its day, so today is overdue. */
export function dueState(dueOn: Maybe<Day>, today: Day): 'none' | 'overdue' | 'soon' | 'later' {
  if (!dueOn) return 'none';
  if (dueOn <= today) return 'overdue';

  return dueOn <= addDays(today, 7) ? 'soon' : 'later';
}
