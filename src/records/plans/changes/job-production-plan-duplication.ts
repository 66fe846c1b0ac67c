import { belongsTo, boolean, day } from '@core/store/fields';
import { record } from '@data/records/record';

/** Save one to copy a plan or a template to another day. The response has the copy's id. */
export class JobProductionPlanDuplication extends record('job-production-plan-duplication', {
  startOn: day,
  skipJobScheduleShifts: boolean({ default: false }),
  skipJobProductionPlanSegments: boolean({ default: false }),
  skipJobProductionPlanProjectPhaseRevenueItems: boolean({ default: false }),
  // By default, the copy has the same crew requirements, but nobody is assigned to them.
  skipLaborRequirementsResource: boolean({ default: true }),
  skipEquipmentRequirementsResource: boolean({ default: true }),
  skipLaborRequirementsOverlappingResource: boolean({ default: false }),

  jobProductionPlanTemplate: belongsTo('job-production-plan'),
  derivedJobProductionPlan: belongsTo('job-production-plan', { readOnly: true }),
}) {}
