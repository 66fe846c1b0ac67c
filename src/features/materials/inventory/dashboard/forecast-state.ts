import type { Maybe } from '@lib/values/presence';

interface Estimate {
  readonly estimatedAt: Maybe<Date>;
}

interface Forecast {
  readonly estimateAt: Maybe<Date>;
  readonly calculatedAt: Maybe<Date>;
  readonly mostRecentInventoryEstimate: Maybe<Estimate>;
}

/**
 * Returns whether a site has a forecast that starts from its newest estimate and reaches `until`: it is there, awaited or
 * missing.
 */
export function forecastState(
  forecasts: readonly Forecast[],
  estimates: readonly Estimate[],
  { now, until }: { now: Date; until: Date },
): 'there' | 'awaited' | 'missing' {
  const estimatedAt = Math.max(
    ...estimates.flatMap((estimate) =>
      estimate.estimatedAt && estimate.estimatedAt <= now ? Number(estimate.estimatedAt) : [],
    ),
  );
  const reaching = forecasts.filter(({ estimateAt }) => estimateAt && estimateAt >= until);
  const isCurrent = ({ calculatedAt, mostRecentInventoryEstimate: start }: Forecast) =>
    !!calculatedAt && Number(start?.estimatedAt ?? -Infinity) >= estimatedAt;

  if (reaching.some(isCurrent)) return 'there';

  return reaching.some(({ calculatedAt }) => !calculatedAt) ? 'awaited' : 'missing';
}
