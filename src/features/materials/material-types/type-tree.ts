import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import type { MaterialType } from '@records/materials/material-type';

interface TreeNode {
  readonly parentMaterialTypeId: Maybe<string>;
  readonly parentMaterialType: Maybe<{
    readonly materialSupplierId: Maybe<string>;
    readonly displayName: Maybe<string>;
  }>;
}

/** Returns the types at the top of the tree. In a supplier's tree, their parent is a generic type, or they have none. */
export function topLevelTypes<Type extends TreeNode>(types: readonly Type[], isOfSupplier: boolean): Type[] {
  return types.filter((type) =>
    isOfSupplier ? !type.parentMaterialType?.materialSupplierId : !type.parentMaterialTypeId,
  );
}

/** Groups a supplier's top-level types by their generic parents. The groups are in the order of the parents' names. */
export function groupsByParent<Type extends TreeNode>(types: readonly Type[]): [string, Type[]][] {
  const groups = groupToMap(
    types.filter((type) => type.parentMaterialTypeId),
    (type) => type.parentMaterialTypeId ?? '',
  );

  return sortBy([...groups], ([, [first]]) => first?.parentMaterialType?.displayName);
}

export interface SubTypeFilter {
  supplierId?: string;
  includesArchived: boolean;
}

export function subTypesOf(type: MaterialType, { supplierId, includesArchived }: SubTypeFilter) {
  return sortBy(
    type.adminMaterialSubTypes.filter(
      (each) =>
        (!supplierId || each.materialSupplierId === supplierId) && (includesArchived || !each.isSoftDeleted),
    ),
    'displayName',
  );
}

/** Whether a type is the type `typeId`, or lies beneath it. Then it cannot become that type's parent. */
export function descendsFrom(
  type: { readonly id: string },
  typeId: string,
  parentIdOf: (id: string) => Maybe<string>,
): boolean {
  const seen = new Set<string>();

  for (let id: Maybe<string> = type.id; id && !seen.has(id); id = parentIdOf(id)) {
    if (id === typeId) return true;
    seen.add(id);
  }
  return false;
}
