import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { addDays, type Day, endOfDay, startOfDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { longestFirst } from '@records/crews/unavailability-days';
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
  const customer = customerId ? yield* owner.use(Store).find('customer', customerId) : undefined;
  const branchId = nav.branchId ?? customer?.brokerId;
  if (!customer || !branchId) return { laborers: [], equipment: [] };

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
    all([load(resourceType, `Customer|${customer.id}`), load(resourceType, `Broker|${branchId}`)]);

  const laborers = yield* loadBoth('User');
  const equipment = yield* loadBoth('Equipment');
  return { laborers: uniq(laborers.flat()), equipment: equipment.flat() };
}

/**
 * Loads the absences of a day and the night after it, for the crews of several customers. The server may refuse a customer's people the
 * absences of the branch, whose machines they use. Then only their own are marked.
 */
export function* loadAbsencesOfDay(
  owner: Pick<Owner, 'use'>,
  day: Maybe<Day>,
  customers: readonly { id: string; brokerId: Maybe<string> }[],
): Flow<Absences> {
  if (!day) return { laborers: [], equipment: [] };

  const { branchId, timeZoneId: zone } = owner.use(NavHierarchy);
  const load = (organizations: readonly string[]) =>
    owner.use(QueryAll).perform('resource-unavailability', {
      filter: {
        'start-at-max': endOfDay(addDays(day, 1), zone).toISOString(),
        'end-at-min': startOfDay(day, zone).toISOString(),
      },
      ids: { organization: uniq(organizations) },
      include: 'resource',
    });

  const own = yield* orIfRefused(load(customers.map(({ id }) => `Customer|${id}`)), []);
  const lenderIds = compact(customers.map(({ brokerId }) => branchId ?? brokerId));
  const lent = yield* orIfRefused(load(lenderIds.map((id) => `Broker|${id}`)), []);
  const found = [...own, ...lent];

  return {
    laborers: found.filter(({ resource }) => resource?.modelName === 'user'),
    equipment: found.filter(({ resource }) => resource?.modelName === 'equipment'),
  };
}

/** Returns the longest absence of a person (by the user's id) or a machine that overlaps with the time from start to end. */
export function absenceDuring(
  absences: readonly Absence[] = [],
  resourceId: Maybe<string>,
  start: Maybe<Date>,
  end: Maybe<Date>,
): Absence | undefined {
  const until = end ?? start;
  if (!resourceId || !start || !until) return undefined;

  const during = absences.filter(
    (absence) =>
      absence.resourceId === resourceId &&
      (!absence.startAt || absence.startAt < until) &&
      (!absence.endAt || absence.endAt > start),
  );

  return longestFirst(during)[0];
}
