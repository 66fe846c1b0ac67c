import type { Organization } from './organization';

/** Returns the `name` of a developer or supplier, and the `companyName` of any other organization. */
export function organizationName(organization: Organization): string | undefined {
  const name = organization.companyName ?? organization.getValue('name');

  return typeof name === 'string' ? name : undefined;
}
