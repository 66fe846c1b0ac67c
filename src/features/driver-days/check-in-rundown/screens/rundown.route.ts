import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { daysOwnerOf } from '@features/driver-days/day-list/day-access';
import { isBefore } from '@lib/dates/compare-dates';
import { startOfDay } from '@lib/dates/day';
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
    startDate: filters.day({ label: 'Date', startsAtToday: true, isStanding: true, sentAs: false }),
    checkInStatus: filters.choice({
      ...LOCAL,
      label: 'Check-in',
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

/**
 * The shifts of one day, so that dispatch can call the drivers who are missing. If the day is today, last night's shifts come
 * first until they are over.
 */
export class RundownRoute extends Route {
  override screen = this.screenState(RundownScreen);
  override behaviours = [hideSidebar()];

  override modelTask = modelTask(this, function* (): Flow<RundownShift[]> {
    const { startDate } = this.screen;
    const formatter = this.use(DateTimeFormatter);
    const zone = this.use(NavHierarchy).branchTimeZoneId;
    const day = formatter.dayOrToday(startDate, zone);
    const now = this.use(Clock).now();
    const lastNight = day === formatter.today(zone) && mayStillGoOn(startOfDay(day, zone), now);

    const [ofDay, nightShifts] = yield* all([
      this.queryShifts({ 'start-date-min': day, 'start-date-max': day }),
      lastNight ? spawn(this, () => orIfFailed(this.queryShifts(lastNight), [])) : [],
    ]);
    const shifts = uniq([...nightShifts.filter((shift) => isBefore(now, endOf(shift))), ...ofDay]);

    return shifts.filter(({ cancelledAt }) => !cancelledAt);
  });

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
      ],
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
