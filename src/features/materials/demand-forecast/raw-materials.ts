import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { allSettled } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { bestDesignIdOf, createMatch } from '@features/materials/mix-designs/mix-design-match';
import { type Day, startOfDay } from '@lib/dates/day';
import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';
import { zoneOf } from '@records/zones/zone-of';
import type { MaterialQuantity } from './material-quantities';
import type { DemandMaterialType, DemandSite } from './records/material-demand-forecast';

/** A material whose raw materials are looked up, with its planned tons at one site on one day. */
export interface MixLookup {
  materialType: DemandMaterialType;
  site: DemandSite;
  asOf: Day;
  tons: number;
}

interface MixDesignComponent {
  lookup: MixLookup;
  materialTypeId: string;
  displayName: string;
  /** The part of the mix: 0.25 is 25%. */
  percentage: number;
}

export interface RawMaterials {
  components: MixDesignComponent[];
  withoutMixDesigns: MixLookup[];
  /** The materials whose lookup failed. They may have a mix design or not. */
  failed: MixLookup[];
}

/** Returns a lookup for each material, site and day. */
export function lookupsOf(quantities: readonly MaterialQuantity[], days: readonly Day[]): MixLookup[] {
  const groups = groupToMap(quantities, ({ materialType, site }) => `${materialType.id} ${site?.id ?? ''}`);

  return [...groups.values()].flatMap((group) => {
    const [{ materialType, site }] = group;
    const tonsOn = (day: Day) =>
      sumBy(
        group.filter(({ plan }) => plan.startOn === day),
        'tons',
      );

    return site ? days.map((asOf) => ({ materialType, site, asOf, tons: tonsOn(asOf) })) : [];
  });
}

/** Splits materials into their raw materials, by the mix design that applies to each. A type without designs needs no request. */
export function* fetchRawMaterials(app: App, lookups: readonly MixLookup[]): Flow<RawMaterials> {
  const store = app.use(Store);
  const lookupsWithDesigns = lookups.filter(({ materialType }) => materialType.hasMixDesigns);
  const found: RawMaterials = {
    components: [],
    withoutMixDesigns: lookups.filter(({ materialType }) => !materialType.hasMixDesigns),
    failed: [],
  };

  const outcomes = yield* allSettled(
    lookupsWithDesigns.map(({ materialType, site, asOf }) => {
      const question = {
        materialTypeId: materialType.id,
        materialSiteIds: [site.id],
        asOf: startOfDay(asOf, zoneOf(site)),
      };

      return saveValues(createMatch(store, question), undefined, {
        include: 'material-mix-designs,material-mix-designs.material-type',
      });
    }),
  );

  for (const [index, lookup] of lookupsWithDesigns.entries()) {
    const outcome = outcomes[index];
    if (outcome?.state !== 'succeeded') {
      found.failed.push(lookup);
      continue;
    }

    const designId = bestDesignIdOf(outcome.value);
    if (!designId) found.withoutMixDesigns.push(lookup);

    const design = outcome.value.materialMixDesigns.find(({ id }) => id === designId);
    if (!design) continue;

    if (design.components.some(({ materialType }) => !materialType))
      yield* design.waitForMaterialTypeLoadingCompletionTask.perform();

    for (const { materialTypeId, materialType, percentage } of design.components) {
      found.components.push({
        lookup,
        materialTypeId,
        displayName: materialType?.displayName ?? 'Unknown material',
        percentage,
      });
    }
  }

  return found;
}
