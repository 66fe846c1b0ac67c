import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import type { FilterHost } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { PAST_WEEK } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { idOptions } from '@ui/selects/option';
import { siteTypeOf } from '../construct-cycles';
import { loadTrackedPlans, type TrackedPlans } from '../load-report-plans';

interface Named {
  id: string;
  name: Maybe<string>;
}

const NOTHING_YET: TrackedPlans = { plans: [], cycles: [] };

const loadedPlansOf = ({ route }: FilterHost): TrackedPlans =>
  (route instanceof BranchLanesRoute || route instanceof ProjectLanesRoute
    ? route.modelTask.value
    : undefined) ?? NOTHING_YET;

/** Returns a filter that offers only what the plans of these days have. */
const cycleFilter = (label: string, namesIn: (shown: TrackedPlans) => readonly Named[]) =>
  filters.choice({
    label,
    isLocal: true,
    sentAs: false,
    selectedLabel: () => 'Not on these days',
    options: (screen) => idOptions(sortBy(uniqBy(namesIn(loadedPlansOf(screen)), 'id'), 'name'), 'name'),
  });

const materialsOf = ({ plans }: TrackedPlans): Named[] =>
  compact(plans.flatMap((plan) => plan.jobProductionPlanMaterialTypes).map((each) => each.materialType)).map(
    ({ id, displayName }) => ({ id, name: displayName }),
  );

const materialSitesOf = ({ plans }: TrackedPlans): Named[] =>
  compact(plans.flatMap((plan) => plan.jobProductionPlanMaterialSites).map((each) => each.materialSite));

const jobSitesOf = ({ cycles }: TrackedPlans): Named[] =>
  cycles
    .flatMap(({ origin, destination }) => [origin, destination])
    .filter((site) => siteTypeOf(site) === 'job-site');

export class LanesReportScreen extends reportScreen(
  PAST_WEEK,
  namedAsWritten({
    materialType: cycleFilter('Material', materialsOf),
    materialSite: cycleFilter('Material Site', materialSitesOf),
    jobSite: cycleFilter('Job Site', jobSitesOf),
  }),
) {
  get dayFilter() {
    return { 'start-on-min': this.period.startOn, 'start-on-max': this.period.endOn };
  }
}

export class BranchLanesRoute extends Route {
  override screen = this.screenState(LanesReportScreen);

  override modelTask = modelTask(this, () =>
    loadTrackedPlans(this.use(QueryAll), { broker: this.param('branch_id'), ...this.screen.dayFilter }),
  );
}

export class ProjectLanesRoute extends Route {
  override screen = this.screenState(LanesReportScreen);

  override modelTask = modelTask(this, () =>
    loadTrackedPlans(this.use(QueryAll), { project: this.param('project_id'), ...this.screen.dayFilter }),
  );
}
