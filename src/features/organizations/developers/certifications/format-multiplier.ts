import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';

export function formatMultiplier(multiplier: Maybe<number>): string {
  return formatNumber(multiplier, { precision: 2 });
}
