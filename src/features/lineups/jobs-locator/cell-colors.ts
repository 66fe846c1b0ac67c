import { isPresent, type Maybe } from '@lib/values/presence';

const WORKDAY_HOURS = 8;

/** The values at the top of the scales. Times are in hours. */
export interface ScaleTops {
  maxTravelTimeBetweenSites: number | undefined;
  maxMovementCost: number | undefined;
}

export type CellKind = 'minutesWorked' | 'travelMinutesToReceivingPlan' | 'movementCost';

export interface CellColors {
  bgColor: string;
  textColor: 'inherit' | 'white';
  pct: number | undefined;
}

/**
 * Returns a cell's colours, from green for a low value to red at the top of the scale. Values in the middle only tint the cell.
 */
export function cellColors(value: Maybe<number>, kind: CellKind, tops: ScaleTops): CellColors {
  const top = {
    minutesWorked: WORKDAY_HOURS,
    travelMinutesToReceivingPlan: tops.maxTravelTimeBetweenSites,
    movementCost: tops.maxMovementCost,
  }[kind];
  if (!isPresent(value) || !top) return { bgColor: 'inherit', textColor: 'inherit', pct: undefined };

  const pct = (top - value) / top;
  const isMild = pct > 0.25 && pct < 0.75;
  const hue = Math.round(Math.min(1, Math.max(0, pct)) * 130);

  return {
    bgColor: isMild ? `hsl(${hue} 70% 45% / 0.22)` : `hsl(${hue} 60% 30%)`,
    textColor: isMild ? 'inherit' : 'white',
    pct,
  };
}
