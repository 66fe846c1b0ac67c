import { Route } from '@core/router/route';
import { queryParam } from '@core/router/screen';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { pagedModelTask } from '@data/paging/paged-model-task';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import { companyOf } from '@features/management/companies/company';
import { addDays, endOfDay, isValidIsoDate, startOfDay } from '@lib/dates/day';
import { dayBounds, type DayRange } from '@lib/dates/day-ranges';
import { readersZone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { UserRoute } from '@session/perspectives/user-route';
import { filteredScreen } from '@ui/filters/filtered-screen';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import { reportScreen } from '@ui/reports/report-screen';
import { ATTENDED_INCLUDES, attendedMeetings } from '../lists/attended-meetings';

type Meeting = RecordOf<'meeting'>;

class MeetingsScreen extends reportScreen({
  default: (today) => ({ startOn: today, endOn: addDays(today, 6) }),
  presets: (today) => [
    { label: 'Today', startOn: today, endOn: today },
    { label: 'Next 7 Days', startOn: today, endOn: addDays(today, 6) },
    { label: 'Last 7 Days', startOn: addDays(today, -6), endOn: today },
    { label: 'Last 31 Days', startOn: addDays(today, -30), endOn: today },
  ],
  offersSingleDay: true,
}) {
  @queryParam({ as: 'isCompact', replace: true }) accessor isCompact = false;
}

export class MeetingsRoute extends Route {
  override screen = this.screenState(MeetingsScreen);

  override modelTask = modelTask(this, function* (): Flow<readonly Meeting[]> {
    const { period } = this.screen;

    const meetings = yield* this.use(QueryAll).perform('meeting', {
      filter: {
        organization: referenceTo(companyOf(this)),
        ...dayBounds('start-at', period, readersZone(this.use(Clock))),
      },
      include: 'organization,organizer',
      sort: '-startAt',
    });
    // Puts the meeting that is closest to today first.
    return period.endOn > this.use(NavHierarchy).today ? meetings.toReversed() : meetings;
  });
}

class UserMeetingsScreen extends filteredScreen(
  namedAsWritten({
    startOn: filters.dayRange({ label: 'Dates', end: 'endOn' }),
    endOn: filters.day(),
    isFilteringByMeetingOrganizer: filters.choice({
      label: 'Role',
      options: [{ value: 'true', label: 'Organizer' }],
      allValue: 'false',
    }),
  }),
) {
  get isOrganizerOnly(): boolean {
    return this.isFilteringByMeetingOrganizer === 'true';
  }

  /** The chosen days. If only one is chosen, this is a single day. */
  get days(): DayRange | undefined {
    const [startOn, endOn = startOn] = [this.startOn, this.endOn].filter(isValidIsoDate);

    return startOn && endOn ? { startOn, endOn } : undefined;
  }
}

export class UserMeetingsRoute extends Route {
  override screen = this.screenState(UserMeetingsScreen);

  override modelTask = pagedModelTask(this, 'meeting', () => {
    const { id } = this.enclosing(UserRoute);
    const { days, isOrganizerOnly } = this.screen;

    return {
      filter: {
        attendee: id,
        ...(days && dayBounds('start-at', days, readersZone(this.use(Clock)))),
        ...(isOrganizerOnly && { organizer: id }),
      },
      include: ATTENDED_INCLUDES,
      sort: '-startAt',
      page: { limit: 15 },
    };
  });

  get meetings(): Meeting[] {
    const { id } = this.enclosing(UserRoute);
    const listed = attendedMeetings(this.use(Store), id).filter(
      (meeting) =>
        this.isOnChosenDays(meeting) && (!this.screen.isOrganizerOnly || meeting.organizerId === id),
    );

    return sortByDescending(listed, ({ startAt }) => startAt?.getTime() ?? 0);
  }

  /**
   * Returns true if the meeting is on the chosen days. A single day is one in the meeting's time zone, a range in the reader's.
   */
  private isOnChosenDays({ startAt, startOn }: Meeting): boolean {
    const { days, endOn } = this.screen;
    if (!days) return true;
    if (!endOn) return startOn === days.startOn;

    const zone = readersZone(this.use(Clock));
    return !!startAt && startAt >= startOfDay(days.startOn, zone) && startAt <= endOfDay(days.endOn, zone);
  }
}
