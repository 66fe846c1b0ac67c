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
import type { PlanStatus } from '@records/plans/status/plan-statuses';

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

/** The fields of a plan that the schedule needs. */
export interface ScheduledPlan {
  id: string;
  status: Maybe<PlanStatus>;
  isOnHold: Maybe<boolean>;
  jobName: Maybe<string>;
  jobNumber: Maybe<string>;
  customer: Maybe<{ id: string; companyName: Maybe<string> }>;
  startSite: Maybe<{ isMaterialSite: boolean }>;
  jobProductionPlanSegments: readonly (Use & { startSiteKind: Maybe<string> })[];
  jobProductionPlanMaterialTypes: readonly (Use & {
    isQuantityUnknown?: Maybe<boolean>;
    unitOfMeasure: Maybe<{ name: Maybe<string>; abbreviation?: Maybe<string> }>;
    jobProductionPlanMaterialTypeQualityControlRequirements: readonly Requirement[];
  })[];
}

/** A quantity that a plan moves from or to a site. */
export interface ScheduledQuantity extends PlannedMaterial<ScheduledMaterial, { id: string }> {
  plan: ScheduledPlan;
}

/** The total of a material in one direction and one unit. */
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

/** Returns the plan's materials whose quantity the planner does not know yet. They are in no total, unless a segment places them. */
export function unknownMaterialsOf(plan: ScheduledPlan): Use[] {
  const quantities = quantitiesOf(plan);

  return plan.jobProductionPlanMaterialTypes.filter(
    (material) =>
      material.isQuantityUnknown &&
      !quantities.some(
        ({ materialType, materialSiteId }) =>
          materialType.id === material.materialType?.id && materialSiteId === material.materialSiteId,
      ),
  );
}

/** Returns the lines of each material. Outbound lines come first, then inbound lines, then those whose direction is unknown. */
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

/** Adds up the tons of each material. The material of which the most tons leave the plant comes first. */
export function materialTypeTotals(lines: readonly MaterialLine[]) {
  const counted = lines.filter(({ signedTons }) => signedTons !== 0);

  const totals = [...groupToMap(counted, ({ materialType }) => materialType.id).values()].map((group) => ({
    materialType: group[0].materialType,
    tons: sumBy(group, 'signedTons'),
  }));

  return sortBy(totals, 'tons');
}

/** Groups the quantities by plan. The plan that moves the most tons comes first. */
export function plansByDemand(quantities: readonly ScheduledQuantity[]) {
  const groups = [...groupToMap(quantities, ({ plan }) => plan.id).values()].map((group) => ({
    plan: group[0].plan,
    quantities: [...group],
  }));

  return sortBy(groups, (group) => -sumBy(group.quantities, 'tons'));
}

/** Adds up a plan's quantities by material and unit, sorted by the material's id. */
export function uniqueMaterials(quantities: readonly ScheduledQuantity[]) {
  const groups = groupToMap(quantities, ({ materialType, unit }) => `${materialType.id} ${unit}`);
  const merged = [...groups.values()].map((group) => ({
    materialType: group[0].materialType,
    quantity: sumBy(group, 'quantity'),
    unit: group[0].unit,
  }));

  return sortBy(merged, ({ materialType: { id } }) => (/^\d+$/.test(id) ? Number(id) : Infinity));
}

/** Returns what the plans of a line require of the quality control of its material. Each requirement is listed once. */
export function requirementsOf({ materialType, plans }: MaterialLine): Requirement[] {
  const requirements = plans
    .flatMap((plan) => plan.jobProductionPlanMaterialTypes)
    .filter((material) => material.materialType?.id === materialType.id)
    .flatMap((material) => material.jobProductionPlanMaterialTypeQualityControlRequirements);

  return uniqBy(requirements, 'id');
}
