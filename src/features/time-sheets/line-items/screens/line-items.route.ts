import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { LineItemOptions } from '@features/time-sheets/sheet-form/line-item-options';
import { isValidIsoDate } from '@lib/dates/day';
import { dayBounds } from '@lib/dates/day-ranges';
import { lookUp } from '@lib/values/objects';
import { maxWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';
import { BranchRoute } from '@session/perspectives/branch-route';
import type { FilterHost } from '@ui/filters/filter';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { idOptions } from '@ui/selects/option';
import type { LineItem, GroupKey } from '../line-item-groups';

const SUBJECT_TYPES = {
  driver: 'trucker-shift-set',
  equipment: 'equipment-requirement',
  labor: 'labor-requirement',
};

const classificationsOf = (screen: FilterHost) => screen.use(LineItemOptions).classificationsFor('any');

const FILTERS = {
  startOn: filters.dayRange({
    label: 'Dates',
    isLeading: true,
    hasSteps: true,
    end: 'endOn',
    startsAtToday: true,
    isClearable: false,
  }),
  endOn: filters.day({ startsAtToday: true }),
  classificationId: filters.choice({
    label: 'Classification',
    as: 'classificationId',
    loadedBy: classificationsOf,
    options: (screen) => idOptions(classificationsOf(screen).value ?? [], 'name'),
  }),
};

class CustomerScreen extends filteredScreen(FILTERS) {}

class TruckerScreen extends filteredScreen(namedAsWritten(FILTERS)) {}

class BranchScreen extends filteredScreen(
  namedAsWritten({
    ...FILTERS,
    perspective: filters.choice({ label: 'Kind', default: 'all', options: Object.keys(SUBJECT_TYPES) }),
  }),
) {}

export class LineItemsRoute extends Route {
  private readonly isUnderCustomer = this.routeName.startsWith(`${CUSTOMER}.`);
  private readonly isAboutTruckers = this.routeName.startsWith(`${BRANCH}.truckers.`);

  override screen = this.screenState(
    this.isUnderCustomer ? CustomerScreen : this.isAboutTruckers ? TruckerScreen : BranchScreen,
  );
  override behaviours = this.isUnderCustomer ? [hideSidebar(), maxWidth(2200)] : [];

  @tracked accessor groupBy: readonly GroupKey[] = ['resources'];

  override modelTask = modelTask(this, function* (): Flow<LineItem[]> {
    const { startOn, endOn, params } = this.screen;
    const { branch_id: broker, customer_id: customer, trucker_id: trucker } = params;
    if (!isValidIsoDate(startOn) || !isValidIsoDate(endOn)) return [];

    // The days are in the branch's time zone, so the branch must be loaded.
    yield* this.enclosing(BranchRoute).modelTask.wait();

    return yield* this.use(QueryAll).perform('time-sheet-line-item', {
      filter: {
        ...dayBounds('start_at', { startOn, endOn }, this.use(NavHierarchy).branchTimeZoneId),
        ...(customer || trucker ? { customer, trucker } : { broker }),
      },
      include: [
        'time-sheet',
        'time-sheet.subject',
        'time-sheet.labor-requirement.resource',
        'time-sheet.equipment-requirement.resource',
        'cost-code',
        'craft-class',
        'craft-class.craft',
        'time-sheet-line-item-classification',
      ],
      meta: { 'time-sheet': 'external_employee_id' },
    });
  });

  get filteredTimeSheetLineItems(): LineItem[] {
    const { screen } = this;
    const perspective = screen instanceof BranchScreen ? screen.perspective : undefined;
    const subjectType = lookUp(SUBJECT_TYPES, this.isAboutTruckers ? 'driver' : perspective);

    return (this.modelTask.value ?? []).filter(
      (item) =>
        (!screen.classificationId || item.timeSheetLineItemClassificationId === screen.classificationId) &&
        (!subjectType || item.timeSheet?.subject?.modelName === subjectType),
    );
  }
}
