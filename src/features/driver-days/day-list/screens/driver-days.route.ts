import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { recordFilters } from '@features/record-controls/pickers/record-filters';
import { type Day, isValidIsoDate } from '@lib/dates/day';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { fullWidth } from '@session/layout/container';
import { hideSidebar } from '@session/layout/sidebar';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { BranchRoute } from '@session/perspectives/branch-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { daysOwnerOf } from '../day-access';
import { dayFilter } from '../day-filters';
import { type DaysRequest, type ListedDays, loadListedDays } from '../listed-days';
import type { IndexDriverDay } from '../records/index-driver-day';

const TRUCKERS = recordFilters.trucker({ isMultiple: true, sentAs: 'trucker' });
const BUSINESS_UNITS = recordFilters.businessUnit({ isMultiple: true, sentAs: 'business_unit' });

export class DriverDaysScreen extends filteredScreen(
  namedAsWritten({
    startOn: filters.dayRange({
      label: 'Dates',
      end: 'endOn',
      sentAs: false,
      blankDays(screen) {
        const today = screen.use(DateTimeFormatter).today(screen.use(NavHierarchy).branchTimeZoneId);
        return { label: 'Today', startOn: today, endOn: today };
      },
      isLoneStartOneDay: true,
    }),
    endOn: filters.day({ sentAs: false }),
    jobNameOrNumberQuery: filters.search({ label: 'Job Name or Number', sentAs: false, isLocal: true }),
    truckers: {
      ...TRUCKERS,
      // A trucker's own list only has that trucker.
      input: (props, context) => (context.screen.params.trucker_id ? null : TRUCKERS.input?.(props, context)),
    },
    drivers: dayFilter('driver', { label: 'Drivers' }),
    trailerClassifications: dayFilter('trailerClassification', { sentAs: 'trailer_classification' }),
    tractors: dayFilter('tractor', {}),
    trailers: dayFilter('trailer', {}),
    businessUnits: {
      ...BUSINESS_UNITS,
      // This filter contradicts the list of days that have no business unit.
      input: (props, context) =>
        context.screen instanceof DriverDaysScreen && context.screen.isShowingShiftsWithoutBusinessUnit
          ? null
          : BUSINESS_UNITS.input?.(props, context),
    },
    time: filters.choice({
      label: 'Time',
      default: 'all',
      sentAs: false,
      isLocal: true,
      options: [
        { value: 'day', label: 'Day' },
        { value: 'night', label: 'Night' },
      ],
    }),
    isManaged: filters.choice({
      label: 'Managed',
      default: 'yes',
      sentAs: 'is-managed',
      toServer: (value) => value === 'yes',
      options: ['yes', 'no'],
    }),
  }),
) {
  @queryParam({ replace: true, refreshModel: true }) accessor withMissingTimeCardApprovals = false;
  @queryParam({ replace: true }) accessor isShowingAttachments = false;
  @queryParam({ replace: true }) accessor loadShiftStats = false;
  @queryParam({ replace: true }) accessor showShiftOverlaps = false;
  @queryParam({ replace: true }) accessor isShowingOvernightDriverDays = false;
  @queryParam({ replace: true }) accessor isShowingShiftsWithoutBusinessUnit = false;

  get firstDay(): Day {
    return this.use(DateTimeFormatter).dayOrToday(this.startOn, this.use(NavHierarchy).branchTimeZoneId);
  }

  /** The first day, unless the user has chosen a range. */
  get lastDay(): Day {
    return isValidIsoDate(this.endOn) && this.endOn > this.firstDay ? this.endOn : this.firstDay;
  }
}

/** The list is the same for a branch, a customer and a trucker. */
export class DriverDaysRoute extends Route {
  override screen = this.screenState(DriverDaysScreen);
  override behaviours = [fullWidth(), hideSidebar()];

  override modelTask = modelTask(this, function* (): Flow<ListedDays> {
    // The branch's time zone decides which day is today.
    yield* this.enclosing(BranchRoute).modelTask.wait();

    const { request } = this;
    this.listed = yield* loadListedDays(this.app, request, this.listed);

    return { ...request, days: this.listed };
  });

  /** The days that are listed already, so that a refresh only loads changes. */
  private listed: readonly IndexDriverDay[] = [];

  /** When the user leaves, forgets the listed days, so that the next visit loads them completely. */
  override deactivate(): void {
    this.listed = [];
  }

  get request(): DaysRequest {
    const { filter, firstDay, lastDay, withMissingTimeCardApprovals } = this.screen;

    return {
      owner: this.owner,
      filter: {
        ...filter,
        ...(withMissingTimeCardApprovals && { with_missing_time_card_approvals: 'true' }),
      },
      startOn: firstDay,
      endOn: lastDay,
    };
  }

  /** Returns a filter for the organization, such as `{ trucker: '1' }`. */
  get owner(): Record<string, string> {
    const { kind, id } = daysOwnerOf(this);

    return { [kind]: id };
  }
}
