import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { DriverOptions } from '@records/option-lists/driver-options';
import { TruckerOptions } from '@records/option-lists/trucker-options';
import { SessionUser } from '@session/user/session-user';

export interface Driver {
  id: string;
  name?: Maybe<string>;
}

interface Scope {
  branchId: string;
  truckerId: Maybe<string>;
}

export function* truckerIdsOf(owner: Owner, branchId: string): Flow<string[]> {
  const truckers = yield* owner.app.use(TruckerOptions).forBranch(branchId).load();

  return truckers.map(({ id }) => id);
}

/** Whether the user is a driver, who sees only their own days and those of the drivers whom they manage. */
export function seesOnlyOwnDrivers({ app }: Owner, { truckerId }: Scope): boolean {
  const { isManagerOfTrucker, isDriver } = app.use(SessionUser);

  return !!truckerId && isDriver && !isManagerOfTrucker;
}

/** Loads the drivers that the user can choose: the trucker's, or those of all the branch's truckers. */
export function* driversOnOffer(owner: Owner, scope: Scope): Flow<readonly Driver[]> {
  const { branchId, truckerId } = scope;
  if (truckerId && seesOnlyOwnDrivers(owner, scope)) return yield* ownDrivers(owner, truckerId);

  const ids = truckerId ? [truckerId] : yield* truckerIdsOf(owner, branchId);
  const lists = ids.map((id) => owner.app.use(DriverOptions).forTrucker(id));

  let drivers: readonly Driver[] = [];
  for (const list of lists) drivers = uniqBy([...drivers, ...(yield* list.load())], 'id');

  return drivers;
}

function* ownDrivers({ app }: Owner, truckerId: string): Flow<Driver[]> {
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
