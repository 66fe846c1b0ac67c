import { classify } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';

/** A record of any type, as the server's filters name it: "Customer|1". */
export function referenceTo({ type, id }: { type: Maybe<string>; id: Maybe<string> }): string {
  return `${classify(type ?? '')}|${id ?? ''}`;
}
