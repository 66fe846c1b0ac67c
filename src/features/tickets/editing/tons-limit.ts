import type { Maybe } from '@lib/values/presence';

const DEFAULT_LIMIT = 80;
const HEADROOM = 1.5;

interface UsualTons {
  shiftMax: Maybe<number>;
  planPerCycle: Maybe<number>;
  planMax: Maybe<number>;
}

/** Returns the most tons that one ticket may carry, and a sentence that says where this limit comes from. */
export function tonsLimit({ shiftMax, planPerCycle, planMax }: UsualTons): {
  limit: number;
  message: string;
} {
  const candidates = [
    { tons: shiftMax ?? 0, source: 'shift maximum tons' },
    { tons: planPerCycle ?? 0, source: 'job production plan average tons per cycle' },
    { tons: planMax ?? 0, source: 'job production plan default maximum tons' },
  ];
  const { tons, source } = candidates.reduce((largest, next) => (next.tons > largest.tons ? next : largest));
  if (tons <= 0)
    return { limit: DEFAULT_LIMIT, message: `Using a default upper limit of ${DEFAULT_LIMIT} tons` };

  const limit = Math.ceil(tons * HEADROOM);
  return { limit, message: `Upper limit set at ${limit} tons, based on ${tons} tons from ${source}.` };
}
