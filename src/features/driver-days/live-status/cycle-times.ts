import { mean } from '@lib/numbers/statistics';
import { compact, type Maybe } from '@lib/values/presence';

/** For loading and for unloading, where a plan does not say. */
const MINUTES_AT_SITE = 8;

interface PlannedCycle {
  drivingMinutesPerCycle?: Maybe<number>;
  materialSiteMinutesPerCycle?: Maybe<number>;
}

/** The mean of the measured cycles; without any, what the plan reckons with. */
export function averageCycleMinutes(
  tickets: readonly { cycleMinutes?: Maybe<number> }[],
  { drivingMinutesPerCycle: driving, materialSiteMinutesPerCycle: loading }: PlannedCycle = {},
): number | undefined {
  const measured = mean(compact(tickets.map(({ cycleMinutes }) => cycleMinutes)));
  if (measured !== null) return measured;

  return driving ? driving + (loading ?? MINUTES_AT_SITE) + MINUTES_AT_SITE : undefined;
}
