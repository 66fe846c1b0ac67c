import type { RecordOf } from '@core/store/record-types';
import { floatEqual } from '@lib/numbers/arithmetic';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';

export type PlanMaterial = RecordOf<'job-production-plan-material-type'>;
export type PlanMaterialSite = RecordOf<'job-production-plan-material-site'>;

export type Origin = Pick<PlanMaterial, 'materialTypeId' | 'materialSiteId'>;

/** Copies a material's type and site, so that they can be compared after a change. */
export const originOf = ({ materialTypeId, materialSiteId }: Origin): Origin => ({
  materialTypeId,
  materialSiteId,
});

export function materialName({
  displayName,
  materialType,
}: Partial<Pick<PlanMaterial, 'displayName' | 'materialType'>>): string {
  return displayName || materialType?.displayName || materialType?.name || 'Material';
}

/**
 * Warns if a material becomes another, but keeps the display name of the former one. The plan shows that name in place of the
 * type's, so the plant and the drivers would read of the wrong mix.
 */
export function formerNameWarning(
  former: Maybe<PlanMaterial>,
  materialTypeId: Maybe<string>,
  displayName = former?.explicitDisplayName,
): string | undefined {
  if (!former || !materialTypeId || materialTypeId === former.materialTypeId) return undefined;

  return displayName && displayName === former.explicitDisplayName
    ? `The plan still calls it “${displayName}”. That is its display name.`
    : undefined;
}

/**
 * Warns if a material becomes another, but keeps the cost code of the former one. Call this in a form that does not show the cost
 * code. Otherwise, the tickets of the new material would be booked to it unnoticed.
 */
export function formerCostCodeWarning(
  former: Maybe<PlanMaterial>,
  materialTypeId: Maybe<string>,
): string | undefined {
  if (!former || !materialTypeId || materialTypeId === former.materialTypeId) return undefined;

  return former.defaultCostCode
    ? `Its tickets are still booked to ${former.defaultCostCode.label}.`
    : undefined;
}

/** Returns the material's quantity as text. If the plan's segments place another quantity, the text names both. */
export function materialQuantity(material: PlanMaterial): string {
  const { isQuantityUnknown, quantity, unitOfMeasure: unit } = material;
  const segments = segmentsOf(material.jobProductionPlan, material);
  const tons = sumBy(segments, 'quantity');
  const inSegments = tons > 0 && `${formatQuantityIn('ton', tons)} in segments`;
  if (isQuantityUnknown) return inSegments || 'Quantity unknown';

  const isDifferent =
    unit?.isTon && !floatEqual(tons, quantity) && segments.every(({ materialSiteId }) => materialSiteId);

  return joinPresent([formatQuantityIn(unit?.abbreviation, quantity), isDifferent && inSegments], ', ');
}

/** Returns the segments that place this material. A segment without a site may take it from any site. */
export function segmentsOf(
  plan: PlanMaterial['jobProductionPlan'],
  { materialTypeId, materialSiteId }: Origin,
) {
  const segments = plan?.jobProductionPlanSegments ?? [];

  return segments.filter(
    (segment) =>
      !!materialTypeId &&
      segment.materialTypeId === materialTypeId &&
      (!segment.materialSiteId || segment.materialSiteId === materialSiteId),
  );
}
