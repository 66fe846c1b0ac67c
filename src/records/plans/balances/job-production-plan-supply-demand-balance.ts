import { cached } from '@core/reactive/cached';
import { belongsTo, list, number } from '@core/store/fields';
import { record } from '@data/records/record';
import { coerceBalance, type ServerBalance, type WireBalance, type WireTruck } from './wire-balances';

/** The trucks that a plan has, compared with those that it needs. The server keeps this. Surpluses are in truck-minutes. */
export class JobProductionPlanSupplyDemandBalance extends record(
  'job-production-plan-supply-demand-balance',
  {
    sumActualPracticalSurplus: number,
    actualPracticalSurplusPct: number,
    sumPlannedPracticalSurplus: number,
    plannedPracticalSurplusPct: number,
    actualTrucks: list<WireTruck>(),
    plannedTrucks: list<WireTruck>(),
    actualBalances: list<WireBalance>(),
    plannedBalances: list<WireBalance>(),
    jobProductionPlan: belongsTo('job-production-plan'),
  },
) {
  @cached get coercedActualBalances(): ServerBalance[] {
    return this.actualBalances.map(coerceBalance);
  }

  @cached get coercedPlannedBalances(): ServerBalance[] {
    return this.plannedBalances.map(coerceBalance);
  }
}
