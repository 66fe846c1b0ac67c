import type { Maybe } from '@lib/values/presence';

/** Removes the abandoned incidents. They were reported by mistake, so they are neither shown nor counted. */
export function withoutAbandoned<Incident extends { readonly status: Maybe<string> }>(
  incidents: Maybe<readonly Incident[]>,
): Incident[] {
  return (incidents ?? []).filter(({ status }) => status !== 'abandoned');
}
