import type { LinkTarget } from '@core/router/link-target';
import { type Day, dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { setbackOf } from '@records/plans/status/setback-of';
import { zoneOf } from '@records/zones/zone-of';
import type { IconName } from '@ui/icons/icon-registry';
import type { Tone } from '@ui/theme/tone';
import { outsidePlanLink } from '../outside-plan-link';
import type {
  CalendarActionItem,
  CalendarMeeting,
  CalendarPlan,
  CalendarShift,
} from '../records/users-calendar';

/** An entry of a person's calendar, such as a plan, a meeting or an action item. */
export interface CalendarEntry {
  key: string;
  day: Maybe<Day>;
  icon: IconName;
  tone: Tone;
  title: string;
  /** The person's part in the entry, such as "Driver". */
  detail: string;
  startAt?: Maybe<Date>;
  timeZoneId?: Zone;
  link?: LinkTarget;
}

export function shiftEntry(shift: CalendarShift, userId: string): CalendarEntry {
  const { clientId, startAt, cancelledAt, jobScheduleShift } = shift;
  const { jobProductionPlan: plan, customer } = jobScheduleShift?.job ?? {};
  const day = startAt && dayOf(startAt, zoneOf(shift));
  const setback = setbackOf(plan);

  return {
    key: clientId,
    day,
    icon: 'job-schedule-shift',
    tone: cancelledAt || setback ? 'red' : 'green',
    title: joinPresent([formatJobName(plan), customer?.companyName], ' · ') || 'Shift',
    detail: cancelledAt ? 'Cancelled shift' : joinPresent([setback, 'Driver'], ', '),
    startAt,
    timeZoneId: zoneOf(shift),
    // The list of a user's shifts leaves out cancelled ones.
    link: cancelledAt
      ? undefined
      : { to: 'browse.users.show.shifts', params: { user_id: userId }, query: { startDate: day } },
  };
}

/** `crewStartAt` is when the person has to be there with the crew. That may be an hour before the plan's first truck. */
export function planEntry(plan: CalendarPlan, userId: string, crewStartAt?: Maybe<Date>): CalendarEntry {
  const isAmong = (parts: readonly { userId: string | null }[]) =>
    parts.some((part) => part.userId === userId);
  const roles = [
    plan.plannerId === userId && 'Planner',
    plan.projectManagerId === userId && 'Project manager',
    isAmong(plan.assignedLaborers) && 'Crew',
    isAmong(plan.jobProductionPlanSubscriptions) && 'Follower',
    isAmong(plan.jobProductionPlanTimeCardApprovers) && 'Time card approver',
  ].filter(Boolean);
  const setback = setbackOf(plan);

  return {
    key: plan.clientId,
    day: plan.startOn,
    icon: 'job-production-plan',
    tone: setback ? 'red' : 'blue',
    title: formatJobName(plan),
    detail: roles.length > 0 ? joinPresent([setback, ...roles], ', ') : '',
    startAt: crewStartAt ?? plan.startAt ?? plan.jobSiteStartAt,
    timeZoneId: zoneOf(plan),
    link: outsidePlanLink(plan),
  };
}

export function meetingEntry(meeting: CalendarMeeting, userId: string): CalendarEntry {
  const { clientId, startOn, subject, startAt } = meeting;

  return {
    key: clientId,
    day: startOn,
    icon: 'meeting',
    tone: 'purple',
    title: subject ?? 'Meeting',
    detail: 'Meeting',
    startAt,
    timeZoneId: zoneOf(meeting),
    link: { to: 'browse.users.show.meetings', params: { user_id: userId }, query: { startOn } },
  };
}

export function actionItemEntry(item: CalendarActionItem, userId: string): CalendarEntry {
  const isResponsible = item.actionItemTeamMembers.some(
    (member) => member.userId === userId && member.isResponsiblePerson,
  );

  return {
    key: item.clientId,
    day: item.dueOn,
    icon: 'action-item',
    tone: item.completedOn ? 'grey' : 'orange',
    title: item.title ?? 'Action item',
    detail: `${item.completedOn ? 'Completed' : 'Due'}${isResponsible ? ', responsible' : ''}`,
    // Searches for the title, because the page's first tab has only open items that were changed this week.
    link: { to: 'browse.users.show.action-items', params: { user_id: userId }, query: { q: item.title } },
  };
}
