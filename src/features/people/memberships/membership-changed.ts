import { Membership } from '@records/memberships/membership';
import { DriverOptions } from '@records/option-lists/driver-options';
import { SessionUser } from '@session/user/session-user';

/** The menus and the driver pickers hold copies, which do not follow a save or a delete by themselves. */
export function membershipChanged(membership: Membership): void {
  const { userId, membershipOptions } = membership.use(SessionUser);

  if (membership.userId === userId) membershipOptions.retry();
  if (membership.isA('trucker-membership')) {
    membership.use(DriverOptions).forTrucker(membership.organizationId).refresh();
  }
}
