import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';
import {
  type HaulDirection,
  type PlannedMaterial,
  plannedMaterials,
} from '@records/plans/materials/planned-materials';

export interface ScheduledMaterial {
  id: string;
  displayName?: Maybe<string>;
  startSiteType?: Maybe<string>;
}

interface Requirement {
  id: string;
  qualityControlClassificationName: Maybe<string>;
  note: Maybe<string>;
}

interface Use {
  quantity: Maybe<number>;
  materialType: Maybe<ScheduledMaterial>;
  materialSite: Maybe<{ id: string }>;
  materialSiteId: Maybe<string>;
}

/** The part of a plan that the schedule reads. */
export interface ScheduledPlan {
  id: string;
  jobName: Maybe<string>;
  jobNumber: Maybe<string>;
  customer: Maybe<{ id: string; companyName: Maybe<string> }>;
  startSite: Maybe<{ isMaterialSite: boolean }>;
  jobProductionPlanSegments: readonly (Use & { startSiteKind: Maybe<string> })[];
  jobProductionPlanMaterialTypes: readonly (Use & {
    unitOfMeasure: Maybe<{ name: Maybe<string>; abbreviation?: Maybe<string> }>;
    jobProductionPlanMaterialTypeQualityControlRequirements: readonly Requirement[];
  })[];
}

/** A quantity that a plan moves from or to a site. */
export interface ScheduledQuantity extends PlannedMaterial<ScheduledMaterial, { id: string }> {
  plan: ScheduledPlan;
}

/** A material in one direction, counted in one unit. */
export interface MaterialLine {
  key: string;
  materialType: ScheduledMaterial;
  direction: HaulDirection;
  plans: ScheduledPlan[];
  quantity: number;
  unit: string;
  signedTons: number;
}

const DIRECTIONS: readonly HaulDirection[] = ['outbound', 'inbound', 'unknown'];

export function quantitiesOf(plan: ScheduledPlan): ScheduledQuantity[] {
  return plannedMaterials(plan).map((material) => ({ ...material, plan }));
}

/** Each material's lines, in order of first appearance: what leaves, what arrives, and what may do either. */
export function materialLines(quantities: readonly ScheduledQuantity[]): MaterialLine[] {
  return [...groupToMap(quantities, ({ materialType }) => materialType.id).values()].flatMap((group) =>
    DIRECTIONS.flatMap((direction) => {
      const ofDirection = group.filter((each) => each.direction === direction);

      return [...groupToMap(ofDirection, ({ unit }) => unit)].map(([unit, ofLine]) => ({
        key: `${group[0].materialType.id} ${direction} ${unit}`,
        materialType: group[0].materialType,
        direction,
        plans: uniqBy(
          ofLine.map(({ plan }) => plan),
          'id',
        ),
        quantity: sumBy(ofLine, 'quantity'),
        unit,
        signedTons: sumBy(ofLine, 'signedTons'),
      }));
    }),
  );
}

/** Adds up the tons of each material type. The type of which most leaves the plant comes first. */
export function materialTypeTotals(lines: readonly MaterialLine[]) {
  const counted = lines.filter(({ signedTons }) => signedTons !== 0);

  const totals = [...groupToMap(counted, ({ materialType }) => materialType.id).values()].map((group) => ({
    materialType: group[0].materialType,
    tons: sumBy(group, 'signedTons'),
  }));

  return sortBy(totals, 'tons');
}

/** The distinct plans, the one that moves the most first. */
export function plansByDemand(quantities: readonly ScheduledQuantity[]) {
  const groups = [...groupToMap(quantities, ({ plan }) => plan.id).values()].map((group) => ({
    plan: group[0].plan,
    quantities: [...group],
  }));

  return sortBy(groups, (group) => -sumBy(group.quantities, 'tons'));
}

/** A plan's materials with what it moves of each in a unit, in the order of their numbers. */
export function uniqueMaterials(quantities: readonly ScheduledQuantity[]) {
  const groups = groupToMap(quantities, ({ materialType, unit }) => `${materialType.id} ${unit}`);
  const merged = [...groups.values()].map((group) => ({
    materialType: group[0].materialType,
    quantity: sumBy(group, 'quantity'),
    unit: group[0].unit,
  }));

  return sortBy(merged, ({ materialType: { id } }) => (/^\d+$/.test(id) ? Number(id) : Infinity));
}

/** The quality control that a line's plans ask for its material, each once. */
export function requirementsOf({ materialType, plans }: MaterialLine): Requirement[] {
  const requirements = plans
    .flatMap((plan) => plan.jobProductionPlanMaterialTypes)
    .filter((material) => material.materialType?.id === materialType.id)
    .flatMap((material) => material.jobProductionPlanMaterialTypeQualityControlRequirements);

  return uniqBy(requirements, 'id');
}
