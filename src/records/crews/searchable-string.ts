import type { Maybe } from '@lib/values/presence';

type Resource = Record<'nickname' | 'externalId' | 'classificationName', Maybe<string>>;

/** Returns the text that a search for people or machines is compared with. */
export function searchableStringOf({ nickname, externalId, classificationName }: Resource): string {
  return [nickname, externalId, classificationName].join(' ').toLowerCase();
}
