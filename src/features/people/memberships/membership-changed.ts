import { Membership } from '@records/memberships/membership';
import { DriverOptions } from '@records/option-lists/driver-options';
import { SessionUser } from '@session/user/session-user';

/** After adding or deleting one, since the menus and the driver pickers keep lists of their own. */
export function membershipChanged(membership: Membership): void {
  const { userId, membershipOptions } = membership.use(SessionUser);

  if (membership.userId === userId) membershipOptions.retry();
  if (membership.isA('trucker-membership')) {
    membership.use(DriverOptions).forTrucker(membership.organizationId).refresh();
  }
}
