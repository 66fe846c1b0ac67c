import type { Day } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';

interface Dated {
  readonly startOnEffective: Maybe<Day>;
  readonly endOnEffective: Maybe<Day>;
}

/** Returns the crew requirements that include a day. A requirement without an end lasts one day. */
export function crewIsActiveOn<Requirement extends Dated>(
  day: Day,
  requirements: readonly Requirement[],
): Requirement[] {
  return requirements.filter(
    ({ startOnEffective: first, endOnEffective: last }) => !!first && first <= day && day <= (last ?? first),
  );
}
