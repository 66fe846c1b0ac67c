import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import type { QueryAll } from '@data/loading/query-all';
import { endOfDay, startOfDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import type { Maybe } from '@lib/values/presence';

export type Absence = RecordOf<'resource-unavailability'>;

export interface Absences {
  laborers: readonly Absence[];
  equipment: readonly Absence[];
}

/** When the customer's people and machines are away on any of these days, also those who left before them. */
export function* loadAbsences(
  queryAll: QueryAll,
  { startOn, endOn }: DayRange,
  customerId: Maybe<string>,
  timeZoneId: Maybe<string>,
): Flow<Absences> {
  if (!customerId || !timeZoneId) return { laborers: [], equipment: [] };

  const load = (resourceType: 'User' | 'Equipment') =>
    queryAll.perform('resource-unavailability', {
      filter: {
        'start-at-max': endOfDay(endOn, timeZoneId).toISOString(),
        'end-at-min': startOfDay(startOn, timeZoneId).toISOString(),
        'resource-type': resourceType,
        organization: `Customer|${customerId}`,
      },
      include: 'resource',
    });

  const laborers = yield* load('User');
  return { laborers, equipment: yield* load('Equipment') };
}
