import { lazy } from '@core/reactive/lazy';
import { belongsTo, number } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { type Maybe, isPresent } from '@lib/values/presence';
import type { PlanStatus } from '@records/plans/status/plan-statuses';

const COSTED_STATUSES: readonly PlanStatus[] = [
  'submitted',
  'rejected',
  'approved',
  'cancelled',
  'complete',
  'abandoned',
];

/** Whether the costs of this plan can be entered. */
export function canHaveCosts({ status }: { readonly status: Maybe<PlanStatus> }): boolean {
  return !!status && COSTED_STATUSES.includes(status);
}

export class PlanLaborEquipmentCost extends record('plan-labor-equipment-cost', {
  jobProductionPlan: belongsTo('job-production-plan'),
  laborHours: number,
  laborCost: number,
  crewSize: number,
  equipmentHours: number,
  equipmentCost: number,
  totalCost: number,
}) {
  get rawJobNumber(): Maybe<string> {
    return this.jobProductionPlan?.rawJobNumber;
  }

  get planner(): Maybe<RecordOf<'user'>> {
    return this.jobProductionPlan?.planner;
  }

  get jobProductionPlanStartTime(): Maybe<string> {
    return this.jobProductionPlan?.startTime;
  }

  get jobProductionPlanStatus(): Maybe<string> {
    return this.jobProductionPlan?.status;
  }

  get hasData() {
    return Boolean(this.laborHours && this.laborCost);
  }

  @lazy get validations(): Validations {
    return validations(this, () => {
      const hasPlan = isPresent(this.jobProductionPlan);

      return {
        jobProductionPlan: validates.presence(),
        rawJobNumber: hasPlan && validates.presence(),
        planner: hasPlan && validates.presence(),
        jobProductionPlanStartTime: hasPlan && validates.presence(),
        jobProductionPlanStatus: hasPlan && validates.inclusion({ in: COSTED_STATUSES }),
      };
    });
  }
}
