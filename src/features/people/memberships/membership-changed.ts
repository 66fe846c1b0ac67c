import type { Membership } from '@records/memberships/membership';
import { SessionUser } from '@session/user/session-user';

/** Call this after you add or delete a membership. The menus have a list of their own, which this reloads. */
export function membershipChanged(membership: Membership): void {
  const { userId, membershipOptions } = membership.use(SessionUser);

  if (membership.userId === userId) membershipOptions.retry();
}
