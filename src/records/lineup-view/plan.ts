import { cached } from '@core/reactive/cached';
import { lazy } from '@core/reactive/lazy';
import { hasMany } from '@core/store/fields';
import type { Task } from '@core/tasks/task';
import { lightCopies, lightCopy } from '@data/records/record';
import { Store } from '@data/store/store';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { compact, isPresent, type Maybe } from '@lib/values/presence';
import { type Contact, getForemenFromContacts } from '../jobs/contact';
import type { BalanceTruck } from '../plans/balances/minute-balances';
import { coerceBalance, coerceTrucks, type ServerBalance } from '../plans/balances/wire-balances';
import { reloadMaterialTask } from '../plans/materials/reload-material-task';
import { isCalledOff } from '../plans/status/is-called-off';
import { APPROVED_STATUSES } from '../plans/status/plan-statuses';
import type { ViewLineupEntry } from './lineup';
import type { ViewShift } from './shift';

export class ViewPlan extends lightCopy(
  'lineup-view-only',
  'job-production-plan',
  // prettier-ignore
  [
    'status', 'jobName', 'jobNumber', 'startOn', 'startAt', 'savedEndAt', 'timeZoneId', 'dispatchInstructions', 'goalQuantity',
    'materialTypeUltimateParentQualifiedNames', 'areShiftsExpectingTimeCards', 'customer', 'businessUnit', 'planner',
    'jobSite', 'defaultTrucker', 'actualSupplyDemandBalance', 'jobs', 'trailerClassifications',
    'isOnHold', 'onHoldComment',
    'jobProductionPlanMaterialTypes', 'jobProductionPlanSegments', 'jobProductionPlanDisplayUnitOfMeasures', 'meta',
  ],
  { lineupJobProductionPlans: hasMany('lineup-job-production-plan', { sync: true }) },
) {
  /** Also true for a scrapped plan. */
  get isPlanCancelledOrAbandoned(): boolean {
    return isCalledOff(this);
  }

  get isApproved(): boolean {
    return APPROVED_STATUSES.has(this.status);
  }

  get foremen(): Contact[] {
    return getForemenFromContacts(this.meta.contacts);
  }

  /** The plan's place on its lineup. A plan is on one lineup at most. */
  get lineupJobProductionPlan(): ViewLineupEntry | undefined {
    return this.lineupJobProductionPlans[0];
  }

  /**
   * Undefined until `loadBalances` has run. Reading this fetches nothing, because the lineup page loads the balances of many
   * plans together.
   */
  get balance(): ViewBalance | null | undefined {
    return this.use(Store).peek(
      'lineup-view-only.job-production-plan-supply-demand-balance',
      this.actualSupplyDemandBalanceId,
    );
  }

  /** The loaded shifts, including the cancelled ones. */
  @cached get jobScheduleShifts(): ViewShift[] {
    return this.jobs.flatMap((job) => job.jobScheduleShifts);
  }

  @cached get liveShifts(): ViewShift[] {
    return this.jobScheduleShifts.filter((shift) => !shift.cancelledAt);
  }

  /** False for a plan without shifts, because a dispatcher still has to add them. */
  get areAllShiftsAccepted(): boolean {
    return this.liveShifts.length > 0 && this.liveShifts.every((shift) => shift.isAccepted);
  }

  get shiftTrailerClassificationIds(): string[] {
    return uniq(
      compact(
        this.liveShifts.map(
          (shift) => shift.lineupJobScheduleShift?.trailerClassificationId ?? shift.trailerClassificationId,
        ),
      ),
    );
  }
}

export class ViewJob extends lightCopy(
  'lineup-view-only',
  'job',
  ['jobProductionPlan', 'trailerClassifications'],
  {
    jobScheduleShifts: hasMany('job-schedule-shift', { inverse: 'job', sync: true }),
  },
) {}

/** The balance of a plan's trucks. Supply and surplus are in truck-minutes. */
export class ViewBalance extends lightCopy('lineup-view-only', 'job-production-plan-supply-demand-balance', [
  'sumPlannedPracticalSurplus',
  'plannedTrucks',
  'plannedBalances',
  'jobProductionPlan',
]) {
  /** The lineup's plans come without the surplus of each minute, so this calculates it. */
  @cached get coercedPlannedBalances(): ServerBalance[] {
    return this.plannedBalances.map(coerceBalance).map((balance) => ({
      ...balance,
      surplus: balance.supply - balance.demand,
      practicalSurplus: balance.supply - balance.practicalDemand,
    }));
  }

  @cached get coercedPlannedTrucks(): BalanceTruck[] {
    return coerceTrucks(this.plannedTrucks);
  }

  get plannedSupply(): number {
    return sumBy(this.coercedPlannedBalances, 'supply');
  }

  get plannedDemand(): number {
    return sumBy(this.coercedPlannedBalances, 'demand');
  }

  get sumPlannedPracticalSurplusHours(): number | null {
    const minutes = this.sumPlannedPracticalSurplus;

    return isPresent(minutes) ? minutes / 60 : null;
  }

  /** The number of trucks that the plan has too many. Negative if it has too few. */
  get surplusNoOfTrucks(): number | undefined {
    const { sumPlannedPracticalSurplus: surplus, plannedSupply } = this;
    if (!isPresent(surplus) || !plannedSupply || this.plannedTrucks.length === 0) return undefined;

    return Math.round(surplus / (plannedSupply / this.plannedTrucks.length)) || 0;
  }
}

export class ViewSegment extends lightCopy('lineup-view-only', 'job-production-plan-segment', [
  'jobProductionPlan',
  'productionMeasurement',
]) {
  get isValidForAreaMeasurements(): boolean {
    return !!this.productionMeasurementId;
  }
}

export class ViewMaterial extends lightCopy('lineup-view-only', 'job-production-plan-material-type', [
  'quantity',
  'displayName',
  'materialSite',
  'materialType',
]) {
  get materialSiteName(): Maybe<string> {
    return this.materialSite?.name;
  }

  @lazy get reloadTask(): Task<void> {
    return reloadMaterialTask(this);
  }
}

export const PlainCopies = lightCopies('lineup-view-only', {
  'material-type': ['name'],
  'job-production-plan-display-unit-of-measure': [
    'importance',
    'importancePosition',
    'jobProductionPlan',
    'unitOfMeasure',
  ],
  'unit-of-measure': ['name'],
  'production-measurement': ['depthInches', 'densityLbsPerCubicFoot', 'jobProductionPlanSegment'],
});
