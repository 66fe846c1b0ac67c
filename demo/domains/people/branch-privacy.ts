import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { forbidden } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { branchOf, membersOf } from './members';

// The client guards neither a branch's settings nor its business units, and leaves outsiders to the server.

export const brokerSettingPrivacy = resource('broker-settings', {
  isVisible: (setting, { user }) => isMemberOf(setting.one('broker'), user),
});

/** Plans name them, so everybody who works with the branch reads them. */
export const businessUnitPrivacy = resource('business-units', {
  isVisible: (unit, { user }) => worksWith(unit.one('broker'), user),
  validate: requireMember,
  onDelete: requireMember,
});

function isMemberOf(branch: Row | undefined, user: Row): boolean {
  return user.flag('is-admin') || (branch !== undefined && membersOf(branch).includes(user));
}

function worksWith(branch: Row | undefined, user: Row): boolean {
  const organizations = user.many('memberships').flatMap((membership) => membership.many('organization'));

  return user.flag('is-admin') || organizations.some((organization) => branchOf(organization) === branch);
}

function requireMember(row: Row, { user }: Context): void {
  if (!isMemberOf(row.one('broker'), user)) throw forbidden();
}
