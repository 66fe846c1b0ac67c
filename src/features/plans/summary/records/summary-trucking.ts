import { lightCopy } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';

export class SummaryShift extends lightCopy('job-production-plan.show.summary', 'job-schedule-shift', [
  'startAt',
  'startSiteType',
  'cancelledAt',
  'isManaged',
  'expectedMaterialTransactionCount',
  'expectedMaterialTransactionTons',
  'acceptedDriver',
  'meta',
]) {
  get isNotCancelled(): boolean {
    return !this.cancelledAt;
  }

  /** Blank until the shift has a time card. */
  get timeCardStatusStatus(): Maybe<string> {
    return this.meta.time_card_status?.status;
  }

  get isAccepted(): boolean {
    return !!this.meta.lineup_statuses?.is_accepted;
  }

  get isOffered(): boolean {
    return !!this.meta.lineup_statuses?.is_offered;
  }
}

export class SummaryPlanTrailerClassification extends lightCopy(
  'job-production-plan.show.summary',
  'job-production-plan-trailer-classification',
  ['trailerClassificationEquivalentIds', 'jobProductionPlan', 'trailerClassification'],
) {}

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
) {}
