import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one makes the server build the trip's movement plan. */
export class EquipmentMovementTripJobProductionPlan extends record(
  'equipment-movement-trip-job-production-plan',
  {
    createdAt: dateTime({ readOnly: true }),
    equipmentMovementTrip: belongsTo('equipment-movement-trip'),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
) {}
