import type { RouteMember } from '@core/router/route-member';
import { referenceTo } from '@data/server/reference-to';
import { type Company, companyOf } from '@features/management/companies/company';
import type { Newsletter } from '@records/content/newsletter';
import { ADMIN } from '@session/navigation/perspectives';

/** Returns the organization that writes a screen's newsletters. Newsletters of administrators belong to no organization. */
export function authorOf(route: RouteMember): Company | undefined {
  return route.routeName.startsWith(ADMIN) ? undefined : companyOf(route);
}

/** Returns the filter and the values of the newsletters that this screen writes. */
export function authorQuery(route: RouteMember) {
  const author = authorOf(route);
  const organization = author && referenceTo(author);

  return {
    filter: organization ? { organization } : { 'has-organization': false },
    only: (newsletter: Newsletter) => isWrittenBy(newsletter, organization),
  };
}

/** Whether this organization wrote the newsletter. Without a reference, whether administrators wrote it. */
export function isWrittenBy(
  { organizationModelName: type, organizationId: id }: Newsletter,
  reference?: string,
): boolean {
  return (id ? referenceTo({ type, id }) : undefined) === reference;
}
