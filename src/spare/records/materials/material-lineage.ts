import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';

type MaterialType = RecordOf<'material-type'>;

/** Returns a material type after all types above it, the topmost first: "Asphalt Mixture", "Surface", "Surface N50". */
export function* materialLineage(type: MaterialType): Flow<MaterialType[]> {
  const lineage = [type];
  let parent = yield* type.load('parentMaterialType');

  while (parent && !lineage.includes(parent)) {
    lineage.unshift(parent);
    parent = yield* parent.load('parentMaterialType');
  }

  return lineage;
}
