import type { Maybe } from '@lib/values/presence';

/** Whose material types are offered: the site's, its supplier's, or all of the branch's. */
export type MaterialTypeScope = 'site' | 'supplier' | 'any';

interface Requirements {
  readonly requiresSiteSpecific: boolean;
  readonly requiresSupplierSpecific: boolean;
}

/** What was chosen, as far as the site's requirements allow. */
export function materialTypeScope(
  required: Requirements,
  choice: Maybe<MaterialTypeScope>,
): MaterialTypeScope {
  if (required.requiresSiteSpecific) return 'site';
  if (required.requiresSupplierSpecific) return choice === 'site' ? 'site' : 'supplier';

  return choice ?? 'site';
}
