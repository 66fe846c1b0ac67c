import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { zoneOf } from '@records/zones/zone-of';

/** Names the time zones in which a typed time is read. "7 AM" means 7 AM at each plan. */
export function planClocks(plans: readonly CrewPlan[]): string {
  const names = plans.map((plan) => timeZoneAbbreviation(zoneOf(plan), plan.startAt ?? plan.startOn ?? ''));
  const named = joinPresent(uniq(names), ' or ');

  return named && `In ${named}${named.includes(' or ') ? ', as it is at each plan' : ''}.`;
}
