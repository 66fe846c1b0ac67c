import { mean } from '@lib/numbers/statistics';
import { compact, type Maybe } from '@lib/values/presence';

/** The time at each site, if the plan does not say it. */
const MINUTES_AT_SITE = 8;

interface PlannedCycle {
  drivingMinutesPerCycle?: Maybe<number>;
  materialSiteMinutesPerCycle?: Maybe<number>;
}

/** Returns the mean of the measured cycles. If there are none, returns the planned one. */
export function averageCycleMinutes(
  tickets: readonly { cycleMinutes?: Maybe<number> }[],
  { drivingMinutesPerCycle: driving, materialSiteMinutesPerCycle: loading }: PlannedCycle = {},
): number | undefined {
  const measured = mean(compact(tickets.map(({ cycleMinutes }) => cycleMinutes)));
  if (measured !== null) return measured;

  return driving ? driving + (loading ?? MINUTES_AT_SITE) + MINUTES_AT_SITE : undefined;
}
