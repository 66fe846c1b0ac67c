import { useService } from '@core/services/use-service';
import { dayOf } from '@lib/dates/day';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf, type Placed } from '@records/zones/zone-of';

type PlanDay = Placed & { startOn: Maybe<string> };

/** Returns a function that formats the start of a shift. It adds the day only if that differs from the plan's day. */
export function useFormatShiftStart(plan: PlanDay): (at: Maybe<Date>) => string {
  const formatter = useService(DateTimeFormatter);
  const timeZone = zoneOf(plan);
  const shownZone = formatter.zoneFor(timeZone);

  return (at) => {
    const isOnPlansDay = !plan.startOn || (at && dayOf(at, shownZone) === plan.startOn);
    return formatter.format(at, isOnPlansDay ? 'LT' : 'MMM D, h:mm A', { timeZone });
  };
}
