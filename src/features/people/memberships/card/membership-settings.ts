import type { Membership } from '@records/memberships/membership';
import type { OrganizationType } from '@session/navigation/perspectives';
import type { SessionUser } from '@session/user/session-user';
import { EditColorHex, ShowColorHex } from '@ui/settings/color-hex-setting';
import type { SettingOption } from '@ui/settings/setting-option';
import { ShowPhoneNumber } from '@ui/settings/show-phone-number';
import { truckerDrivenFor } from '../trucker-driven-for';
import { EditDay, ShowDay } from './day-setting';
import { EditShiftType, ShowShiftType } from './shift-type-setting';

interface MembershipSetting extends SettingOption<'membership' | 'user'> {
  /** The kinds of organization that have the setting. If missing, all have it. */
  of?: readonly OrganizationType[];
  /** A right or a duty. Members can see it, but only a manager can change it. */
  isGranted?: boolean;
}

const person = { model: 'user', group: 'Person', attributeType: 'text' } as const;
const detail = { model: 'membership', group: 'Membership' } as const;
const right = { model: 'membership', group: 'Rights', attributeType: 'boolean', isGranted: true } as const;
const notice = { model: 'membership', group: 'Notifications', attributeType: 'boolean' } as const;

const SETTINGS: readonly MembershipSetting[] = [
  { ...person, attribute: 'name' },
  { ...person, attribute: 'emailAddress' },
  { ...person, attribute: 'mobileNumber', customShowComponent: ShowPhoneNumber },
  {
    ...person,
    attribute: 'isSuspendedFromDriving',
    attributeType: 'boolean',
    label: 'Suspended from driving',
    of: ['trucker'],
    isGranted: true,
  },

  { ...detail, attribute: 'title', attributeType: 'text' },
  { ...detail, attribute: 'externalEmployeeId', attributeType: 'text', label: 'External employee ID' },
  {
    ...detail,
    attribute: 'drivesShiftType',
    attributeType: 'custom',
    label: 'Drives shifts',
    of: ['trucker'],
    customShowComponent: ShowShiftType,
    customEditComponent: EditShiftType,
  },
  {
    ...detail,
    attribute: 'explicitSortOrder',
    attributeType: 'integer',
    label: 'Sort order',
    of: ['trucker'],
  },
  {
    ...detail,
    attribute: 'colorHex',
    attributeType: 'custom',
    label: 'Color',
    customShowComponent: ShowColorHex,
    customEditComponent: EditColorHex,
  },
  {
    ...detail,
    attribute: 'trailerCoassignmentsResetOn',
    attributeType: 'custom',
    label: 'Trailer history counts from',
    hint: 'Trailers that the driver pulled before this day are no longer proposed.',
    of: ['trucker'],
    customShowComponent: ShowDay,
    customEditComponent: EditDay,
  },

  { ...right, attribute: 'isAdmin', label: 'Organization administrator' },
  { ...right, attribute: 'isRateEditor', label: 'Edits rates', of: ['broker'] },
  { ...right, attribute: 'isTimeCardAuditor', label: 'Audits time cards', of: ['broker', 'customer'] },
  {
    ...right,
    attribute: 'isEquipmentRentalTeamMember',
    label: 'On the equipment rental team',
    of: ['broker', 'customer'],
  },
  { ...right, attribute: 'canSeeRatesAsDriver', label: 'Sees rates as a driver', of: ['trucker'] },
  { ...right, attribute: 'canSeeRatesAsManager', label: 'Sees rates as a manager', of: ['trucker'] },

  {
    ...notice,
    attribute: 'isDefaultJobProductionPlanSubscriber',
    label: 'Subscribes to new plans',
    of: ['broker', 'customer'],
  },
  {
    ...notice,
    attribute: 'isUnapprovedTimeCardSubscriber',
    label: 'Told of unapproved time cards',
    of: ['customer'],
  },
  { ...notice, attribute: 'enableRecapNotifications', label: 'Receives recaps', of: ['broker', 'customer'] },
];

const CONTACT_DETAILS = new Set(['emailAddress', 'mobileNumber']);

/** Returns the settings on a membership's page, as far as the viewer may see and change them. */
export function membershipSettings(
  type: OrganizationType,
  membership: Membership,
  viewer: SessionUser,
  canManage: boolean,
): SettingOption<'membership' | 'user'>[] {
  const { user, userId } = membership;
  const isOwn = userId === viewer.userId;
  const canEdit = isOwn || viewer.isManagerOfCustomer || viewer.isManagerOfTrucker;
  const hidesContacts = viewer.contactsOf(user, truckerDrivenFor(membership)) !== user;

  return SETTINGS.filter(({ of }) => of?.includes(type) ?? true)
    .filter(({ attribute }) => !(hidesContacts && CONTACT_DETAILS.has(attribute)))
    .map((setting) => ({ ...setting, isEditable: canEdit && (canManage || !setting.isGranted) }));
}
