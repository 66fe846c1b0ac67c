import type { Maybe } from '@lib/values/presence';
import type { Metric } from '@records/summaries/metrics';

/** If one figure is more than this many times the other, the change is large. */
const LARGE_CHANGE = 1.5;

/** Returns the colour of a figure that is compared with an earlier period: better, worse, or much worse. */
export function getColorClass(
  current: Maybe<number>,
  previous: Maybe<number>,
  { multiplier, better }: Pick<Metric, 'multiplier' | 'better'>,
): string {
  if (current == null || previous == null || !better) return '';

  const [now, before] = [Math.trunc(current * multiplier), Math.trunc(previous * multiplier)];
  if (now === before) return '';

  const isHigherBetter = better === 'higherIsBetter';
  if (isHigherBetter ? now * LARGE_CHANGE < before : now > before * LARGE_CHANGE)
    return 'font-bold text-danger-ink';

  return now > before === isHigherBetter ? 'text-success-ink' : 'text-warning-ink';
}
