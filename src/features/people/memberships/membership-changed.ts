import type { Membership } from '@records/memberships/membership';
import { SessionUser } from '@session/user/session-user';

/** After adding or deleting one, since the menus keep a list of their own. */
export function membershipChanged(membership: Membership): void {
  const { userId, membershipOptions } = membership.use(SessionUser);

  if (membership.userId === userId) membershipOptions.retry();
}
