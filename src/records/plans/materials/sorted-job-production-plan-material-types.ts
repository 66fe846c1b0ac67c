import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

interface OfMaterialType {
  readonly materialTypeId: Maybe<string>;
}

/** In the order in which the segments first use them; those that no segment uses come last. */
export function sortedJobProductionPlanMaterialTypes<Material extends OfMaterialType>(
  segments: Maybe<readonly (OfMaterialType & { readonly sequenceIndex: Maybe<number> })[]>,
  materials: Maybe<readonly Material[]>,
): Material[] {
  const order = sortBy(segments, 'sequenceIndex').flatMap((segment) => segment.materialTypeId ?? []);

  return sortBy(materials, ({ materialTypeId }) => {
    const position = order.indexOf(materialTypeId ?? '');
    return position < 0 ? order.length : position;
  });
}
