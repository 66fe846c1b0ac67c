import type { RouteMember } from '@core/router/route-member';
import type { Run } from '@core/tasks/run';
import type { Organization } from '@records/organizations/organization';
import type { OrganizationType } from '@session/navigation/perspectives';
import { BRANCH, CUSTOMER, DEVELOPER, MATERIAL_SUPPLIER, TRUCKER } from '@session/navigation/perspectives';
import { BranchRoute } from '@session/perspectives/branch-route';
import { CustomerRoute } from '@session/perspectives/customer-route';
import { DeveloperRoute } from '@session/perspectives/developer-route';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { TruckerRoute } from '@session/perspectives/trucker-route';
import { SessionUser } from '@session/user/session-user';
import type { ContactType } from './default-contacts';

/** The differences between the membership screens of branches, customers, truckers and so on. */
export interface MembershipArea {
  type: OrganizationType;
  title: string;
  contacts: readonly ContactType[];
  organizationOf(route: RouteMember): Run<Organization>;
  /** Returns true if the user may add, edit and remove members. */
  canManage(route: RouteMember): boolean;
}

const AREAS: Record<string, MembershipArea> = {
  [BRANCH]: {
    type: 'broker',
    title: 'Users',
    contacts: ['operations', 'financial', 'dispatch'],
    organizationOf: (route) => route.enclosing(BranchRoute).modelTask.wait(),
    canManage: (route) => route.use(SessionUser).isMemberOfBranch,
  },
  [CUSTOMER]: {
    type: 'customer',
    title: 'Users',
    contacts: ['operations', 'financial', 'dispatch'],
    organizationOf: (route) => route.enclosing(CustomerRoute).modelTask.wait(),
    canManage: (route) => route.use(SessionUser).isManagerOfCustomer,
  },
  [TRUCKER]: {
    type: 'trucker',
    title: 'Users',
    contacts: ['operations', 'financial'],
    organizationOf: (route) => route.enclosing(TruckerRoute).modelTask.wait(),
    canManage: (route) => route.use(SessionUser).isManagerOfTrucker,
  },
  [DEVELOPER]: {
    type: 'developer',
    title: 'Memberships',
    contacts: ['operations', 'financial'],
    organizationOf: (route) => route.enclosing(DeveloperRoute).modelTask.wait(),
    canManage: (route) => route.use(SessionUser).isManagerOfDeveloper,
  },
  [MATERIAL_SUPPLIER]: {
    type: 'material-supplier',
    title: 'Memberships',
    contacts: ['operations', 'financial'],
    organizationOf: (route) => route.enclosing(MaterialSupplierRoute).modelTask.wait(),
    canManage: (route) => route.use(SessionUser).isManagerOfMaterialSupplier,
  },
};

export function membershipAreaOf(routeName: string): MembershipArea {
  const area = AREAS[routeName.replace(/\.memberships\b.*/, '')];
  if (!area) throw new Error(`${routeName} lies under no organization`);

  return area;
}
