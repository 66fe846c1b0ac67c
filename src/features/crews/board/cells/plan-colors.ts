import { HEX_PATTERN } from '@lib/colors/named-colors';
import type { Maybe } from '@lib/values/presence';

const DEFAULT_PLAN_BORDER_COLOR = '#38a89d';

export function planColor(colorHex: Maybe<string>): string {
  return colorHex && HEX_PATTERN.test(colorHex) ? colorHex : DEFAULT_PLAN_BORDER_COLOR;
}
