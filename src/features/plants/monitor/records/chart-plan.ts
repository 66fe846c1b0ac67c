import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany, json } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import type { WireLoad } from '@records/plans/balances/wire-load';
import type { ChartTicket } from './chart-ticket';

const CHART = 'material-site-monitoring.chart';
const SYNC = { sync: true } as const;

/** A plan, with the fields that the chart of a site's day needs. */
export class ChartPlan extends lightCopy(
  CHART,
  'job-production-plan',
  ['startOn', 'startAt', 'status', 'jobName', 'jobNumber', 'timeZoneId'],
  {
    jobSite: belongsTo('job-site', SYNC),
    customer: belongsTo('customer', SYNC),
    materialTypes: hasMany('material-type', { ...SYNC, readOnly: true }),
    jobProductionPlanMaterialTypes: hasMany('job-production-plan-material-type', SYNC),
    materialTransactions: hasMany('material-transaction', { ...SYNC, inverse: 'jobProductionPlan' }),
    incidents: hasMany('incident', { ...SYNC, inverse: 'jobProductionPlan' }),
    actualSupplyDemandBalance: belongsTo('job-production-plan-supply-demand-balance', {
      ...SYNC,
      readOnly: true,
      inverse: 'jobProductionPlan',
    }),
  },
) {
  get validMaterialTransactions(): ChartTicket[] {
    return this.materialTransactions.filter((ticket) => ticket.isHauled);
  }
}

export class ChartPlanMaterial extends lightCopy(CHART, 'job-production-plan-material-type', [], {
  materialType: belongsTo('material-type', SYNC),
  materialSite: belongsTo('material-site', SYNC),
}) {}

/**
 * A truck load that a plan expects. If the server cannot calculate the single loads, this is the whole planned quantity of a
 * material.
 */
export interface PlannedMovement extends Omit<WireLoad, 'at'> {
  readonly at: string | null;
  /** Null if the number of loads is unknown. */
  readonly loads: number | null;
  readonly job_production_plan_id: string | null;
  readonly job_site_id: string | null;
}

export class ChartBalance extends lightCopy(CHART, 'job-production-plan-supply-demand-balance', [], {
  plannedMaterialTransactions: json<readonly WireLoad[]>({ readOnly: true }),
  jobProductionPlan: belongsTo('job-production-plan', {
    ...SYNC,
    inverse: 'actualSupplyDemandBalance',
  }),
}) {
  @cached get coercedPlannedTransactions(): PlannedMovement[] {
    const plan = this.jobProductionPlan;

    return (this.plannedMaterialTransactions ?? []).filter(Boolean).map((movement) => ({
      ...movement,
      loads: 1,
      job_production_plan_id: this.jobProductionPlanId,
      job_site_id: plan?.jobSiteId ?? null,
    }));
  }
}
