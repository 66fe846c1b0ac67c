import type { Behaviour } from '@core/router/behaviour';
import type { RouteMember } from '@core/router/route-member';
import { referenceTo } from '@features/management/action-items/responsible-organization';
import { type Company, companyGuards, companyOf } from '@features/management/companies/company';
import { ADMIN } from '@session/navigation/perspectives';

/** Whose newsletters a screen writes. The administrators' belong to no organization. */
export function authorOf(route: RouteMember): Company | undefined {
  return route.routeName.startsWith(ADMIN) ? undefined : companyOf(route);
}

export function authorFilter(route: RouteMember): object {
  const author = authorOf(route);

  return author ? { organization: referenceTo(author) } : { 'has-organization': false };
}

/** The administrators' area has its own guard. */
export function writerGuards(routeName: string): Behaviour[] {
  return routeName.startsWith(ADMIN) ? [] : companyGuards(routeName);
}
