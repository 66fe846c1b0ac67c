import { groupToMap } from '@lib/lists/group-by';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import type { Maybe } from '@lib/values/presence';

export interface ScheduledMaterial {
  id: string;
  displayName?: Maybe<string>;
}

interface Requirement {
  id: string;
  qualityControlClassificationName: Maybe<string>;
  note: Maybe<string>;
}

interface Line {
  materialType: Maybe<ScheduledMaterial>;
  materialSite: Maybe<{ id: string }>;
  quantity: Maybe<number>;
}

/** What the schedule reads of a plan. */
export interface ScheduledPlan {
  id: string;
  jobName: Maybe<string>;
  jobNumber: Maybe<string>;
  customer: Maybe<{ id: string; companyName: Maybe<string> }>;
  startSite: Maybe<{ isMaterialSite: boolean }>;
  jobProductionPlanSegments: readonly (Line & { isStartSiteMaterialSite: boolean })[];
  jobProductionPlanMaterialTypes: readonly (Line & {
    jobProductionPlanMaterialTypeQualityControlRequirements: readonly Requirement[];
  })[];
}

/** Tons that a plan moves from or to a site. */
export interface ScheduledQuantity {
  plan: ScheduledPlan;
  materialType: ScheduledMaterial;
  materialSiteId: string | undefined;
  quantity: number;
  /** Unknown for a plan without a start site. */
  startsAtMaterialSite: boolean | undefined;
}

/** A material in one direction. `signedQuantity` is negative for what leaves the plant, and 0 when that is unknown. */
export interface MaterialLine {
  materialType: ScheduledMaterial;
  startsAtMaterialSite: boolean | undefined;
  plans: ScheduledPlan[];
  totalQuantity: number;
  signedQuantity: number;
}

/** A plan's segments, and those of its materials that no segment has. Counting both would double the tons. */
export function quantitiesOf(plan: ScheduledPlan): ScheduledQuantity[] {
  const { jobProductionPlanSegments: segments, jobProductionPlanMaterialTypes: materials } = plan;
  const inSegments = new Set(segments.map(({ materialType }) => materialType?.id));

  const quantityOf = ({ materialType, materialSite, quantity }: Line, startsAtMaterialSite?: boolean) =>
    materialType
      ? {
          plan,
          materialType,
          materialSiteId: materialSite?.id,
          quantity: quantity ?? 0,
          startsAtMaterialSite,
        }
      : [];

  return [
    ...materials
      .filter(({ materialType }) => !inSegments.has(materialType?.id))
      .flatMap((material) => quantityOf(material, plan.startSite?.isMaterialSite)),
    ...segments.flatMap((segment) => quantityOf(segment, segment.isStartSiteMaterialSite)),
  ];
}

/** Each material's lines, in order of first appearance: what leaves, what arrives, and what may do either. */
export function materialLines(quantities: readonly ScheduledQuantity[]): MaterialLine[] {
  return [...groupToMap(quantities, ({ materialType }) => materialType.id).values()].flatMap((group) =>
    [true, false, undefined].flatMap((startsAtMaterialSite) => {
      const ofLine = group.filter((each) => each.startsAtMaterialSite === startsAtMaterialSite);
      const totalQuantity = sumBy(ofLine, 'quantity');
      if (totalQuantity === 0) return [];

      const plans = uniqBy(
        ofLine.map(({ plan }) => plan),
        'id',
      );
      const sign = startsAtMaterialSite === undefined ? 0 : startsAtMaterialSite ? -1 : 1;

      return {
        materialType: group[0].materialType,
        startsAtMaterialSite,
        plans,
        totalQuantity,
        signedQuantity: sign * totalQuantity,
      };
    }),
  );
}

/** What leaves the plant most comes first. */
export function materialTypeTotals(lines: readonly MaterialLine[]) {
  const counted = lines.filter(({ signedQuantity }) => signedQuantity !== 0);

  const totals = [...groupToMap(counted, ({ materialType }) => materialType.id).values()].map((group) => ({
    materialType: group[0].materialType,
    quantity: sumBy(group, 'signedQuantity'),
  }));

  return sortBy(totals, 'quantity');
}

/** The distinct plans, the one that moves the most first. */
export function plansByDemand(quantities: readonly ScheduledQuantity[]) {
  const groups = [...groupToMap(quantities, ({ plan }) => plan.id).values()].map((group) => ({
    plan: group[0].plan,
    quantities: [...group],
  }));

  return sortBy(groups, (group) => -sumBy(group.quantities, 'quantity'));
}

/** A plan's materials with their summed tons, in the order of their numbers. */
export function uniqueMaterials(quantities: readonly ScheduledQuantity[]) {
  const merged = [...groupToMap(quantities, ({ materialType }) => materialType.id).values()].map((group) => ({
    materialType: group[0].materialType,
    quantity: sumBy(group, 'quantity'),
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
