import { belongsTo, boolean, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

/** A member in an organization's list of members. */
export class ListedMembership extends lightCopy(
  'organization-memberships',
  'membership',
  [
    'kind',
    'title',
    'createdAt',
    'isAdmin',
    'isDefaultJobProductionPlanSubscriber',
    'isEquipmentRentalTeamMember',
    'colorHex',
    'externalEmployeeId',
    'organization',
    'user',
  ],
  {
    openDoorTeamMemberships: hasMany('open-door-team-membership', { inverse: 'membership' }),
    /** Only members of branches and customers get recaps, so the others' memberships do not ask for this. */
    enableRecapNotifications: boolean({ clientOnly: true }),
  },
) {}

export class ListedBrokerMembership extends lightCopy(
  'organization-memberships',
  'broker-membership',
  ['enableRecapNotifications'],
  {},
  {
    extends: ListedMembership,
    polymorphicTypes: ['organization-memberships.broker'],
  },
) {}

export class ListedCustomerMembership extends lightCopy(
  'organization-memberships',
  'customer-membership',
  ['enableRecapNotifications', 'isUnapprovedTimeCardSubscriber'],
  {},
  {
    extends: ListedMembership,
    polymorphicTypes: ['organization-memberships.customer'],
  },
) {}

export class ListedTruckerMembership extends lightCopy(
  'organization-memberships',
  'trucker-membership',
  ['canSeeRatesAsDriver', 'drivesShiftType', 'explicitSortOrder'],
  {},
  {
    extends: ListedMembership,
    polymorphicTypes: ['organization-memberships.trucker'],
  },
) {}

export class ListedDeveloperMembership extends lightCopy(
  'organization-memberships',
  'developer-membership',
  [],
  {},
  {
    extends: ListedMembership,
    polymorphicTypes: ['organization-memberships.developer'],
  },
) {}

export class ListedMaterialSupplierMembership extends lightCopy(
  'organization-memberships',
  'material-supplier-membership',
  [],
  {},
  {
    extends: ListedMembership,
    polymorphicTypes: ['organization-memberships.material-supplier'],
  },
) {}

export class ListedOpenDoorTeamMembership extends lightCopy(
  'organization-memberships',
  'open-door-team-membership',
  [],
  {
    organization: belongsTo('organization', { polymorphic: true }),
    membership: belongsTo('membership', { polymorphic: true, inverse: 'openDoorTeamMemberships' }),
  },
) {}

export class ListedMember extends lightCopy(
  'organization-memberships',
  'user',
  [
    'name',
    'emailAddress',
    'mobileNumber',
    'mobileNumberFormatted',
    'isAdmin',
    'isSuspendedFromDriving',
    'hasDevice',
  ],
  {},
  { is: ['has-driver-facts'] },
) {}
