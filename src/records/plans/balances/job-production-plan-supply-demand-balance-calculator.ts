import { cached } from '@core/reactive/cached';
import { belongsTo, boolean, list, number } from '@core/store/fields';
import { record } from '@data/records/record';
import type { BalanceTransaction, BalanceTruck } from './minute-balances';
import {
  coerceBalance,
  coerceTransactions,
  coerceTrucks,
  type ServerBalance,
  type WireBalance,
  type WireTransaction,
  type WireTruck,
} from './wire-balances';

const COMPUTED = { readOnly: true };

/** Saved to have the server balance a plan's trucks now. */
export class JobProductionPlanSupplyDemandBalanceCalculator extends record(
  'job-production-plan-supply-demand-balance-calculator',
  {
    /** The supply seen so far, in place of the planned one. */
    useObservedSupplyParameters: boolean({ default: false }),
    jobProductionPlan: belongsTo('job-production-plan'),

    plannedNonProductionTruckCount: number(COMPUTED),
    areTransactionPrerequisites: boolean(COMPUTED),
    transactionPrerequisites: list<Readonly<Record<string, boolean>>>(COMPUTED),
    actualMaterialTransactions: list<WireTransaction>(COMPUTED),
    plannedMaterialTransactions: list<WireTransaction>(COMPUTED),
    trucks: list<WireTruck>(COMPUTED),
    plannedTrucks: list<WireTruck>(COMPUTED),
    actualBalances: list<WireBalance>(COMPUTED),
    plannedBalances: list<WireBalance>(COMPUTED),
  },
  { isInquiry: true },
) {
  @cached get coercedPlannedTransactions(): BalanceTransaction[] {
    return coerceTransactions(this.plannedMaterialTransactions);
  }

  @cached get coercedPlannedTrucks(): BalanceTruck[] {
    return coerceTrucks(this.plannedTrucks);
  }

  @cached get coercedActualBalances(): ServerBalance[] {
    return this.actualBalances.map(coerceBalance);
  }

  @cached get coercedPlannedBalances(): ServerBalance[] {
    return this.plannedBalances.map(coerceBalance);
  }
}
