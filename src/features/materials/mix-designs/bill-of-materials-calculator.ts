import { Service } from '@core/services/service';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { type Day, startOfDay } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import type { MaterialType } from '@records/materials/material-type';
import { zoneOf } from '@records/zones/zone-of';
import { bestDesignIdOf, createMatch, loadDesign } from './mix-design-match';

/** The tons of a raw material. They are negative if it leaves the site. */
export interface MaterialRequirement {
  /** Undefined if a mix design names a type that the server does not list. */
  materialType: MaterialType | undefined;
  tons: number;
}

/** Splits tons of a mix into its raw materials, by the design that applies at a site on a day. */
export class BillOfMaterialsCalculator extends Service {
  /**
   * Returns the raw materials, the largest first. A type without a design, or whose lookup is refused, counts as its own raw
   * material.
   */
  readonly calculateTask = task(
    this,
    function* (
      materialType: MaterialType,
      tons: number,
      day: Day,
      materialSiteId: string,
    ): Flow<MaterialRequirement[]> {
      const designId =
        materialType.hasMaterialSupplier && (yield* this.findDesignId(materialType.id, day, materialSiteId));
      if (!designId) return [{ materialType, tons }];

      const { components } = yield* loadDesign(this.use(Store), designId);
      const requirements = components.map((component) => ({
        materialType: component.materialType,
        tons: component.percentage * tons,
      }));

      return sortByDescending(requirements, 'tons');
    },
  );

  private *findDesignId(materialTypeId: string, day: Day, materialSiteId: string): Flow<string | undefined> {
    const asOf = startOfDay(day, zoneOf(this.use(Store).peek('material-site', materialSiteId) ?? this));
    const match = createMatch(this.use(Store), { materialTypeId, asOf, materialSiteIds: [materialSiteId] });

    return (yield* trySave(match)) ? bestDesignIdOf(match) : undefined;
  }
}

/** Adds up the requirements of each material type. The types keep the order in which they first appear. */
export function sumRequirements(requirements: readonly MaterialRequirement[]): MaterialRequirement[] {
  return [...groupToMap(requirements, ({ materialType }) => materialType?.id).values()].map((group) => ({
    materialType: group[0].materialType,
    tons: sumBy(group, 'tons'),
  }));
}
