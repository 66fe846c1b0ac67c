import type { RouteMember } from '@core/router/route-member';
import type { RecordOf } from '@core/store/record-types';
import { referenceTo } from '@data/server/reference-to';
import type { Maybe } from '@lib/values/presence';
import { BRANCH, CUSTOMER, MATERIAL_SUPPLIER, organizationAround } from '@session/navigation/perspectives';

/** The kinds of organization that have action items, with the route of their pages. */
export const MANAGEMENT_ROUTES = {
  broker: `${BRANCH}.management`,
  customer: `${CUSTOMER}.management`,
  'material-supplier': `${MATERIAL_SUPPLIER}.management`,
} as const;

export interface ResponsibleOrganization {
  type: keyof typeof MANAGEMENT_ROUTES;
  id: string;
}

export interface NamedOrganization extends ResponsibleOrganization {
  name: string;
}

export function hasActionItems(type: Maybe<string>): type is ResponsibleOrganization['type'] {
  return Object.hasOwn(MANAGEMENT_ROUTES, type ?? '');
}

export function organizationOf(route: RouteMember): ResponsibleOrganization {
  return organizationAround(route, 'customer', 'material-supplier');
}

export function responsibleReferenceOf(item: RecordOf<'action-item'>): string {
  return referenceTo({ type: item.responsibleOrganizationModelName, id: item.responsibleOrganizationId });
}

/** Returns true if the item belongs to the organization. A branch's items include those of its customers and suppliers. */
export function belongsToOrganization(
  item: RecordOf<'action-item'>,
  organization: ResponsibleOrganization,
): boolean {
  return organization.type === 'broker'
    ? item.brokerId === organization.id
    : responsibleReferenceOf(item) === referenceTo(organization);
}

/** Returns the server's filter for the items of an organization, by the same rule as `belongsToOrganization`. */
export function organizationFilter(organization: ResponsibleOrganization): object {
  return organization.type === 'broker'
    ? { broker: organization.id }
    : { 'responsible-organization': referenceTo(organization) };
}

export function organizationName(organization: Maybe<RecordOf<'organization'>>): Maybe<string> {
  return organization?.isA('material-supplier') ? organization.name : organization?.companyName;
}
