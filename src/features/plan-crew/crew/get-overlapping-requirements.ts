import { dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';

interface Booking {
  startAtEffective: Maybe<Date>;
  endAtEffective: Maybe<Date>;
  resourceClassificationId: Maybe<string>;
  jobProductionPlan: { customerId: Maybe<string> } | null;
}

export interface PlanTimes {
  startOn: Maybe<string>;
  startAt?: Maybe<Date>;
  endAt?: Maybe<Date>;
  timeZoneId: Zone;
  customerId: Maybe<string>;
}

/**
 * Returns the customer's requirements whose times overlap with these. If the start or the end is missing, it returns those that
 * start on the same day.
 */
export function getOverlappingRequirements<T extends Booking>({
  requirements,
  classificationId,
  startOn,
  startAt,
  endAt,
  timeZoneId,
  customerId,
}: PlanTimes & { requirements: readonly T[]; classificationId?: Maybe<string> }): T[] {
  const isInTime = ({ startAtEffective: start, endAtEffective: end }: T) => {
    if (!startAt || !endAt) return !!start && dayOf(start, timeZoneId) === startOn;

    const [from, until] = [start ?? end, end ?? start];
    return !!from && !!until && from <= endAt && until >= startAt;
  };

  return requirements.filter(
    (requirement) =>
      requirement.jobProductionPlan?.customerId === customerId &&
      (!classificationId || requirement.resourceClassificationId === classificationId) &&
      isInTime(requirement),
  );
}
