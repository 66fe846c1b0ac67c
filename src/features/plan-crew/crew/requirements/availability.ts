import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Plan } from '@features/plans/editor/plan-editor';
import { endOfDay, startOfDay } from '@lib/dates/day';
import { uniq } from '@lib/lists/uniq';
import { zoneOf } from '@records/zones/zone-of';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import type { PlanTimes } from '../get-overlapping-requirements';
import type { ResourceType } from '../plan-crew';

export type OverlappingRequirement = RecordOf<`crew-requirement.overlapping.${ResourceType}-requirement`>;

/** The server stores a laborer's absences under the user. */
const UNAVAILABILITY_RESOURCE_TYPES = { labor: 'User', equipment: 'Equipment' };

export function timesOf(plan: Plan): PlanTimes {
  return {
    startOn: plan.startOn,
    startAt: plan.jobSiteStartAt ?? plan.startAt,
    endAt: plan.endAt,
    timeZoneId: zoneOf(plan),
    customerId: plan.customerId,
  };
}

export function* loadOverlappingRequirements(
  plan: Plan,
  resourceType: ResourceType,
): Flow<OverlappingRequirement[]> {
  const { startOn, startAt, endAt, customerId } = timesOf(plan);
  if (!startOn) return [];

  const [start, end] = [startAt?.toISOString(), endAt?.toISOString()];
  const filters =
    start && end
      ? [
          { start_at_effective_min: start, start_at_effective_max: end },
          { end_at_effective_min: start, end_at_effective_max: end },
          // Finds bookings that begin before the plan and end after it.
          { start_at_effective_max: start, end_at_effective_min: end },
        ]
      : [{ start_on_effective_min: startOn, start_on_effective_max: startOn }];

  const include = ['job-production-plan', 'resource', 'job-production-plan.customer'];
  if (resourceType === 'labor') include.push('laborer.user');

  const found: OverlappingRequirement[] = [];

  for (const filter of filters) {
    found.push(
      ...(yield* plan.use(QueryAll).perform(`crew-requirement.overlapping.${resourceType}-requirement`, {
        filter: { customer: customerId, ...filter },
        include,
        sort: 'id',
      })),
    );
  }

  return uniq(found);
}

/** Loads the absences on the plan's day. They include those of the machines that the branch lends to the customer. */
export function* loadUnavailabilities(
  plan: Plan,
  resourceType: ResourceType,
): Flow<RecordOf<'resource-unavailability'>[]> {
  const { startOn, customerId } = plan;
  if (!startOn || !customerId) return [];

  const nav = plan.use(NavHierarchy);
  const zone = nav.timeZoneIdFor(plan.customer?.defaultTimeZoneId);
  const load = (organization: string) =>
    plan.use(QueryAll).perform('resource-unavailability', {
      filter: {
        'start-at-max': endOfDay(startOn, zone).toISOString(),
        'end-at-min': startOfDay(startOn, zone).toISOString(),
        'resource-type': UNAVAILABILITY_RESOURCE_TYPES[resourceType],
        organization,
      },
      include: 'resource',
    });

  const own = yield* load(`Customer|${customerId}`);
  const lenderId = resourceType === 'equipment' && (plan.customer?.brokerId ?? nav.branchId);
  if (!lenderId) return own;

  // The customer's people may not be allowed to read the branch's absences.
  return [...own, ...(yield* orIfRefused(load(`Broker|${lenderId}`), []))];
}
