import { lookUp } from '@lib/values/objects';
import type { Maybe } from '@lib/values/presence';

const ICONS = { hour: 'clock', load: 'exchange', 'travel-minute': 'map-marker' } as const;

export function unitOfMeasureIcon(
  unitName: Maybe<string>,
): (typeof ICONS)[keyof typeof ICONS] | 'balance-scale' {
  return lookUp(ICONS, unitName?.toLowerCase()) ?? 'balance-scale';
}
