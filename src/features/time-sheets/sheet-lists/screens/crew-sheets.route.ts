import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { recordLists } from '@data/loading/record-list';
import type { IncludeTree } from '@data/records/includes';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { addDays, validDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { sortBy } from '@lib/lists/sort-by';
import { CustomerOptions } from '@records/option-lists/customer-options';
import { TIME_CARD_STATUSES } from '@records/time-cards/time-card-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CUSTOMER } from '@session/navigation/perspectives';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { type Requirement, REQUIREMENT_INCLUDES } from '../crews/crew-sheets';

const SHARED_FILTERS = {
  startDate: filters.dayRange({
    label: 'Dates',
    isLeading: true,
    hasSteps: true,
    end: 'endDate',
    startsAtToday: true,
    isClearable: false,
  }),
  endDate: filters.day({ startsAtToday: true }),
  status: filters.choice({ default: 'all', options: ['missing', ...TIME_CARD_STATUSES] }),
};

const kindFilter = (all: string) =>
  filters.choice({ label: 'Kind', default: all, allValue: all, options: ['labor', 'equipment'] });

class BranchSheetsScreen extends filteredScreen(
  namedAsWritten({
    ...SHARED_FILTERS,
    customerId: recordFilters.customer({ label: 'Customer' }),
    projectId: recordFilters.project({ label: 'Project' }),
    perspective: kindFilter('all'),
    laborer: recordFilters.user(),
    planner: recordFilters.user(),
    approver: recordFilters.user(),
  }),
) {
  @tracked accessor tab = 'manage';
  @tracked accessor isLineItemsExpanded = false;

  readonly matches = (requirement: Requirement): boolean => {
    const { jobProductionPlan: plan, timeSheet } = requirement;
    const wanted = [
      [this.projectId, plan?.projectId],
      [this.planner, plan?.plannerId],
      [this.approver, timeSheet?.approverId],
    ];

    return (
      matches(requirement, this.status, this.perspective, this.laborer) &&
      wanted.every(([id, actual]) => !id || id === actual)
    );
  };
}

class CustomerSheetsScreen extends filteredScreen(
  namedAsWritten({
    ...SHARED_FILTERS,
    type: kindFilter('both'),
    userId: recordFilters.user({ label: 'Laborer' }),
  }),
) {
  @queryParam({ replace: true }) accessor tab = 'manage';
  @queryParam({ replace: true }) accessor isLineItemsExpanded = true;

  readonly matches = (requirement: Requirement): boolean =>
    matches(requirement, this.status, this.type, this.userId);
}

function matches(requirement: Requirement, status: string, kind: string, userId: string): boolean {
  const { timeSheet, resource } = requirement;

  return (
    ['', 'all', timeSheet?.status ?? 'missing'].includes(status) &&
    kind !== (requirement.isA('labor-requirement') ? 'equipment' : 'labor') &&
    (!userId || Boolean(resource?.isA('laborer') && resource.userId === userId))
  );
}

export class CrewSheetsRoute extends Route {
  override screen = this.routeName.startsWith(`${CUSTOMER}.`)
    ? this.screenState(CustomerSheetsScreen)
    : this.screenState(BranchSheetsScreen);

  /** Keeps the customers for some minutes. Otherwise, each refresh of the crews would load all the branch's customers again. */
  private readonly customerList = recordLists(this, 'customer', (ids) => ({
    query: { filter: { id: ids }, include: 'broker' },
  }));

  override modelTask = modelTask(this, function* (): Flow<Requirement[]> {
    const { startDate, endDate } = this.screen;
    const startOn = this.use(NavHierarchy).dayOrToday(startDate);

    return yield* this.loadExpected({ startOn, endOn: validDay(endDate) ?? startOn }, REQUIREMENT_INCLUDES);
  });

  /** The people and machines of these days whose hours are to be entered, day by day. */
  *loadExpected({ startOn, endOn }: DayRange, include: IncludeTree): Flow<Requirement[]> {
    const customerIds = yield* this.customersThatExpectSheets();
    if (customerIds.length === 0) return [];

    const queryAll = this.use(QueryAll);
    const query = {
      filter: {
        customer: customerIds.join(','),
        'is-expecting-time-sheet': true,
        'has-resource': true,
        'start-on-effective-min': startOn,
        'start-on-effective-max': endOn,
      },
      include,
    };

    const found = [
      ...(yield* queryAll.perform('labor-requirement', query)),
      ...(yield* queryAll.perform('equipment-requirement', query)),
    ];
    return sortBy(found, 'startOnEffective');
  }

  /** Returns the plans on which last night's list has people or machines. Many jobs have only trucks, and no time sheets. */
  *withCrewsOfLastNight<Plan extends { id: string }>(plans: readonly Plan[]): Flow<Plan[]> {
    const lastNight = addDays(this.use(NavHierarchy).today, -1);
    const expected = yield* this.loadExpected({ startOn: lastNight, endOn: lastNight }, [
      'job-production-plan',
    ]);
    const planIds = new Set(expected.map(({ jobProductionPlanId }) => jobProductionPlanId));

    return plans.filter(({ id }) => planIds.has(id));
  }

  /** The one customer whose crews are listed, if there is one. */
  get customerId(): string {
    const { screen } = this;

    return screen instanceof BranchSheetsScreen ? screen.customerId : this.param('customer_id');
  }

  get isFromToday(): boolean {
    const nav = this.use(NavHierarchy);

    return nav.dayOrToday(this.screen.startDate) === nav.today;
  }

  private *customersThatExpectSheets(): Flow<string[]> {
    const ids =
      this.customerId ||
      (yield* this.use(CustomerOptions).forBranch(this.param('branch_id')).load())
        .map((each) => each.id)
        .join(',');
    const customers = yield* this.customerList(ids).load();

    return customers.filter((each) => each.isExpectingCrewRequirementTimeSheets).map((each) => each.id);
  }
}
