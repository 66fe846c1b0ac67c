import { belongsTo, json } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { organizationLink } from './organization-link';

/** The signed-in user's memberships, for the menus and for switching between organizations. */
export class MembershipOption extends lightCopy('membership-options', 'membership', ['kind'], {
  organization: belongsTo('organization', { polymorphic: true, sync: true }),
  broker: belongsTo('broker', { sync: true }),
  user: belongsTo('user', { sync: true }),
  /** Only a trucker's members can have this right, so the others' memberships do not ask for it. */
  canSeeRatesAsManager: json<boolean>({ default: null, clientOnly: true }),
}) {
  /** The name of the organization. */
  get title(): string {
    const name = this.getValue('organization.companyName') ?? this.getValue('organization.name');
    return typeof name === 'string' ? name : '';
  }

  get isManager(): boolean {
    return this.kind === 'manager';
  }
}

export class BrokerMembershipOption extends lightCopy(
  'membership-options',
  'broker-membership',
  ['isRateEditor'],
  {},
  {
    extends: MembershipOption,
    polymorphicTypes: ['membership-options.broker'],
  },
) {
  get organizationLink() {
    return organizationLink('broker', this);
  }
}

export class CustomerMembershipOption extends lightCopy(
  'membership-options',
  'customer-membership',
  [],
  {},
  {
    extends: MembershipOption,
    polymorphicTypes: ['membership-options.customer'],
  },
) {
  get organizationLink() {
    return organizationLink('customer', this);
  }
}

export class TruckerMembershipOption extends lightCopy(
  'membership-options',
  'trucker-membership',
  ['canSeeRatesAsManager', 'canSeeRatesAsDriver'],
  {},
  {
    extends: MembershipOption,
    polymorphicTypes: ['membership-options.trucker'],
  },
) {
  get organizationLink() {
    return organizationLink('trucker', this);
  }
}

export class DeveloperMembershipOption extends lightCopy(
  'membership-options',
  'developer-membership',
  [],
  {},
  {
    extends: MembershipOption,
    polymorphicTypes: ['membership-options.developer'],
  },
) {
  get organizationLink() {
    return organizationLink('developer', this);
  }
}

export class MaterialSupplierMembershipOption extends lightCopy(
  'membership-options',
  'material-supplier-membership',
  [],
  {},
  {
    extends: MembershipOption,
    polymorphicTypes: ['membership-options.material-supplier'],
  },
) {
  get organizationLink() {
    return organizationLink('material-supplier', this);
  }
}

export class MembershipOptionUser extends lightCopy('membership-options', 'user') {}
