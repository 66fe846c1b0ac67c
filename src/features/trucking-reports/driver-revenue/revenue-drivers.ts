import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { fewAtOnce } from '@data/loading/few-at-once';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { type Driver, hasOnlyOwnDrivers, loadOwnDrivers } from '@records/driver-days/own-drivers';
import { DriverOptions } from '@records/option-lists/driver-options';
import { TruckerOptions } from '@records/option-lists/trucker-options';

interface Scope {
  branchId: string;
  truckerId: Maybe<string>;
}

export function* truckerIdsOf(owner: Owner, branchId: string): Flow<string[]> {
  const truckers = yield* owner.app.use(TruckerOptions).forBranch(branchId).load();

  return truckers.map(({ id }) => id);
}

/** Whether the user is a driver, who sees only their own days and those of the drivers whom they manage. */
export function seesOnlyOwnDrivers(owner: Owner, { truckerId }: Scope): boolean {
  return !!truckerId && hasOnlyOwnDrivers(owner);
}

/** Loads the drivers that the user can choose: the trucker's, or those of all the branch's truckers. */
export function* driversOnOffer(owner: Owner, scope: Scope): Flow<readonly Driver[]> {
  const { branchId, truckerId } = scope;
  if (truckerId && seesOnlyOwnDrivers(owner, scope)) return yield* loadOwnDrivers(owner, truckerId);

  const ids = truckerId ? [truckerId] : yield* truckerIdsOf(owner, branchId);
  const options = owner.app.use(DriverOptions);
  const lists = yield* fewAtOnce(ids.map((id) => () => options.forTrucker(id).load()));

  return sortBy(uniqBy(lists.flat(), 'id'), 'name');
}
