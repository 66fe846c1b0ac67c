import type { RouteName } from '@core/router/route-name';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { Maybe } from '@lib/values/presence';
import { BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';

export type ResourceType = 'user' | 'equipment' | 'tractor' | 'trailer';
export type Resource = RecordOf<ResourceType>;
export type Unavailability = RecordOf<'resource-unavailability'>;

export function resourceName(resource: Maybe<Resource>): string {
  if (resource?.isA('equipment')) return resource.nickname ?? '';
  if (resource?.isA('user')) return resource.name ?? '';

  return resource && 'number' in resource ? (resource.number ?? '') : '';
}

/**
 * Returns the word for the time in which a resource cannot be scheduled: "Time Off" for people, "Out of Service" for machines.
 */
export function absenceName(resource: Maybe<Resource>): string {
  return !resource || resource.isA('user') ? 'Time Off' : 'Out of Service';
}

/** Returns the page of a resource. For a machine or a vehicle, that depends on its owner. */
export function* pageOfResource(resource: Resource): Flow<{ to: RouteName; params: Record<string, string> }> {
  if (resource.isA('user')) return { to: 'browse.users.show', params: { user_id: resource.id } };

  if (resource.isA('equipment')) {
    yield* resource.reload({ include: 'organization' });
    const { id: equipment_id, organization: owner } = resource;

    return owner?.isA('customer')
      ? {
          to: `${CUSTOMER}.equipments.show`,
          params: { branch_id: owner.brokerId ?? '', customer_id: owner.id, equipment_id },
        }
      : { to: `${BRANCH}.equipments.show`, params: { branch_id: owner?.id ?? '', equipment_id } };
  }

  yield* resource.reload({ include: 'trucker' });
  const type = resource.isA('trailer') ? 'trailer' : 'tractor';
  const { trucker } = resource;

  return {
    to: `${TRUCKER}.equipment.${type}s.show`,
    params: {
      branch_id: trucker?.brokerId ?? '',
      trucker_id: trucker?.id ?? '',
      [`${type}_id`]: resource.id,
    },
  };
}
