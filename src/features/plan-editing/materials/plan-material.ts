import type { RecordOf } from '@core/store/record-types';
import { formatQuantityIn } from '@lib/numbers/format-quantity';

export type PlanMaterial = RecordOf<'job-production-plan-material-type'>;
export type PlanMaterialSite = RecordOf<'job-production-plan-material-site'>;

export function materialName({ displayName, materialType }: PlanMaterial): string {
  return displayName || materialType?.displayName || materialType?.name || 'Material';
}

export function materialQuantity({ isQuantityUnknown, quantity, unitOfMeasure }: PlanMaterial): string {
  if (isQuantityUnknown) return 'Quantity unknown';

  return formatQuantityIn(unitOfMeasure?.abbreviation, quantity);
}
