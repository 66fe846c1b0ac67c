import { dateTime, string } from '@core/store/fields';
import { view } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { DEFAULT_TIME_ZONE_ID } from '@lib/dates/instant';

const FOLDER = 'users-calendar';

export class CalendarUser extends view(FOLDER, 'user', ['name']) {}

export class CalendarOrganization extends view(FOLDER, 'organization', [], {}, { abstract: true }) {}

export class CalendarBroker extends view(FOLDER, 'broker', [], {}, { extends: CalendarOrganization }) {}

export class CalendarCustomer extends view(
  FOLDER,
  'customer',
  ['companyName'],
  {},
  { extends: CalendarOrganization },
) {}

export class CalendarPlan extends view(
  FOLDER,
  'job-production-plan',
  [
    'jobName',
    'jobNumber',
    'timeZoneId',
    'startAt',
    'startOn',
    'planner',
    'projectManager',
    'customer',
    'broker',
    'assignedLaborers',
    'jobProductionPlanSubscriptions',
    'jobProductionPlanTimeCardApprovers',
  ],
  { endAt: dateTime },
) {}

export class CalendarLaborer extends view(FOLDER, 'laborer', ['nickname', 'user']) {}

export class CalendarSubscription extends view(FOLDER, 'job-production-plan-subscription', ['user']) {}

export class CalendarTimeCardApprover extends view(FOLDER, 'job-production-plan-time-card-approver', [
  'user',
]) {}

export class CalendarJob extends view(FOLDER, 'job', ['customer']) {}

export class CalendarPlannedShift extends view(FOLDER, 'job-schedule-shift', ['startAt', 'job']) {}

export class CalendarShift extends view(
  FOLDER,
  'tender-job-schedule-shift',
  ['cancelledAt', 'jobScheduleShift', 'sellerOperationsContact'],
  { startAt: dateTime, timeZoneId: string },
) {}

export class CalendarMeeting extends view(FOLDER, 'meeting', [
  'subject',
  'description',
  'startAt',
  'endAt',
  'timeZoneId',
  'meetingAttendees',
]) {
  /** Its day where it takes place, whatever the viewer's zone. */
  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, this.timeZoneId ?? DEFAULT_TIME_ZONE_ID) : undefined;
  }
}

export class CalendarAttendee extends view(FOLDER, 'meeting-attendee', ['meeting', 'user']) {}

export class CalendarActionItem extends view(FOLDER, 'action-item', [
  'title',
  'description',
  'dueOn',
  'completedOn',
  'actionItemTeamMembers',
]) {}

export class CalendarTeamMember extends view(FOLDER, 'action-item-team-member', [
  'isResponsiblePerson',
  'user',
]) {}
