import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import { computedTask } from '@core/tasks/computed-task';
import { type Loadable, mapLoadable } from '@core/tasks/loadable';
import type { Flow } from '@core/tasks/run';
import { allSettled } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { FindAndLoadMissing } from '@data/caches/find-and-load-missing';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Day } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { WireLoad } from '@records/plans/balances/wire-load';
import { conceptOf } from '@records/plans/segments/plan-concept';
import { statusGroup } from '@records/plans/status/plan-statuses';
import type { MaterialSite } from '@records/sites/material-site';
import { zoneOf } from '@records/zones/zone-of';
import type { DayTimes } from './day-times';
import { LOAD_OUT_FIELDS, LOAD_OUT_INCLUDES } from './load-out-query';
import type { LoadOutCalculator, LoadOutPlan, LoadOutSegment } from './records/load-out-plan';

interface Props {
  site: MaterialSite;
  day: Day;
  times: DayTimes;
  /** The ids of the plans to show. Without any, all of the site's plans show. */
  planIds?: readonly string[];
}

const TYPE = 'material-load-out-rate.material-type';

/** A plan at the site, with the loads that the server works out for it. */
export interface LoadOutJob {
  plan: LoadOutPlan;
  concept: ReturnType<typeof conceptOf<LoadOutSegment>>;
  /** Undefined if the server could not work out the loads. */
  calculator: LoadOutCalculator | undefined;
  /** Why the loads are missing. */
  errors: readonly ErrorObject[];
}

/** The loads that a site's plans pick up or deliver there on a day. */
export class LoadOut extends ViewState<Props> {
  /** The calculators that hold the shown loads. The next refresh makes new ones, and removes the old ones when it is done. */
  private calculators: { current: LoadOutCalculator[]; earlier: LoadOutCalculator[] } = {
    current: [],
    earlier: [],
  };

  readonly jobs = computedTask(
    this,
    () => [this.props.site.id, this.props.day],
    () => this.fetch(),
  );

  private readonly ticketCostCodes = computedTask(
    this,
    () => uniq((this.jobs.value ?? []).flatMap(({ plan }) => plan.ticketCostCodeIds)),
    function* (ids) {
      return yield* this.use(QueryAll).byIds('cost-code', ids);
    },
  );

  override setUp(): void {
    this.onDestroy(() => {
      for (const calculator of Object.values(this.calculators).flat()) calculator.unloadRecord();
    });
  }

  get timeZoneId(): Zone {
    return zoneOf(this.props.site);
  }

  get shownJobs(): Loadable<LoadOutJob[]> {
    const { planIds = [] } = this.props;

    return mapLoadable(this.jobs, (jobs) =>
      planIds.length > 0 ? jobs.filter(({ plan }) => planIds.includes(plan.id)) : jobs,
    );
  }

  /** The loads of the shown plans that start or end at this site. */
  loads(kind: 'plannedMaterialTransactions' | 'actualMaterialTransactions'): WireLoad[] {
    return (this.shownJobs.value ?? []).flatMap((job) => this.loadsOf(job, kind));
  }

  loadsOf(
    { calculator }: LoadOutJob,
    kind: 'plannedMaterialTransactions' | 'actualMaterialTransactions',
  ): WireLoad[] {
    const loads = (calculator?.[kind] ?? []).filter(
      (load) => load.material_site_id === Number(this.props.site.id),
    );

    return sortByDate(loads, 'at');
  }

  ticketCostCodesOf({ ticketCostCodeIds }: LoadOutPlan): string[] {
    const costCodes = this.ticketCostCodes.value ?? [];

    return compact(costCodes.map(({ id, code }) => ticketCostCodeIds.includes(id) && code)).toSorted();
  }

  typeOf(id: number | string | null) {
    return this.use(Store).peek(TYPE, id ? String(id) : null);
  }

  /** Loads the types of the hauled materials that no plan lists. If this fails, they show as "Other material". */
  private *loadHauledTypes(calculators: readonly LoadOutCalculator[]): Flow {
    const hauled = calculators.flatMap(({ actualMaterialTransactions }) => actualMaterialTransactions);
    const typeIds = uniq(compact(hauled.map((load) => load.material_type_id)));

    yield* orIfFailed(this.use(FindAndLoadMissing).all(TYPE, typeIds), undefined);
  }

  private *fetch(): Flow<LoadOutJob[]> {
    const { site, day, times } = this.props;

    const plans = (yield* this.use(QueryAll).perform('material-load-out-rate.job-production-plan', {
      filter: {
        // Filters by the plan's day and not by its start time, because a plan may have no start time yet.
        'start-on': day,
        'material-site': site.id,
        status: statusGroup('approved', 'complete', 'submitted', 'editing').text,
      },
      fields: LOAD_OUT_FIELDS,
      include: LOAD_OUT_INCLUDES,
      meta: { job_production_plan: '-default,contacts' },
    })).filter(
      (plan) =>
        plan.requiresMaterials &&
        plan.jobProductionPlanMaterialTypes.some((material) => material.materialSiteId === site.id),
    );

    const calculators = plans.map((plan) =>
      this.use(Store).create('material-load-out-rate.job-production-plan-supply-demand-balance-calculator', {
        jobProductionPlanId: plan.id,
      }),
    );
    // If one plan's loads are refused, the other plans still show theirs.
    const outcomes = yield* allSettled(calculators.map((calculator) => saveValues(calculator)));
    yield* this.loadHauledTypes(calculators);

    for (const calculator of this.calculators.earlier) calculator.unloadRecord();
    this.calculators = { current: calculators, earlier: this.calculators.current };

    const jobs = plans.map((plan, index) => {
      const outcome = outcomes[index];

      return {
        plan,
        concept: conceptOf(plan),
        calculator: outcome?.state === 'succeeded' ? calculators[index] : undefined,
        errors: outcome?.state === 'failed' ? errorObjectsOf(outcome.error) : [],
      };
    });
    times.add(
      jobs.flatMap(({ concept: { firstSegmentStartTime: startAt, lastSegmentEndTime: endAt } }) =>
        startAt && endAt ? { startAt, endAt } : [],
      ),
    );

    return sortByDate(jobs, ({ concept }) => concept.startAt);
  }
}
