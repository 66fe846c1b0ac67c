import { Route } from '@core/router/route';
import { planChoice, planFilterInfo } from '@features/reports/monitors/plan-filter-info';
import { addDays } from '@lib/dates/day';
import { reportScreen } from '@ui/reports/report-screen';

export class OnTimeStartsScreen extends reportScreen(
  { default: (today) => ({ startOn: addDays(today, -1), endOn: today }), offersSingleDay: true },
  {
    planners: planChoice('plannerOptions', { isMultiple: true, sentAs: 'planner' }),
    materialSites: planChoice('materialSiteOptions', {
      isMultiple: true,
      as: 'materialSites',
      sentAs: 'material_site',
    }),
    ultimateMaterialTypes: planChoice('ultimateMaterialTypeOptions', {
      isMultiple: true,
      as: 'ultimateMaterialTypes',
      label: 'Materials',
      sentAs: 'ultimate_material_types',
    }),
  },
) {
  readonly filterInfo = planFilterInfo(this, 'planner,materialSite,ultimateMaterialTypes');
}

export class OnTimeStartsRoute extends Route {
  override screen = this.screenState(OnTimeStartsScreen);
}
