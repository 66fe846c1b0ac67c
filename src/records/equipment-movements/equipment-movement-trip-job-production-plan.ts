import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saving one asks the server to create the plan with which a trip is dispatched. */
export class EquipmentMovementTripJobProductionPlan extends record(
  'equipment-movement-trip-job-production-plan',
  {
    createdAt: dateTime({ readOnly: true }),
    equipmentMovementTrip: belongsTo('equipment-movement-trip'),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
) {}
