import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { addHours } from '@lib/dates/instant';
import { uniq, uniqBy } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { MonitoredPlan } from '../records/monitored-plan';

/** Loads the last known positions of the plan's drivers and laborers. It also writes each driver's position to the driver day. */
export function* loadPeoplePositions(plan: MonitoredPlan): Flow<RecordOf<'user-location-estimate'>[]> {
  const userIds = compact([
    ...plan.brokerShifts.map((shift) => shift.sellerOperationsContactId),
    ...plan.assignedLaborers.map((laborer) => laborer.userId),
  ]);
  if (userIds.length === 0) return [];

  const estimates = yield* plan.use(QueryAll).perform('user-location-estimate', {
    filter: { user: uniq(userIds).join(','), as_of: plan.lastRefreshedAt.toISOString() },
    include: 'user',
  });

  for (const { truckerShiftSet: day, sellerOperationsContactId } of plan.brokerShifts) {
    if (day)
      day.driverLocationEstimate = estimates.find(({ userId }) => userId === sellerOperationsContactId);
  }

  return estimates;
}

/** Loads the latest position of each piece of the crew's equipment. A position may be up to 24 hours old. */
export function* loadEquipmentPositions(
  plan: MonitoredPlan,
  asOf: Date,
): Flow<RecordOf<'equipment-location-estimate'>[]> {
  const queryAll = plan.use(QueryAll);
  const requirements = yield* queryAll.perform('equipment-requirement', {
    filter: { 'job-production-plan': plan.id, 'has-resource': true },
    include: 'resource,inbound-movement-requirement,outbound-movement-requirement,job-production-plan',
  });
  const ids = compact(requirements.map(({ resourceId }) => resourceId));
  if (ids.length === 0) return [];

  const estimates = yield* queryAll.perform('equipment-location-estimate', {
    filter: { equipment: ids.join(','), earliest_event_at: addHours(asOf, -24).toISOString() },
    include: 'equipment,equipment.equipment-classification',
    sort: '-as-of',
  });

  return uniqBy(estimates, 'equipmentId');
}
