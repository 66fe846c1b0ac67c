import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { endOfDay, startOfDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

export type Absence = RecordOf<'resource-unavailability'>;

export interface Absences {
  laborers: readonly Absence[];
  equipment: readonly Absence[];
}

/**
 * Loads the absences on these days, also those that began earlier. They include the machines and people that the branch lends
 * to the customer.
 */
export function* loadAbsences(
  owner: Pick<Owner, 'use'>,
  { startOn, endOn }: DayRange,
  customerId: Maybe<string>,
): Flow<Absences> {
  const nav = owner.use(NavHierarchy);
  const { branchId } = nav;
  if (!customerId || !branchId) return { laborers: [], equipment: [] };

  const customer = yield* owner.use(Store).find('customer', customerId);
  const timeZoneId = nav.timeZoneIdFor(customer.defaultTimeZoneId);

  const load = (resourceType: 'User' | 'Equipment', organization: string) =>
    owner.use(QueryAll).perform('resource-unavailability', {
      filter: {
        'start-at-max': endOfDay(endOn, timeZoneId).toISOString(),
        'end-at-min': startOfDay(startOn, timeZoneId).toISOString(),
        'resource-type': resourceType,
        organization,
      },
      include: 'resource',
    });
  const loadBoth = (resourceType: 'User' | 'Equipment') =>
    all([load(resourceType, `Customer|${customerId}`), load(resourceType, `Broker|${branchId}`)]);

  const laborers = yield* loadBoth('User');
  const equipment = yield* loadBoth('Equipment');
  return { laborers: uniq(laborers.flat()), equipment: equipment.flat() };
}
