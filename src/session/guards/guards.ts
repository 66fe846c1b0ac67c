import type { Behaviour } from '@core/router/behaviour';
import type { Right } from '../rights/rights';
import { type PolicyQuestion, RightsResolver } from '../rights/rights-resolver';
import { requireThat, type GuardOptions } from './require-that';

export const defaultAllowedAdminOnly: readonly Right[] = ['isAdmin'];

/** Admits whoever has one of the rights. */
export function requireAnyRight(rights: readonly Right[], options?: GuardOptions): Behaviour {
  return requireThat((user) => user.resolve(rights), options);
}

/** Unlike the tree, it refuses an administrator who is shown as a non-administrator. */
export function requireBranchMember(options?: GuardOptions): Behaviour {
  return requireAnyRight(['isAdmin', 'isBranchMembershipNotEmpty'], options);
}

export function requireCustomerManager(options?: GuardOptions): Behaviour {
  return requireAnyRight(['isManagerOfCustomer'], options);
}

/** For a trucker's sections: insurance, certifications, invoices. */
export function requireTruckerManager(options?: GuardOptions): Behaviour {
  return requireAnyRight(['isManagerOfTrucker'], options);
}

/** Admits by the policy of a record type. */
export function requirePolicy(question: PolicyQuestion, options?: GuardOptions): Behaviour {
  return requireThat(
    (user) => user.isActuallyAdmin || user.resolve(user.use(RightsResolver).rightsFor(question)),
    options,
  );
}
