import { classify } from '@lib/text/casing';
import type { Maybe } from '@lib/values/presence';

/** Writes a record as the server's filters name it: "Customer|1". */
export function referenceTo({ type, id }: { type: Maybe<string>; id: Maybe<string> }): string {
  return `${classify(type ?? '')}|${id ?? ''}`;
}
