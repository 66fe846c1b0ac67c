import { belongsTo, hasMany, meta, string } from '@core/store/fields';
import { view } from '@data/records/record';

export class MembershipOptionOrganization extends view(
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

export class MembershipOptionBroker extends view(
  'membership-options',
  'broker',
  [
    'companyName',
    'primaryColor',
    'setsShiftMaterialTransactionExpectations',
    'isManagingQualityControlRequirements',
  ],
  {
    controlledCustomers: hasMany('customer', { sync: true }),
    controlledTruckers: hasMany('trucker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}

export class MembershipOptionCustomer extends view(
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

export class MembershipOptionTrucker extends view(
  'membership-options',
  'trucker',
  ['companyName', 'primaryColor'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}

export class MembershipOptionDeveloper extends view(
  'membership-options',
  'developer',
  ['name', 'companyName'],
  {
    broker: belongsTo('broker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}

export class MembershipOptionMaterialSupplier extends view(
  'membership-options',
  'material-supplier',
  [],
  {
    name: string,
    broker: belongsTo('broker', { sync: true }),
  },
  { extends: MembershipOptionOrganization },
) {}
