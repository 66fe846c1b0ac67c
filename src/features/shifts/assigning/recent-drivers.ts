import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { Fetch } from '@data/persistence/fetch';
import { isObject } from '@lib/values/objects';

function driverIdsOf(entries: unknown): string[] {
  return Array.isArray(entries) ? entries.map((entry) => String(isObject(entry) ? entry['id'] : entry)) : [];
}

/** Returns the drivers who have lately hauled for each plan's job, by plan id. */
export function* loadRecentDrivers(
  owner: Pick<Owner, 'use'>,
  planIds: readonly string[],
): Flow<Map<string, string[]>> {
  if (planIds.length === 0) return new Map();

  const found = yield* owner
    .use(Fetch)
    .metaForCollection('job-production-plan', planIds, 'recent_drivers_on_job,-default');
  return new Map(found.map(({ id, meta }) => [id, driverIdsOf(meta['recent_drivers_on_job'])]));
}
