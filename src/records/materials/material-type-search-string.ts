import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';

type Names = Record<'fullyQualifiedName' | 'displayName' | 'externalMaterialTypeId', Maybe<string>>;

/** Returns the text that a search is compared with: "asphalt mixture surface" for "Asphalt Mixture:Surface". */
export function materialTypeSearchString(type: Names): string {
  return joinPresent([type.fullyQualifiedName, type.displayName, type.externalMaterialTypeId], ' ')
    .replaceAll(':', ' ')
    .toLowerCase();
}
