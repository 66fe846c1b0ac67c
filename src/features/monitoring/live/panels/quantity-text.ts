import { formatNumber } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import type { MonitoredPlan } from '../records/monitored-plan';

export const whole = (value: Maybe<number>): string => formatNumber(value, { format: '0,0' });

/** Formats tons in the unit that the plan prefers. */
export function quantityText({ display }: MonitoredPlan, tons: number): string {
  return `${whole(tons * display.perTon)} ${display.unit}`;
}

/** Formats minutes. Without a value, the text is blank. */
export function minutesText(minutes: Maybe<number>): string {
  return minutes == null ? '' : `${whole(minutes)} min`;
}
