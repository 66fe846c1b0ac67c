import { belongsTo, hasMany, meta, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class MembershipOptionOrganization extends lightCopy(
  'membership-options',
  'organization',
  [],
  {
    meta: meta<{ logo_svg: string | null }>(),
  },
  { abstract: true },
) {
  get logoSvg() {
    return this.meta.logo_svg;
  }
}

export class MembershipOptionBroker extends lightCopy(
  'membership-options',
  'broker',
  [
    'companyName',
    'primaryColor',
    'defaultTimeZoneId',
    'setsShiftMaterialTransactionExpectations',
    'isManagingQualityControlRequirements',
    'restrictContactInfoVisibility',
  ],
  {
    controlledCustomers: hasMany('customer', { sync: true }),
    controlledTruckers: hasMany('trucker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}

export class MembershipOptionCustomer extends lightCopy(
  'membership-options',
  'customer',
  ['companyName', 'primaryColor', 'isOnlyForEquipmentMovement'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {
  get title() {
    return this.companyName;
  }
}

export class MembershipOptionTrucker extends lightCopy(
  'membership-options',
  'trucker',
  ['companyName', 'primaryColor'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}

export class MembershipOptionDeveloper extends lightCopy(
  'membership-options',
  'developer',
  ['name', 'companyName'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}

export class MembershipOptionMaterialSupplier extends lightCopy(
  'membership-options',
  'material-supplier',
  [],
  {
    name: string,
    broker: belongsTo('broker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}
