import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';

type Names = Record<'fullyQualifiedName' | 'displayName' | 'externalMaterialTypeId', Maybe<string>>;

/** The text that pickers search: in lower case, and with blanks in place of the path's colons. */
export function materialTypeSearchString(type: Names): string {
  return joinPresent([type.fullyQualifiedName, type.displayName, type.externalMaterialTypeId], ' ')
    .replaceAll(':', ' ')
    .toLowerCase();
}
