import { Route } from '@core/router/route';
import type { ComputedTask } from '@core/tasks/computed-task';
import { monitoredFilter } from '@features/reports/monitors/monitored';
import { type FilterInfo, planFilterInfo } from '@features/reports/monitors/plan-filter-info';
import { addDays } from '@lib/dates/day';
import type { FilterHost } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { reportScreen } from '@ui/reports/report-screen';
import { idOptions } from '@ui/selects/option';

interface WithFilterInfo extends FilterHost {
  readonly filterInfo: ComputedTask<FilterInfo>;
}

// Only this page has these filters.
const infoOf = (screen: FilterHost) => (screen as WithFilterInfo).filterInfo;

const choices = { isMultiple: true, loadedBy: (screen: FilterHost) => infoOf(screen) };

export class OnTimeStartsScreen extends reportScreen(
  { default: (today) => ({ startOn: addDays(today, -1), endOn: today }), offersSingleDay: true },
  {
    planners: filters.choice({
      ...choices,
      sentAs: 'planner',
      options: (screen) => idOptions(infoOf(screen).value?.plannerOptions ?? [], 'name'),
    }),
    materialSites: filters.choice({
      ...choices,
      as: 'materialSites',
      sentAs: 'material_site',
      options: (screen) => idOptions(infoOf(screen).value?.materialSiteOptions ?? [], 'name'),
    }),
    ultimateMaterialTypes: filters.choice({
      ...choices,
      as: 'ultimateMaterialTypes',
      label: 'Materials',
      sentAs: 'ultimate_material_types',
      options: (screen) => idOptions(infoOf(screen).value?.ultimateMaterialTypeOptions ?? [], 'name'),
    }),
  },
) {
  /** What the period's plans can be narrowed by. */
  readonly filterInfo = planFilterInfo(this, 'planner,materialSite,ultimateMaterialTypes', () => ({
    start_on_min: this.period.startOn,
    start_on_max: this.period.endOn,
    ...monitoredFilter(this.params),
  }));
}

export class OnTimeStartsRoute extends Route {
  override screen = this.screenState(OnTimeStartsScreen);
}
