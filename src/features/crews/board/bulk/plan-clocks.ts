import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { uniq } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { zoneOf } from '@records/zones/zone-of';

/** Says how a time is read that is typed once for all of the plans: each has it on its own clock. */
export function planClocks(plans: readonly CrewPlan[]): string {
  const names = plans.map((plan) => timeZoneAbbreviation(zoneOf(plan), plan.startAt ?? plan.startOn ?? ''));
  const named = joinPresent(uniq(names), ' or ');

  return named && `In ${named}${named.includes(' or ') ? ', as it is at each plan' : ''}.`;
}
