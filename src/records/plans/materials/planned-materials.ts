import { type Maybe, presence } from '@lib/values/presence';

/** The direction as the material site sees it. Material that leaves the site is outbound. */
export type HaulDirection = 'outbound' | 'inbound' | 'unknown';

/** Returns the direction for a place where trucks load: "JobSite" or "job_site" means inbound. */
export function haulDirection(startSite: Maybe<string>): HaulDirection {
  if (startSite === 'JobSite' || startSite === 'job_site') return 'inbound';

  return startSite === 'MaterialSite' || startSite === 'material_site' ? 'outbound' : 'unknown';
}

interface HauledType {
  readonly id: string;
  readonly startSiteType?: Maybe<string>;
}

interface Use<Type, Site> {
  readonly quantity: Maybe<number>;
  readonly materialType: Maybe<Type>;
  readonly materialSite: Maybe<Site>;
  readonly materialSiteId: Maybe<string>;
}

interface Unit {
  readonly name: Maybe<string>;
  readonly abbreviation?: Maybe<string>;
}

interface PlanOfMaterials<Type, Site> {
  readonly startSite?: Maybe<{ readonly isMaterialSite?: boolean }>;
  readonly jobProductionPlanSegments: readonly (Use<Type, Site> & {
    readonly startSiteKind: Maybe<string>;
  })[];
  readonly jobProductionPlanMaterialTypes: readonly (Use<Type, Site> & {
    readonly unitOfMeasure: Maybe<Unit>;
  })[];
}

/** The tons of one material that a plan moves from or to one site. */
export interface PlannedMaterial<Type, Site> {
  materialType: Type;
  materialSite: Site | null;
  materialSiteId: string | null;
  direction: HaulDirection;
  quantity: number;
  /** The unit of `quantity`, as an abbreviation. */
  unit: string;
  /** 0 if the material has another unit than tons, or an unknown one. */
  tons: number;
  /** Null unless the material is counted in loads. */
  loads: number | null;
  /** Negative if the material leaves the site. 0 if the direction is unknown. */
  signedTons: number;
}

const TON = { name: 'Ton', abbreviation: 'ton' };
const LOAD = 'Load';

/** Returns 0 if the material has another unit, such as loads. Without a unit, the quantity is in tons. */
export function tonsOfMaterial({
  quantity,
  unitOfMeasure,
}: {
  readonly quantity: Maybe<number>;
  readonly unitOfMeasure: Maybe<Unit>;
}): number {
  return !unitOfMeasure || unitOfMeasure.name === TON.name ? (quantity ?? 0) : 0;
}

/**
 * Returns the materials that a plan moves, in tons. If a segment places a material, only the segment counts. Counting both would
 * double the tons. With `isByType`, a segment also counts in place of its material from other sites. Load the plan's segments and
 * materials first.
 */
export function plannedMaterials<Type extends HauledType, Site>(
  plan: PlanOfMaterials<Type, Site>,
  { isByType = false }: { isByType?: boolean } = {},
): PlannedMaterial<Type, Site>[] {
  const segments = plan.jobProductionPlanSegments.filter(isQuantified);
  const materials = plan.jobProductionPlanMaterialTypes.filter(
    (material) =>
      isQuantified(material) &&
      !segments.some(
        (segment) => isSameType(segment, material) && (isByType || mayShareSite(segment, material)),
      ),
  );

  return [
    ...segments.flatMap((segment) => plannedMaterial(plan, segment, TON, segment.startSiteKind)),
    ...materials.flatMap((material) => plannedMaterial(plan, material, material.unitOfMeasure)),
  ];
}

function isSameType(segment: Use<HauledType, unknown>, material: Use<HauledType, unknown>): boolean {
  return segment.materialType?.id === material.materialType?.id;
}

/** Two plants can supply the same material. If one of the two names no site, the other's site may be meant. */
function mayShareSite(segment: Use<HauledType, unknown>, material: Use<HauledType, unknown>): boolean {
  const [segmentSiteId, siteId] = [segment.materialSiteId, material.materialSiteId];

  return !segmentSiteId || !siteId || segmentSiteId === siteId;
}

function isQuantified({ quantity }: { readonly quantity: Maybe<number> }): boolean {
  return (quantity ?? 0) > 0;
}

function plannedMaterial<Type extends HauledType, Site>(
  plan: PlanOfMaterials<Type, Site>,
  { materialType, materialSite, materialSiteId, quantity }: Use<Type, Site>,
  unit: Maybe<Unit>,
  startSiteKind?: Maybe<string>,
): PlannedMaterial<Type, Site>[] {
  if (!materialType) return [];

  const direction = directionOf(startSiteKind, materialType, plan);
  const tons = unit ? tonsOfMaterial({ quantity, unitOfMeasure: unit }) : 0;

  return [
    {
      materialType,
      materialSite: materialSite ?? null,
      materialSiteId: materialSiteId ?? null,
      direction,
      quantity: quantity ?? 0,
      unit: presence(unit?.abbreviation) ?? unit?.name ?? '',
      tons,
      loads: unit?.name === LOAD ? (quantity ?? 0) : null,
      signedTons: direction === 'unknown' ? 0 : direction === 'outbound' ? 0 - tons : tons,
    },
  ];
}

/**
 * Returns the direction of a material. The plan's start site only tells it if that is a plant, because trucks that start at the
 * job site may still load at the plant.
 */
function directionOf(
  startSiteKind: Maybe<string>,
  { startSiteType }: HauledType,
  { startSite }: PlanOfMaterials<unknown, unknown>,
): HaulDirection {
  const known = [startSiteKind, startSiteType].map(haulDirection).find((each) => each !== 'unknown');

  return known ?? (startSite?.isMaterialSite ? 'outbound' : 'unknown');
}
