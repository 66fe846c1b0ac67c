import type { Maybe } from '@lib/values/presence';

/** Offers the material types of the site, of its supplier, or of the whole branch. */
export type MaterialTypeScope = 'site' | 'supplier' | 'any';

interface Requirements {
  readonly requiresSiteSpecific: boolean;
  readonly requiresSupplierSpecific: boolean;
}

/** Returns the user's choice, or a narrower one if the site requires it. */
export function materialTypeScope(
  required: Requirements,
  choice: Maybe<MaterialTypeScope>,
): MaterialTypeScope {
  if (required.requiresSiteSpecific) return 'site';
  if (required.requiresSupplierSpecific) return choice === 'site' ? 'site' : 'supplier';

  return choice ?? 'site';
}
