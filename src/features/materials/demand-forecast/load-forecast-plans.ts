import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { uniqBy } from '@lib/lists/uniq';
import { isBlank, type Maybe } from '@lib/values/presence';
import { statusGroup } from '@records/plans/status/plan-statuses';
import type { DemandJobSite, DemandPlan } from './records/material-demand-forecast';

/** The organizations and days whose plans the forecast covers. */
export interface ForecastScope {
  brokerId: Maybe<string>;
  /** Without a supplier, the forecast covers all suppliers of the branch. */
  materialSupplierId?: Maybe<string>;
  startOn: Day;
  endOn?: Maybe<Day>;
  status?: Maybe<string>;
  projectManagerId?: Maybe<string>;
  projectId?: Maybe<string>;
  plannerId?: Maybe<string>;
  customerIds?: readonly string[];
  excludedCustomerIds?: readonly string[];
  selectedMaterialSiteIds?: readonly string[];
  /** The qualified names of base material types. */
  selectedMaterialTypeIds?: readonly string[];
}

const PLAN = 'material-demand-forecast.job-production-plan';

const PLANNED_STATUSES = statusGroup('approved', 'submitted', 'editing', 'complete', 'rejected');

const INCLUDES = [
  'customer.broker',
  'job-site.material-site.material-supplier',
  'start-site',
  'job-production-plan-material-types.unit-of-measure',
  'job-production-plan-material-types.material-type.material-mix-designs',
  'job-production-plan-material-types.material-site.material-supplier',
  'job-production-plan-segments.material-type.material-mix-designs',
  'job-production-plan-segments.material-site.material-supplier',
].join(',');

/** Loads the plans that haul from the supplier's sites, and the plans that deliver to them. */
export function* loadForecastPlans(app: App, scope: ForecastScope): Flow<DemandPlan[]> {
  if (isBlank(scope.brokerId)) return [];

  const queryAll = app.use(QueryAll);
  const plansFor = (filter: object) =>
    queryAll.perform(PLAN, { filter: jppQueryFilter(scope, filter), include: INCLUDES });
  const { materialSupplierId, selectedMaterialSiteIds: siteIds = [], brokerId, startOn, endOn } = scope;

  const info = app.use(Store).create('job-production-plan-model-filter-info', {
    filterKeys: 'jobSite',
    scopeFilters: {
      broker: brokerId,
      'start-on-min': startOn,
      'start-on-max': endOn,
      is_only_for_equipment_movement: false,
      status: statusGroup('editing', 'submitted', 'rejected', 'approved', 'complete').text,
    },
  });
  const [hasJobSites, plans] = yield* all([
    trySave(info),
    plansFor({ material_site: siteIds.join(','), material_supplier: materialSupplierId }),
  ]);

  const id = hasJobSites && info.jobSiteOptions?.map((option) => option.id).join(',');
  if (!id) return plans;

  const isOfSupplier = (jobSite: DemandJobSite | null) =>
    jobSite?.materialSite &&
    (!materialSupplierId || jobSite.materialSite.materialSupplierId === materialSupplierId);

  const jobSites = (yield* queryAll.perform('material-demand-forecast.job-site', {
    filter: { id },
    include: 'material-site,material-site.material-supplier',
  })).filter(isOfSupplier);
  if (jobSites.length === 0) return plans;

  const deliveries = (yield* plansFor({ job_site: jobSites.map((site) => site.id).join(',') })).filter(
    ({ jobSite }) =>
      isOfSupplier(jobSite) && (siteIds.length === 0 || siteIds.includes(jobSite?.materialSiteId ?? '')),
  );

  return uniqBy([...plans, ...deliveries], 'id');
}

function jppQueryFilter(scope: ForecastScope, sites: object): object {
  const { startOn, endOn, status } = scope;

  const filter = {
    status: status && status !== 'all' ? status : PLANNED_STATUSES.text,
    ...(endOn ? { start_on_min: startOn, start_on_max: endOn } : { start_on: startOn }),
    broker: scope.brokerId,
    customer: scope.customerIds?.join(','),
    project_manager: scope.projectManagerId,
    project: scope.projectId,
    planner: scope.plannerId,
    ...sites,
    ultimate_material_types: scope.selectedMaterialTypeIds?.join(','),
    not_customer: scope.excludedCustomerIds?.join(','),
  };

  return Object.fromEntries(Object.entries(filter).filter(([, value]) => !isBlank(value)));
}
