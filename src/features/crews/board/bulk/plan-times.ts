import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { type Day, dayOf, daysApart } from '@lib/dates/day';
import { instantAt, type TimeOfDay } from '@lib/dates/time-of-day';
import { onItsDay, ORDINARY_DAY } from '@lib/dates/time-ranges';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import { zoneOf } from '@records/zones/zone-of';

/** Returns the time on the day that the user means. For a plan that starts at 8 PM, 12:30 AM is on the next day. */
export function timeOn(plan: CrewPlan, time: TimeOfDay | null): Date | null {
  const { startOn } = plan;
  const near = plan.jobSiteStartAt ?? plan.startAt;
  const zone = zoneOf(plan);

  return time && startOn
    ? onItsDay(instantAt(near ? ORDINARY_DAY : startOn, time, zone), { near }, zone)
    : null;
}

/** Returns the earliest start on the clock. It tells whether a time that is typed for these plans is in the AM or PM. */
export function firstStartOf(plans: readonly CrewPlan[]): TimeOfDay | undefined {
  return compact(plans.map(({ startTime }) => startTime)).toSorted()[0];
}

/** Says for how many plans a time is not on the plan's own day, because the user has typed only a time. */
export function describeOtherDays(plans: readonly CrewPlan[], dayOn: (plan: CrewPlan) => Maybe<Day>): string {
  const offsets = plans.map((plan) => {
    const day = dayOn(plan);
    return day && plan.startOn ? daysApart(plan.startOn, day) : 0;
  });
  const say = (text: string, offset: number) => {
    const count = offsets.filter((each) => each === offset).length;
    return count > 0 && `For ${countOf(count, 'plan')}, that is the day ${text}.`;
  };

  return joinPresent([say('before', -1), say('after', 1)], ' ');
}

/**
 * Returns the day on which the crew starts at this time. The crew of a night job may start on the day after the plan. If a day
 * job becomes a night job, it does not move to the evening before.
 */
export function jobSiteDayOn(plan: CrewPlan, time: TimeOfDay | null): Maybe<Day> {
  const at = timeOn(plan, time);
  const day = at && dayOf(at, zoneOf(plan));

  return day && plan.startOn && day < plan.startOn ? plan.startOn : day;
}

/** Returns the values that let the crew start at this time. Without a day, the server takes that of the plan. */
export function jobSiteStart(plan: CrewPlan, explicitJobSiteStartTime: TimeOfDay | null) {
  const explicitJobSiteStartOn = jobSiteDayOn(plan, explicitJobSiteStartTime);

  return explicitJobSiteStartOn && explicitJobSiteStartOn !== (plan.explicitJobSiteStartOn || plan.startOn)
    ? { explicitJobSiteStartTime, explicitJobSiteStartOn }
    : { explicitJobSiteStartTime };
}
