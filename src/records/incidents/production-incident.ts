import { lazy } from '@core/reactive/lazy';
import { number } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import type { Verdict } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import { checkEquipmentOnPlan } from '../validators/incident-rules';
import { impactRule } from './impact-rule';
import { Incident } from './incident';

export const KINDS_AFFECTING_ENTIRE_CREW: readonly string[] = [
  'equipment',
  'plant',
  'crew',
  'weather',
  'traffic',
  'job_site_condition',
  'planning',
];

export class ProductionIncident extends record(
  'production-incident',
  {
    netImpactMinutes: number,
    netImpactDollars: number,
  },
  { extends: Incident },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      netImpactMinutes: impactRule(),
      netImpactDollars: impactRule(),
      // A saved machine stays valid after it has left the plan, because a broken one is often replaced there.
      equipment:
        Boolean(this.equipmentId) &&
        this.changedRelationships().includes('equipment') &&
        validates.async({ dependsOn: this.jobProductionPlanId }, () => checkEquipment(this)),
    }));
  }

  get durationMinutes(): Maybe<number> {
    return this.durationMinutesBetweenStartAndEnd || this.netImpactMinutes;
  }

  /** The minutes that the whole crew lost. */
  get resolvedImpactMinutes(): number {
    return KINDS_AFFECTING_ENTIRE_CREW.includes(this.kind ?? '') ? (this.durationMinutes ?? 0) : 0;
  }
}

function* checkEquipment(incident: ProductionIncident): Flow<Verdict> {
  const plan = yield* incident.load('jobProductionPlan');
  if (plan) yield* plan.load('equipmentRequirements');

  return checkEquipmentOnPlan(incident.equipmentId, plan);
}
