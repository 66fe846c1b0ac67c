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

/** Save one to have the server compare a plan's trucks with its needs. */
export class JobProductionPlanSupplyDemandBalanceCalculator extends record(
  'job-production-plan-supply-demand-balance-calculator',
  {
    /** Whether to use the trucks that have come so far, instead of the planned ones. */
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

  /** The loads that were hauled so far. */
  @cached get coercedTransactions(): BalanceTransaction[] {
    return coerceTransactions(this.actualMaterialTransactions);
  }

  /** The trucks that have come so far. */
  @cached get coercedTrucks(): BalanceTruck[] {
    return coerceTrucks(this.trucks);
  }

  @cached get coercedActualBalances(): ServerBalance[] {
    return this.actualBalances.map(coerceBalance);
  }

  @cached get coercedPlannedBalances(): ServerBalance[] {
    return this.plannedBalances.map(coerceBalance);
  }
}
