import { cached } from '@core/reactive/cached';
import { lightCopy } from '@data/records/record';
import { sumBy } from '@lib/numbers/statistics';
import { isPresent, type Maybe } from '@lib/values/presence';
import { coerceBalance, type ServerBalance } from '@records/plans/balances/wire-balances';

export class SummaryShift extends lightCopy(
  'job-production-plan.show.summary',
  'job-schedule-shift',
  [
    'startAt',
    'startSiteType',
    'cancelledAt',
    'isManaged',
    'expectedMaterialTransactionCount',
    'expectedMaterialTransactionTons',
    'acceptedDriver',
  ],
  {},
  { is: ['has-shift-progress'] },
) {
  get isNotCancelled(): boolean {
    return !this.cancelledAt;
  }
}

export class SummaryPlanTrailerClassification extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan-trailer-classification',
  ['trailerClassificationEquivalentIds', 'jobProductionPlan', 'trailerClassification'],
) {
  get trailerClassificationIdsArray() {
    return this.trailerClassificationEquivalentIds;
  }
}

export class SummaryTrailerClassification extends lightCopy(
  'job-production-plan.show.summary',
  'trailer-classification',
  ['name'],
) {}

/** Supply, demand and the stored surpluses are in truck-minutes. */
export class SummaryBalance extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan-supply-demand-balance',
  [
    'sumActualPracticalSurplus',
    'actualPracticalSurplusPct',
    'sumPlannedPracticalSurplus',
    'plannedPracticalSurplusPct',
    'actualTrucks',
    'plannedTrucks',
    'actualBalances',
    'plannedBalances',
  ],
) {
  @cached get coercedActualBalances(): ServerBalance[] {
    return this.actualBalances.map(coerceBalance);
  }

  @cached get coercedPlannedBalances(): ServerBalance[] {
    return this.plannedBalances.map(coerceBalance);
  }

  get supply(): number {
    return sumBy(this.coercedActualBalances, 'supply');
  }

  get demand(): number {
    return sumBy(this.coercedPlannedBalances, 'demand');
  }

  get sumActualPracticalSurplusHours(): number | null {
    return hoursOf(this.sumActualPracticalSurplus);
  }

  get sumPlannedPracticalSurplusHours(): number | null {
    return hoursOf(this.sumPlannedPracticalSurplus);
  }

  get surplusNoOfTrucks(): number | null {
    return asTrucks(this.sumActualPracticalSurplus, this.supply, this.actualTrucks.length);
  }

  get plannedSurplusNoOfTrucks(): number | null {
    return asTrucks(this.sumPlannedPracticalSurplus, this.demand, this.plannedTrucks.length);
  }
}

function hoursOf(minutes: Maybe<number>): number | null {
  return isPresent(minutes) ? minutes / 60 : null;
}

/** Converts a surplus of truck-minutes into a number of trucks. */
function asTrucks(surplus: Maybe<number>, total: number, truckCount: number): number | null {
  return isPresent(surplus) && total && truckCount ? Math.round(surplus / (total / truckCount)) : null;
}
