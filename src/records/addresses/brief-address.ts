import type { Maybe } from '@lib/values/presence';

/** Returns "Geneva, IL", or the whole address if the city or the state is unknown. */
export function briefAddress(
  address: Maybe<string>,
  city: Maybe<string>,
  stateCode: Maybe<string>,
): Maybe<string> {
  return city && stateCode ? `${city}, ${stateCode}` : address;
}
