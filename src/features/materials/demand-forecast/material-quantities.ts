import type { Day } from '@lib/dates/day';
import type { DayPart } from '@lib/dates/day-parts';
import type { Maybe } from '@lib/values/presence';
import {
  type HaulDirection,
  type PlannedMaterial,
  plannedMaterials,
} from '@records/plans/materials/planned-materials';
import type { ForecastScope } from './load-forecast-plans';
import type { DemandMaterialType, DemandPlan, DemandSite } from './records/material-demand-forecast';

type Direction = Exclude<HaulDirection, 'unknown'>;

/** Which plans to count: those of the day, those of the night, or all. "full" includes plans that are neither. */
export type ForecastWindow = DayPart | 'full';

/** The days, windows and directions that the user has chosen. They filter the loaded plans. */
export interface ForecastView {
  dates: readonly Day[];
  windows: readonly ForecastWindow[];
  directions: readonly Direction[];
}

/** The tons of a plan's material or segment, with the two sites of its haul. */
export interface MaterialQuantity {
  plan: DemandPlan;
  materialType: DemandMaterialType;
  direction: Direction;
  /** The site that the material leaves. For inbound material, the site that it arrives at. */
  site: DemandSite | null;
  /** The other end of the haul, if that is a material site, too. */
  otherSite: DemandSite | null;
  tons: number;
}

export function visibleMaterialQuantities(
  plans: readonly DemandPlan[],
  filters: ForecastScope & ForecastView,
): MaterialQuantity[] {
  const { dates, windows, directions, selectedMaterialTypeIds, selectedMaterialSiteIds } = filters;

  return plans
    .filter(
      (plan) => dates.includes(plan.startOn ?? '') && windows.some((window) => isInWindow(plan, window)),
    )
    .flatMap((plan) =>
      plannedMaterials(plan, { isByType: true }).flatMap(
        (material) => quantityOf(plan, material, filters) ?? [],
      ),
    )
    .filter(
      ({ direction, materialType, site }) =>
        directions.includes(direction) &&
        isSelected(selectedMaterialTypeIds, materialType.baseQualifiedName) &&
        isSelected(selectedMaterialSiteIds, site?.id),
    );
}

export function isInWindow(plan: DemandPlan, window: ForecastWindow): boolean {
  return window === 'full' || plan.window === window;
}

function quantityOf(
  plan: DemandPlan,
  { materialType, materialSite, direction, tons }: PlannedMaterial<DemandMaterialType, DemandSite>,
  { materialSupplierId, directions }: ForecastScope & ForecastView,
): MaterialQuantity | undefined {
  const jobSite = plan.jobSite?.materialSite ?? null;
  const isOwn = (site: DemandSite | null) =>
    !!materialSupplierId && site?.materialSupplierId === materialSupplierId;
  if (tons === 0 || (materialSupplierId && !isOwn(jobSite) && !isOwn(materialSite))) return undefined;

  // A haul between two sites of the supplier is outbound. It counts as inbound only if the user looks at inbound material alone.
  const isInboundOnly = directions.length === 1 && directions[0] === 'inbound';
  if (isOwn(jobSite) && (isInboundOnly || !isOwn(materialSite))) {
    return { plan, materialType, tons, direction: 'inbound', site: jobSite, otherSite: materialSite };
  }

  return direction === 'unknown'
    ? undefined
    : { plan, materialType, tons, direction, site: materialSite, otherSite: jobSite };
}

function isSelected(selection: readonly string[] | undefined, value: Maybe<string>): boolean {
  return !selection?.length || selection.includes(value ?? '');
}
