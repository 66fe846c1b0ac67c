import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';

type Names = Record<'fullyQualifiedName' | 'displayName' | 'externalMaterialTypeId', Maybe<string>>;

/** What pickers match a typed text against: lower case, with the path's colons as blanks. */
export function materialTypeSearchString(type: Names): string {
  return joinPresent([type.fullyQualifiedName, type.displayName, type.externalMaterialTypeId], ' ')
    .replaceAll(':', ' ')
    .toLowerCase();
}
