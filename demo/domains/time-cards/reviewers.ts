import type { Row } from '@demo/database/row';

/**
 * Whether the user manages one of these organizations. Administrators and all members of a branch do, and the managers of other
 * organizations.
 */
export function managesAny(user: Row, organizations: readonly Row[]): boolean {
  return (
    user.flag('is-admin') ||
    // Searches the user's memberships, because they are few. A branch may have thousands.
    user
      .many('memberships')
      .some(
        (membership) =>
          (membership.is('broker-memberships') || membership.text('kind') === 'manager') &&
          membership.many('organization').some((organization) => organizations.includes(organization)),
      )
  );
}

/** Whether the user may approve a plan's time cards: the managers of its organizations may, and the approvers that it names. */
export function reviewsCardsOf(plan: Row | undefined, user: Row): boolean {
  return (
    plan !== undefined &&
    (managesAny(user, [...plan.many('broker'), ...plan.many('customer')]) ||
      plan.many('job-production-plan-time-card-approvers.user').includes(user))
  );
}
