import type { Maybe } from '@lib/values/presence';
import type { AddressedSite } from '@platform/maps/geometry';

export interface HaulingShift {
  startSite: Maybe<AddressedSite & { modelName: string }>;
  jobSite: Maybe<AddressedSite>;
  materialSites: readonly AddressedSite[];
}

/** A truck ends a shift at the far end of its haul from where it started. */
export function endSiteOf({ startSite, jobSite, materialSites }: HaulingShift): Maybe<AddressedSite> {
  return startSite?.modelName.includes('job-site') ? materialSites[0] : jobSite;
}

/** Every ordering of a list, depth first: abc, acb, bac… There are n! of them. */
export function generateSortingPermutations<Item>(items: readonly Item[]): Item[][] {
  if (items.length === 0) return [[]];

  return items.flatMap((first, index) =>
    generateSortingPermutations(items.toSpliced(index, 1)).map((rest) => [first].concat(rest)),
  );
}
