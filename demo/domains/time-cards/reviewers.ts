import type { Row } from '@demo/database/row';
import { membershipsOf } from '../people/members';

/** Administrators, every member of a branch among these organizations, and the managers of the others. */
export function managesAny(user: Row, organizations: readonly Row[]): boolean {
  return (
    user.flag('is-admin') ||
    organizations
      .flatMap(membershipsOf)
      .some(
        (membership) =>
          membership.one('user') === user &&
          (membership.is('broker-memberships') || membership.text('kind') === 'manager'),
      )
  );
}

/** Who may approve a plan's time cards, besides those who manage its organizations: the approvers that it names. */
export function reviewsCardsOf(plan: Row | undefined, user: Row): boolean {
  return (
    plan !== undefined &&
    (managesAny(user, [...plan.many('broker'), ...plan.many('customer')]) ||
      plan.many('job-production-plan-time-card-approvers.user').includes(user))
  );
}
