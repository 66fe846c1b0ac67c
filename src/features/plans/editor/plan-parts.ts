import { Service } from '@core/services/service';
import type { RecordName, RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { allSettled } from '@core/tasks/waits';
import { recordLists } from '@data/loading/record-list';

/** The types whose records belong to a plan. */
type PartName = {
  [Name in RecordName]: 'jobProductionPlanId' extends keyof RecordOf<Name> ? Name : never;
}[RecordName];

const QUALITY_CONTROL = 'job-production-plan-material-type-quality-control-requirements';

export const SEGMENT_INCLUDE = [
  'material-site',
  'material-type',
  'cost-code',
  'production-measurement',
  'job-production-plan-location',
];

export const CAN_DELETE_META = {
  job_production_plan_material_type: 'can_delete',
  job_production_plan_material_site: 'can_delete',
};

interface ListOptions {
  meta?: Record<string, string>;
  /** The key of the filter by plan. The server spells it differently for some types. */
  planFilter?: 'job-production-plan' | 'job_production_plan';
}

/**
 * The saved records that belong to a plan, by plan id. All editors share these lists, so each sees the changes of the others.
 */
export class PlanParts extends Service {
  readonly materials = this.listsOf(
    'job-production-plan-material-type',
    [
      'unit-of-measure',
      'material-type',
      'material-site',
      QUALITY_CONTROL,
      `${QUALITY_CONTROL}.quality-control-classification`,
      'job-production-plan.job-production-plan-material-sites',
      'job-production-plan.job-production-plan-material-sites.material-site',
    ],
    { meta: CAN_DELETE_META, planFilter: 'job-production-plan' },
  );

  readonly segments = this.listsOf('job-production-plan-segment', SEGMENT_INCLUDE, {
    planFilter: 'job-production-plan',
  });

  readonly locations = this.listsOf('job-production-plan-location', ['segment']);

  readonly costCodes = this.listsOf('job-production-plan-cost-code', [
    'job-production-plan',
    'cost-code',
    'cost-code.customer',
  ]);

  readonly displayUnits = this.listsOf('job-production-plan-display-unit-of-measure', [
    'job-production-plan',
    'unit-of-measure',
  ]);

  readonly billableUnits = this.listsOf('job-production-plan-service-type-unit-of-measure', [
    'service-type-unit-of-measure.service-type',
    'service-type-unit-of-measure.unit-of-measure',
  ]);

  readonly cohorts = this.listsOf('job-production-plan-service-type-unit-of-measure-cohort', [
    'job-production-plan',
    'service-type-unit-of-measure-cohort',
  ]);

  readonly revenueItems = this.listsOf('job-production-plan-project-phase-revenue-item', [
    'project-phase-revenue-item',
    'project-phase-revenue-item.project-revenue-item',
    'project-phase-revenue-item.project-revenue-item.unit-of-measure',
    'project-phase-revenue-item.project-phase',
    'project-phase-revenue-item.quantity-estimates',
    'project-phase-revenue-item.project-phase-cost-items',
    'project-phase-revenue-item.project-phase-cost-items.cost-code',
  ]);

  /**
   * Reloads the lists that were shown for a plan. Its materials and segments are left out, because a reload of the plan
   * includes them.
   */
  *refresh(planId: string): Flow {
    const shown = [
      this.locations(planId),
      this.costCodes(planId),
      this.displayUnits(planId),
      this.billableUnits(planId),
      this.cohorts(planId),
      this.revenueItems(planId),
    ].filter((list) => list.value);

    yield* allSettled<unknown>(shown.map((list) => list.reload()));
  }

  private listsOf<Name extends PartName>(
    type: Name,
    include: string[],
    { meta, planFilter = 'job_production_plan' }: ListOptions = {},
  ) {
    return recordLists(this, type, (planId) => ({
      query: { filter: { [planFilter]: planId }, include, meta },
      // The server may leave out the id of the plan. It may also ignore the filter, and return the parts of other plans.
      holds: (part, wasReturned) =>
        part.jobProductionPlanId === planId || (wasReturned && !part.jobProductionPlanId),
      refreshes: 'all',
    }));
  }
}
