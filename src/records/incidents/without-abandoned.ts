import type { Maybe } from '@lib/values/presence';

/** An abandoned incident should never have been raised: no list shows it, and no figure counts it. */
export function withoutAbandoned<Incident extends { readonly status: Maybe<string> }>(
  incidents: Maybe<readonly Incident[]>,
): Incident[] {
  return (incidents ?? []).filter(({ status }) => status !== 'abandoned');
}
