import { Route } from '@core/router/route';
import type { Router } from '@core/router/router';
import type { RouteNode } from '@core/router/tree/route-node';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import type { Filter, FilterHost } from '@ui/filters/filter';
import { FilteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { type LineItem, type LineItemFilters, lineItemOptions } from '../crew-line-items';

const DAYS_BACK = 7;

const REQUIREMENTS = ['labor-requirement', 'equipment-requirement'].map((type) => `time-sheet.${type}`);
const INCLUDES = [
  'time-sheet',
  'time-sheet.subject',
  'cost-code',
  ...REQUIREMENTS.flatMap((path) =>
    [
      'resource',
      'job-production-plan',
      'job-production-plan.project',
      'job-production-plan.customer',
      'job-production-plan.planner',
      'job-production-plan.job-production-plan-time-card-approvers.user',
    ].map((end) => `${path}.${end}`),
  ),
].join(',');

const LOCAL = { isLocal: true, sentAs: false } as const;

/** Makes a filter of the loaded hours. It offers only values that occur in them. */
const among = (label: string, name: keyof ReturnType<typeof lineItemOptions>) =>
  filters.choice({
    label,
    ...LOCAL,
    options: ({ route }: FilterHost) =>
      route instanceof CrewTimeSheetsRoute ? lineItemOptions(route.modelTask.value ?? [])[name] : [],
  });

const NARROWING = {
  costCode: filters.text({ label: 'Cost Code', ...LOCAL }),
  project: among('Project', 'project'),
  customer: among('Customer', 'customer'),
  planner: among('Planner', 'planner'),
  timeCardApprover: among('Approver', 'timeCardApprover'),
  equipment: among('Equipment', 'equipment'),
  laborer: among('Laborer', 'laborer'),
  status: filters.choice({
    label: 'Status',
    ...LOCAL,
    options: ['editing', 'submitted', 'rejected', 'approved'],
  }),
  hasBreakMinutes: filters.choice({ label: 'Breaks', ...LOCAL, default: 'all', options: ['yes', 'no'] }),
  timeSheetDuration: filters.choice({
    label: 'Duration',
    ...LOCAL,
    default: 'all',
    options: [
      { value: 'less_than_4', label: 'Under 4 hours' },
      { value: '4_to_8', label: '4 to 8 hours' },
      { value: 'more_than_8', label: 'Over 8 hours' },
    ],
  }),
} satisfies Record<keyof LineItemFilters, Filter>;

const todayOn = (screen: FilterHost) => screen.use(DateTimeFormatter).readersToday();

const isReport = (node: RouteNode) => node.name.includes('.monitor.');

/** Returns the filters of the page. A project shows all of its hours, the branch's report only those of the last week. */
function filtersOf(node: RouteNode): Record<string, Filter> {
  const { project, ...narrowing } = NARROWING;
  const dates = { label: 'Dates', isLeading: true, sentAs: false } as const;

  return namedAsWritten(
    isReport(node)
      ? {
          startAt: filters.dayRange({
            ...dates,
            end: 'endAt',
            default: (screen) => addDays(todayOn(screen), -DAYS_BACK),
          }),
          endAt: filters.day({ sentAs: false, default: todayOn }),
          project,
          ...narrowing,
        }
      : {
          startOn: filters.dayRange({ ...dates, end: 'endOn' }),
          endOn: filters.day({ sentAs: false }),
          ...narrowing,
        },
  );
}

class CrewTimeSheetsScreen extends FilteredScreen {
  constructor(router: Router, node: RouteNode) {
    super(router, node, filtersOf(node));
  }

  get narrowing(): LineItemFilters {
    const names = Object.keys(NARROWING).filter((name) => name in this.filters);

    return Object.fromEntries(names.map((name) => [name, this.filterValue(name)]));
  }
}

export class CrewTimeSheetsRoute extends Route {
  override screen = this.screenState(CrewTimeSheetsScreen);

  readonly isReport = isReport(this.node);

  override modelTask = modelTask(this, function* (): Flow<LineItem[]> {
    const [startOn, endOn] = (this.isReport ? ['startAt', 'endAt'] : ['startOn', 'endOn']).map((name) =>
      this.screen.filterValue(name),
    );

    // Waits for the branch, because its time zone decides when a day begins.
    yield* this.enclosing(BranchRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform('time-sheet-line-item', {
      filter: {
        ...(this.isReport ? { broker: this.param('branch_id') } : { project: this.param('project_id') }),
        ...dayBounds('start_at', { startOn, endOn }, this.use(NavHierarchy).branchTimeZoneId),
      },
      include: INCLUDES,
    });
  });
}
