import type { Row } from '@demo/database/row';
import type { Context } from '@demo/engine/context';
import { forbidden } from '@demo/engine/refusal';
import { resource } from '@demo/engine/resource';
import { branchOf, membersOf } from './members';

// The client lets anybody open a branch's settings and business units, so the server has to keep outsiders out.

export const brokerSettingPrivacy = resource('broker-settings', {
  isVisible: (setting, { user }) => isMemberOf(setting.one('broker'), user),
});

/** Everybody who works with the branch can read its business units, because plans show their names. */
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
