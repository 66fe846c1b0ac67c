import { addDays, type Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

/** Says how urgent a due day is. Today counts as overdue. */
export function dueState(dueOn: Maybe<Day>, today: Day): 'none' | 'overdue' | 'soon' | 'later' {
  if (!dueOn) return 'none';
  if (dueOn <= today) return 'overdue';

  return dueOn <= addDays(today, 7) ? 'soon' : 'later';
}
