import type { Organization } from './organization';

/** Developers and suppliers have a plain name. */
export function organizationName(organization: Organization): string | undefined {
  const name = organization.companyName ?? organization.getValue('name');

  return typeof name === 'string' ? name : undefined;
}
