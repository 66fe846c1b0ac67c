import type { Maybe } from '@lib/values/presence';

type Resource = Record<'nickname' | 'externalId' | 'classificationName', Maybe<string>>;

/** Returns the text in which a search for people or machines looks. */
export function searchableStringOf({ nickname, externalId, classificationName }: Resource): string {
  return [nickname, externalId, classificationName].join(' ').toLowerCase();
}
