import type { Flow } from '@core/tasks/run';
import type { Store } from '@data/store/store';
import { sortByDescending } from '@lib/lists/sort-by';
import type { MaterialMixDesign } from '@records/materials/material-mix-design';
import type { MaterialMixDesignMatch } from '@records/materials/material-mix-design-match';

/** The criteria of a search for mix designs: a material type at some sites, at one time. */
export interface MixDesignQuestion {
  materialTypeId: string;
  materialSiteIds: readonly string[];
  asOf: Date;
}

export function createMatch(store: Store, question: MixDesignQuestion): MaterialMixDesignMatch {
  return store.create('material-mix-design-match', question);
}

/** Returns the id of the design with the highest precedence. If two are equal, it returns the first. */
export function bestDesignIdOf({
  materialMixDesignsDetails,
}: Pick<MaterialMixDesignMatch, 'materialMixDesignsDetails'>): string | undefined {
  return sortByDescending(materialMixDesignsDetails, 'precedence')[0]?.id.toString();
}

/** Returns a design, and loads the types of its components. It asks the server only if the store lacks the design. */
export function* loadDesign(store: Store, id: string): Flow<MaterialMixDesign> {
  const design = store.peek('material-mix-design', id) ?? (yield* store.find('material-mix-design', id));
  yield* design.waitForMaterialTypeLoadingCompletionTask.perform();

  return design;
}
