import { range } from '@lib/lists/range';
import { uniq } from '@lib/lists/uniq';
import { roundTo } from '@lib/numbers/arithmetic';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import type { Maybe } from '@lib/values/presence';

const STEPS = 10;
const STEPS_BELOW = 3;

/** Returns twelve index values around the base, and those of the real entries, in ascending order. */
export function indexSteps(
  base: Maybe<number>,
  entryValues: readonly Maybe<Numeric>[],
  increment?: Maybe<number>,
): number[] {
  const computed =
    base == null
      ? []
      : range(0, STEPS + 1).map((n) => base + (increment ?? base / STEPS) * (n - STEPS_BELOW));
  const values = [...computed, ...entryValues].flatMap((value) => toNumber(value) ?? []);

  // Unrounded, a step of 2.8000000000000003 would be listed beside an entry of 2.8.
  return uniq(values.map((value) => roundTo(value, 8))).toSorted((a, b) => a - b);
}
