import { Route } from '@core/router/route';
import type { Router } from '@core/router/router';
import { queryParam } from '@core/router/screen';
import type { RouteNode } from '@core/router/tree/route-node';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';
import type { FilterHost } from '@ui/filters/filter';
import { FilteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { projectListFilter } from '../project-list-filter';

const DAYS_BACK = 7;
const DAYS_AHEAD = 14;

const dayFromToday = (days: number) => (screen: FilterHost) =>
  addDays(screen.use(DateTimeFormatter).readersToday(), days);

/** Returns the filters of the list. A developer's list needs no filter by developer, and a customer's list has none either. */
function filtersOf(node: RouteNode) {
  const isCustomer = node.name.startsWith(`${CUSTOMER}.`);
  const isBranch = !isCustomer && !node.name.startsWith(`${DEVELOPER}.`);

  return namedAsWritten({
    jobStartOnMin: filters.dayRange({
      label: 'Plan Dates',
      isLeading: true,
      end: 'jobStartOnMax',
      sentAs: 'job_start_on_min',
      default: dayFromToday(-DAYS_BACK),
    }),
    jobStartOnMax: filters.day({ sentAs: 'job_start_on_max', default: dayFromToday(DAYS_AHEAD) }),
    projectManagerId: projectListFilter('project_manager'),
    ...(isBranch && { developerId: projectListFilter('developer') }),
    estimatorId: projectListFilter('estimator'),
    ...(!isCustomer && { customerId: recordFilters.customer({ label: 'Customer', sentAs: 'customer' }) }),
    projectStatus: filters.choice({
      label: 'Status',
      options: ['active', 'inactive'],
      sentAs: 'is_active',
      toServer: (status) => status === 'active',
    }),
  });
}

class ProjectsScreen extends FilteredScreen {
  /** Shows the margins of the listed projects. */
  @queryParam({ as: 'isShowingMarginMatrix', replace: true }) accessor isShowingMarginMatrix = false;

  constructor(router: Router, node: RouteNode) {
    super(router, node, filtersOf(node));
  }
}

export class ProjectsRoute extends Route {
  override screen = this.screenState(ProjectsScreen);

  override modelTask = pagedModelTask(this, 'project', () => ({
    filter: { ...this.screen.filter, ...this.scope },
    include: 'developer,project-manager,estimator',
    sort: 'name',
  }));

  get isOfCustomer(): boolean {
    return !!this.params.customer_id;
  }

  get scope(): Record<string, string> {
    const { customer_id: customer, developer_id: developer } = this.params;

    return {
      broker: this.param('branch_id'),
      ...(customer && { customer }),
      ...(developer && { developer }),
    };
  }
}
