import type { Flow } from '@core/tasks/run';
import type { BaseModel } from '@data/records/base-model';

/** Loads the types above a material type. Returns them from the base type down, with the given type last. */
export function* materialTypeTree<Type extends BaseModel & { readonly parentMaterialType: Type | null }>(
  type: Type,
): Flow<Type[]> {
  const parent: Type | null = yield* type.load('parentMaterialType');

  return parent ? [...(yield* materialTypeTree(parent)), type] : [type];
}
