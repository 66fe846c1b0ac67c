import { belongsTo, boolean, day } from '@core/store/fields';
import { record } from '@data/records/record';

/** Saved to copy a plan or a template to a day. The response names the copy. */
export class JobProductionPlanDuplication extends record('job-production-plan-duplication', {
  startOn: day,
  skipJobScheduleShifts: boolean({ default: false }),
  skipJobProductionPlanSegments: boolean({ default: false }),
  skipJobProductionPlanProjectPhaseRevenueItems: boolean({ default: false }),
  // Requirements are copied without the people and machines assigned to them, unless asked otherwise.
  skipLaborRequirementsResource: boolean({ default: true }),
  skipEquipmentRequirementsResource: boolean({ default: true }),
  skipLaborRequirementsOverlappingResource: boolean({ default: false }),

  jobProductionPlanTemplate: belongsTo('job-production-plan'),
  derivedJobProductionPlan: belongsTo('job-production-plan', { readOnly: true }),
}) {}
