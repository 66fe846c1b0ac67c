import type { ColorName } from '@lib/colors/palette';
import type { Numeric } from '@lib/numbers/parse-number';
import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';

const PRIORITY_COLORS = { 1: 'red', 2: 'red-light', 3: 'red-lighter', 4: 'red-lightest', 5: 'blue' } as const;

/** Priority 1 is the most urgent. */
export function priorityColor(priority: Maybe<Numeric>): ColorName {
  return lookUp(PRIORITY_COLORS, priority) ?? 'grey-light';
}
