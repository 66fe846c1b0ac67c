import type { RecordOf } from '@core/store/record-types';
import { formatQuantityIn } from '@lib/numbers/format-quantity';
import { sumBy } from '@lib/numbers/statistics';

export type PlanMaterial = RecordOf<'job-production-plan-material-type'>;
export type PlanMaterialSite = RecordOf<'job-production-plan-material-site'>;

export function materialName({ displayName, materialType }: PlanMaterial): string {
  return displayName || materialType?.displayName || materialType?.name || 'Material';
}

/** Where no quantity was given, what the plan's segments place of the material. */
export function materialQuantity(material: PlanMaterial): string {
  const { isQuantityUnknown, quantity, unitOfMeasure } = material;
  if (!isQuantityUnknown) return formatQuantityIn(unitOfMeasure?.abbreviation, quantity);

  const tons = sumBy(segmentsOf(material), 'quantity');
  return tons > 0 ? `${formatQuantityIn('ton', tons)} in segments` : 'Quantity unknown';
}

/** A segment without a site may take its material from any. */
function segmentsOf({ jobProductionPlan: plan, materialTypeId, materialSiteId }: PlanMaterial) {
  const segments = plan?.jobProductionPlanSegments ?? [];

  return segments.filter(
    (segment) =>
      !!materialTypeId &&
      segment.materialTypeId === materialTypeId &&
      (!segment.materialSiteId || segment.materialSiteId === materialSiteId),
  );
}
