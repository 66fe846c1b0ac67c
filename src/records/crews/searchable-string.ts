import type { Maybe } from '@lib/values/presence';

type Resource = Record<'nickname' | 'externalId' | 'classificationName', Maybe<string>>;

/** What a search among laborers or equipment looks in. */
export function searchableStringOf({ nickname, externalId, classificationName }: Resource): string {
  return [nickname, externalId, classificationName].join(' ').toLowerCase();
}
