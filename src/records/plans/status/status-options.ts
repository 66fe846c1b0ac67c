import { compact, type Maybe } from '@lib/values/presence';
import { newStatusOptionsOf, type NewStatus, type StatusOption } from './plan-transitions';

/** The rights of the signed-in user in the plan's customer and branch. */
export interface StatusRights {
  readonly userId: Maybe<string>;
  readonly isMemberOfBranch: boolean;
  readonly isManagerOfCustomer: boolean;
}

interface OwnedPlan {
  readonly status: Maybe<string>;
  readonly plannerId: Maybe<string>;
  readonly createdById: Maybe<string>;
}

export function currentUserStatusOptions(plan: OwnedPlan, rights: StatusRights): NewStatus[] {
  const manages = rights.isMemberOfBranch || rights.isManagerOfCustomer;
  const owns = !!rights.userId && [plan.plannerId, plan.createdById].includes(rights.userId);

  return compact<NewStatus[]>([
    ['abandoned', 'cancelled', 'scrapped'],
    (manages || owns) && ['submitted', 'uncancel', 'unabandoned'],
    manages && ['approved', 'rejected', 'unapproved', 'complete'],
    rights.isMemberOfBranch && ['uncomplete'],
  ]).flat();
}

/** Returns the statuses that this user can give to the plan now. */
export function statusOptions(plan: Maybe<OwnedPlan>, rights: StatusRights): StatusOption[] {
  if (!plan) return [];

  const allowed = currentUserStatusOptions(plan, rights);
  return newStatusOptionsOf(plan.status).filter(({ label }) => allowed.includes(label));
}
