import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';

/**
 * Where a blank time of a card starts from; now unless given. A card may be entered days after its work, and a time
 * that is typed without a date is then not today's.
 */
export function blankTimeOf(workStartAt: Maybe<Date>, now: Date): Date | undefined {
  return workStartAt && addHours(workStartAt, 24) < now ? workStartAt : undefined;
}
