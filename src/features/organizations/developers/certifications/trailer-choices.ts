import type { Maybe } from '@lib/values/presence';

interface Trailer {
  id: string;
  number: Maybe<string>;
  inService: boolean;
}

/** Compares the numbers as text, so "10" comes before "9". A missing number comes first. */
export function compareNumbers(first: Maybe<string>, second: Maybe<string>): number {
  const [a, b] = [first ?? '', second ?? ''];

  return Number(a > b) - Number(a < b);
}

/** Returns the trailers in service that no other multiplier has. */
export function trailerChoices<T extends Trailer>(
  trailers: readonly T[],
  others: readonly { trailerId: Maybe<string> }[],
): T[] {
  return trailers
    .filter(({ id, inService }) => inService && !others.some(({ trailerId }) => trailerId === id))
    .toSorted((a, b) => compareNumbers(a.number, b.number));
}
