import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';

export function TimeDifference({ hours }: { hours: Maybe<number> }) {
  if (!hours) return null;

  const text = formatNumber(hours, { format: '0,0.00' });
  return <span title={text}>{text} hrs</span>;
}
