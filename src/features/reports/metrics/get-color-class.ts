import type { Maybe } from '@lib/values/presence';
import type { Metric } from '@records/summaries/metrics';

/**
 * Returns the colour of a figure that is compared with an earlier period: better, worse, or much worse. `factor` says how much
 * that is.
 */
export function getColorClass(
  current: Maybe<number>,
  previous: Maybe<number>,
  { multiplier, better }: Pick<Metric, 'multiplier' | 'better'>,
  factor = 1.5,
): string {
  if (current == null || previous == null || !better) return '';

  const [now, before] = [Math.trunc(current * multiplier), Math.trunc(previous * multiplier)];
  if (now === before) return '';

  const isHigherBetter = better === 'higherIsBetter';
  if (isHigherBetter ? now * factor < before : now > before * factor) return 'font-bold text-danger-ink';

  return now > before === isHigherBetter ? 'text-success-ink' : 'text-warning-ink';
}
