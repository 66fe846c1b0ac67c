import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { all } from '@core/tasks/waits';
import { orIfRefused } from '@data/loading/or-if-refused';
import type { QueryAll } from '@data/loading/query-all';
import { addDays, endOfDay, startOfDay } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import type { CalendarPlan } from '../records/users-calendar';
import { meetingEntry, shiftEntry, type CalendarEntry, actionItemEntry, planEntry } from './calendar-entries';

const PLAN_INCLUDE = [
  'planner',
  'project-manager',
  'customer',
  'broker',
  'assigned-laborers.user',
  'job-production-plan-subscriptions.user',
  'job-production-plan-time-card-approvers.user',
].join(',');

interface Options {
  /** If true, shifts and action items are left out. Use this for people who do not drive. */
  isForPlansAndMeetings?: boolean;
}

/** Loads a person's entries in a range of days, sorted by day and hour. */
export function* loadCalendar(
  queryAll: QueryAll,
  userId: string,
  { startOn, endOn }: DayRange,
  { isForPlansAndMeetings }: Options = {},
): Flow<CalendarEntry[]> {
  // Asks for one more day at each end, because each entry belongs to a day in its own zone.
  const earliest = startOfDay(addDays(startOn, -1), 'utc').toISOString();
  const latest = endOfDay(addDays(endOn, 1), 'utc').toISOString();

  const { shifts, plans, meetings, actionItems } = yield* all({
    shifts: isForPlansAndMeetings
      ? []
      : queryAll.perform('users-calendar.tender-job-schedule-shift', {
          filter: {
            'seller-operations-contact': userId,
            'shift-starts-after': earliest,
            'shift-starts-before': latest,
          },
          include: 'job-schedule-shift.job.customer,job-schedule-shift.job.job-production-plan',
        }),
    plans: queryAll.perform('users-calendar.job-production-plan', {
      filter: { user_has_stake: userId, 'start-on-min': startOn, 'start-on-max': endOn },
      include: PLAN_INCLUDE,
    }),
    meetings: queryAll.perform('users-calendar.meeting', {
      filter: { attendee: userId, 'start-at-min': earliest, 'start-at-max': latest },
    }),
    actionItems: isForPlansAndMeetings
      ? []
      : queryAll.perform('users-calendar.action-item', {
          filter: { 'team-member': userId, 'due-on-max': endOn },
          include: 'action-item-team-members.user',
        }),
  });

  const places = yield* loadCrewPlaces(queryAll, userId, plans, { startOn, endOn });
  // The entry stands on the plan's day. So a crew's start after midnight would seem to be a day early.
  const crewStartOf = (plan: CalendarPlan) =>
    places.find((place) => place.jobProductionPlanId === plan.id && place.startOnEffective === plan.startOn)
      ?.startAtEffective;

  const entries = [
    ...shifts.map((shift) => shiftEntry(shift, userId)),
    // Leaves out plans in which the user has no part. The server also returns those of a customer that the user manages.
    ...plans.map((plan) => planEntry(plan, userId, crewStartOf(plan))).filter(({ detail }) => detail),
    ...meetings.map((meeting) => meetingEntry(meeting, userId)),
    ...actionItems.filter(({ deletedAt }) => !deletedAt).map((item) => actionItemEntry(item, userId)),
  ];

  return sortBy(
    entries.filter(({ day }) => day && day >= startOn && day <= endOn),
    'day',
    'startAt',
  );
}

/** Loads the person's places on the crews of these plans, the earliest first. */
function* loadCrewPlaces(
  queryAll: QueryAll,
  userId: string,
  plans: readonly CalendarPlan[],
  { startOn, endOn }: DayRange,
): Flow<RecordOf<'labor-requirement'>[]> {
  const laborers = plans.flatMap((plan) => plan.assignedLaborers).filter((each) => each.userId === userId);
  if (laborers.length === 0) return [];

  const load = queryAll.perform('labor-requirement', {
    filter: {
      resource: `Laborer|${uniq(laborers.map(({ id }) => id)).join('+')}`,
      'start-on-effective-min': startOn,
      'start-on-effective-max': endOn,
    },
    include: 'job-production-plan',
  });
  return sortBy(yield* orIfRefused(load, []), 'startAtEffective');
}
