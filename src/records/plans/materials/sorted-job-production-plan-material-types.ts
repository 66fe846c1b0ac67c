import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';

interface OfMaterialType {
  readonly materialTypeId: Maybe<string>;
}

/** Sorts a plan's materials by the first segment that uses them. Materials without a segment come last. */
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
