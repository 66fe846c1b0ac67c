import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { all, settled } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import type { IncludeTree } from '@data/records/includes';
import { ProjectFigures } from '@features/projects/figures/project-figures';
import { addDays, type Day, daysBetween, firstDayOf } from '@lib/dates/day';
import { actualAmountMeta } from '@records/project-items/actual-amounts';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

const DAYS_IN_WEEK = 7;
/** The numbers of weeks that the user can choose from. */
export const SPANS = [1, 2, 4];

const INCLUDES: IncludeTree = [
  'project',
  'revenue-classification',
  'unit-of-measure',
  'price-estimates',
  'quantity-estimates',
  {
    'project-phase-revenue-items': [
      'project-phase',
      'quantity-estimates',
      'project-phase-revenue-item-actuals',
      {
        'job-production-plan-project-phase-revenue-items': [
          'job-production-plan',
          'project-phase-revenue-item-actuals',
        ],
      },
    ],
  },
];

class RevenueItemPlanningScreen extends Screen {
  /** Any day of the first week. Blank for this week. */
  @queryParam({ replace: true }) accessor startOn = '';
  @queryParam({ replace: true }) accessor weeks = 1;
}

export class RevenueItemPlanningRoute extends Route {
  override screen = this.screenState(RevenueItemPlanningScreen);

  override modelTask = modelTask(this, function* () {
    const project = this.param('project_id');
    const queryAll = this.use(QueryAll);

    const { items } = yield* all({
      items: queryAll.perform('project-revenue-item', {
        filter: { project },
        include: INCLUDES,
        meta: { ...actualAmountMeta('project-revenue-item'), 'project-phase': 'sequence-index' },
      }),
      plans: queryAll.perform('job-production-plan', {
        filter: { project, 'is-template': false },
        include: 'project,customer',
      }),
      // If the estimates fail to load, the work can still be planned.
      sets: settled(this.use(ProjectFigures).loadEstimateSetsOf(project)),
    });

    return items;
  });

  get weeks(): number {
    return SPANS.find((span) => span === this.screen.weeks) ?? 1;
  }

  get firstDay(): Day {
    return firstDayOf('week', this.use(NavHierarchy).dayOrToday(this.screen.startOn));
  }

  get days(): Day[] {
    return daysBetween(this.firstDay, addDays(this.firstDay, this.weeks * DAYS_IN_WEEK - 1));
  }
}
