import { roundTo } from '@lib/numbers/arithmetic';
import { LBS_PER_TON, CUBIC_FEET_PER_CUBIC_YARD } from '@lib/units/quantity';
import type { Maybe } from '@lib/values/presence';

export const INCHES_PER_FOOT = 12;

export interface MeasuredMat {
  readonly widthInches: Maybe<number>;
  readonly depthInches: Maybe<number>;
  /** The length of one pass. */
  readonly lengthFeet: Maybe<number>;
  readonly passCount: Maybe<number>;
  readonly densityLbsPerCubicFoot: Maybe<number>;
  readonly speedFeetPerMinute: Maybe<number>;
  readonly speedFeetPerMinutePossible: Maybe<number>;
}

/** Works out tons, minutes and rate from a mat's measurements. A figure is null while one of its inputs is missing. */
export function measuredProduction(mat: MeasuredMat, resetBetweenPassesMinutes: Maybe<number>) {
  const inFeet = (inches: Maybe<number>) => quotient(inches, INCHES_PER_FOOT);
  const cubicFeet = product(inFeet(mat.widthInches), inFeet(mat.depthInches), mat.lengthFeet, mat.passCount);
  const cubicYards = quotient(cubicFeet, CUBIC_FEET_PER_CUBIC_YARD);
  const tons = quotient(product(cubicFeet, mat.densityLbsPerCubicFoot), LBS_PER_TON);

  const laying = layingMinutes(mat, mat.speedFeetPerMinute);
  const minutes = laying && laying + Math.max(0, resetBetweenPassesMinutes ?? 0) * resetCount(mat);
  const hours = quotient(minutes, 60);

  return {
    volumeCubicYards: rounded(cubicYards),
    massTons: rounded(tons),
    durationMinutes: rounded(minutes),
    rateTonsPerHour: rounded(quotient(tons, hours)),
    rateCubicYardsPerHour: rounded(quotient(cubicYards, hours)),
  };
}

/** Returns how many minutes of each hour are lost, compared with laying at the possible speed without a stop. */
export function unproductiveMinutesPerHour(mat: MeasuredMat, durationMinutes: Maybe<number>): number | null {
  const efficiency = quotient(layingMinutes(mat, mat.speedFeetPerMinutePossible), durationMinutes);

  return efficiency && Math.max(0, Math.round(60 * (1 - efficiency)));
}

/** Returns the minutes between two passes. A measurement does not store them, so this works them out from its duration. */
export function resetMinutesOf(mat: MeasuredMat, durationMinutes: Maybe<number>): number | null {
  const laying = layingMinutes(mat, mat.speedFeetPerMinute);
  const each = laying && durationMinutes ? quotient(durationMinutes - laying, resetCount(mat)) : null;

  return (each && roundTo(each, 1)) || null;
}

function layingMinutes({ lengthFeet, passCount }: MeasuredMat, speed: Maybe<number>): number | null {
  return quotient(product(lengthFeet, passCount), speed);
}

function resetCount({ passCount }: MeasuredMat): number {
  return (passCount ?? 1) - 1;
}

function product(...factors: Maybe<number>[]): number | null {
  return factors.every(isPositive) ? factors.reduce((result, factor) => result * factor) : null;
}

function quotient(dividend: Maybe<number>, divisor: Maybe<number>): number | null {
  return isPositive(dividend) && isPositive(divisor) ? dividend / divisor : null;
}

function isPositive(value: Maybe<number>): value is number {
  return value != null && value > 0;
}

function rounded(value: number | null): number | null {
  return value && roundTo(value, 2);
}
