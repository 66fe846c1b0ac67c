import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';

export interface Driver {
  id: string;
  name?: Maybe<string>;
}

/** Whether the user is a driver, who deals only with their own days and those of the drivers whom they manage. */
export function hasOnlyOwnDrivers({ app }: Owner): boolean {
  const { isManagerOfTrucker, isDriver } = app.use(SessionUser);

  return isDriver && !isManagerOfTrucker;
}

/** Loads the drivers whom the user manages at a trucker. The user is the first of them. */
export function* loadOwnDrivers({ app }: Owner, truckerId: string): Flow<Driver[]> {
  const { user } = app.use(SessionUser);
  if (!user) return [];

  const memberships = yield* app.use(QueryAll).perform('trucker-membership', {
    filter: { organization: truckerId, user: user.id },
  });
  if (memberships.length === 0) return [user];

  const managed = yield* app.use(QueryAll).perform('driver-manager', {
    filter: { trucker: truckerId, 'manager-membership': memberships.map(({ id }) => id).join(',') },
    include: 'managed-membership,managed-membership.user',
  });

  return uniqBy([user, ...compact(managed.map(({ managedMembership }) => managedMembership?.user))], 'id');
}
