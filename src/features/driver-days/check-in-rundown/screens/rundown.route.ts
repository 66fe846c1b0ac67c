import { Route } from '@core/router/route';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { daysOwnerOf } from '@features/driver-days/day-list/day-access';
import { isBefore } from '@lib/dates/compare-dates';
import { type Day, startOfDay } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { uniq } from '@lib/lists/uniq';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { mayStillGoOn } from '@records/shifts/still-going-on';
import { hideSidebar } from '@session/layout/sidebar';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import type { RundownShift } from '../records/rundown';

const LOCAL = { sentAs: false, isLocal: true, default: 'all' } as const;
const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

const OWNER_FILTERS = {
  broker: 'broker',
  customer: 'customer',
  trucker: 'related-to-trucker-through-accepted-tender',
};

export class RundownScreen extends filteredScreen(
  namedAsWritten({
    startDate: filters.day({
      label: 'Date',
      startsAtToday: true,
      isStanding: true,
      sentAs: false,
      searchAs: 'start-date',
    }),
    checkInStatus: filters.choice({
      ...LOCAL,
      label: 'Check-in',
      searchAs: 'selected-checkin-status',
      options: [{ value: 'not-checked-in', label: 'Not checked in' }],
    }),
    assignedStatus: filters.choice({
      ...LOCAL,
      label: 'Driver',
      options: [{ value: 'not-assigned', label: 'Unassigned' }],
    }),
    selectedCheckinTimeStatus: filters.choice({
      ...LOCAL,
      label: 'Arrival',
      searchAs: 'selected-checkin-time-status',
      options: [
        { value: 'on-time', label: 'On time' },
        { value: 'late', label: 'Late' },
      ],
    }),
  }),
) {
  matches(shift: RundownShift): boolean {
    const { checkInStatus, assignedStatus, selectedCheckinTimeStatus: arrival } = this;
    const isIn = Boolean(shift.readyToWork);

    return (
      (checkInStatus !== 'not-checked-in' || !isIn) &&
      (assignedStatus !== 'not-assigned' || !shift.acceptedDriverId) &&
      (arrival === 'all' || !arrival || (isIn && shift.isCheckInOnTime === (arrival === 'on-time')))
    );
  }
}

const endOf = ({ startAt, endAt }: RundownShift) =>
  endAt ?? (startAt && addHours(startAt, USUAL_SHIFT_HOURS));

/** The shifts of one day, so that dispatch can call the drivers who are missing. */
export class RundownRoute extends Route {
  override screen = this.screenState(RundownScreen);
  override behaviours = [hideSidebar()];

  override modelTask = modelTask(this, () =>
    this.queryShifts({ 'start-date-min': this.day, 'start-date-max': this.day }),
  );

  /** If the day is today, last night's shifts that are not over yet. They load apart, because today's must show even if this fails. */
  readonly lastNight = computedTask(
    this,
    () => this.screen.startDate,
    function* (): Flow<RundownShift[]> {
      const now = this.use(Clock).now();
      const midnight = startOfDay(this.day, this.zone);
      const days = this.day === this.use(DateTimeFormatter).today(this.zone) && mayStillGoOn(midnight, now);
      const shifts = days ? yield* this.queryShifts(days) : [];

      return shifts.filter((shift) => isBefore(now, endOf(shift)));
    },
  );

  /** The shifts of the day and of last night that were not cancelled. */
  get shifts(): RundownShift[] {
    const shifts = uniq([...(this.lastNight.current.value ?? []), ...(this.modelTask.value ?? [])]);

    return shifts.filter(({ cancelledAt }) => !cancelledAt);
  }

  private get zone() {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get day(): Day {
    return this.use(DateTimeFormatter).dayOrToday(this.screen.startDate, this.zone);
  }

  private queryShifts(days: Record<string, string>) {
    return this.use(QueryAll).perform('checkin-rundown.job-schedule-shift', {
      filter: { ...this.owner, ...days },
      sort: 'start-at',
      include: [
        'broker',
        'customer',
        'accepted-trucker',
        'accepted-driver',
        'ready-to-work.created-by',
        `${WORKING_SHIFT}.expected-time-of-arrivals`,
        `${WORKING_SHIFT}.trucker-shift-set`,
        'job.job-production-plan',
      ],
      fields: { jobs: 'job-production-plan', 'job-production-plans': 'status,is-on-hold' },
    });
  }

  protected get owner(): Record<string, string> {
    const { kind, id } = daysOwnerOf(this);

    return { [OWNER_FILTERS[kind]]: id };
  }
}

/** Every organization's shifts, beside the sidebar. */
export class AdminRundownRoute extends RundownRoute {
  override behaviours = [];

  protected override get owner(): Record<string, string> {
    return {};
  }
}
