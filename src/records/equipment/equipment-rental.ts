import { belongsTo, day, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export const EQUIPMENT_RENTAL_STATUSES = [
  'requested',
  'reserved',
  'active',
  'complete',
  'cancelled',
] as const;

export class EquipmentRental extends record('equipment-rental', {
  status: string<(typeof EQUIPMENT_RENTAL_STATUSES)[number]>(),
  description: string,
  approximateCostPerDay: number,
  startOnPlanned: day,
  endOnPlanned: day,
  startOn: day,
  endOn: day,
  broker: belongsTo('broker'),
  equipment: belongsTo('equipment', { inverse: 'equipmentRentals' }),
  equipmentClassification: belongsTo('equipment-classification'),
  equipmentSupplier: belongsTo('equipment-supplier'),
}) {}
