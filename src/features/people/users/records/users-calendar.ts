import { dateTime, string } from '@core/store/fields';
import { lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'users-calendar';

export class CalendarUser extends lightCopy(FOLDER, 'user', ['name']) {}

export class CalendarOrganization extends lightCopy(FOLDER, 'organization', [], {}, { abstract: true }) {}

export class CalendarBroker extends lightCopy(FOLDER, 'broker', [], {}, { extends: CalendarOrganization }) {}

export class CalendarCustomer extends lightCopy(
  FOLDER,
  'customer',
  ['companyName'],
  {},
  { extends: CalendarOrganization },
) {}

export class CalendarPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  [
    'jobName',
    'jobNumber',
    'status',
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

export class CalendarLaborer extends lightCopy(FOLDER, 'laborer', ['nickname', 'user']) {}

export class CalendarSubscription extends lightCopy(FOLDER, 'job-production-plan-subscription', ['user']) {}

export class CalendarTimeCardApprover extends lightCopy(FOLDER, 'job-production-plan-time-card-approver', [
  'user',
]) {}

export class CalendarJob extends lightCopy(FOLDER, 'job', ['customer']) {}

export class CalendarPlannedShift extends lightCopy(FOLDER, 'job-schedule-shift', ['startAt', 'job']) {}

export class CalendarShift extends lightCopy(
  FOLDER,
  'tender-job-schedule-shift',
  ['cancelledAt', 'jobScheduleShift', 'sellerOperationsContact'],
  { startAt: dateTime, timeZoneId: string<Zone>() },
) {}

export class CalendarMeeting extends lightCopy(FOLDER, 'meeting', [
  'subject',
  'description',
  'startAt',
  'endAt',
  'timeZoneId',
  'meetingAttendees',
]) {
  /** The meeting's day where it takes place, whatever the viewer's zone. */
  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }
}

export class CalendarAttendee extends lightCopy(FOLDER, 'meeting-attendee', ['meeting', 'user']) {}

export class CalendarActionItem extends lightCopy(FOLDER, 'action-item', [
  'title',
  'description',
  'dueOn',
  'completedOn',
  'deletedAt',
  'actionItemTeamMembers',
]) {}

export class CalendarTeamMember extends lightCopy(FOLDER, 'action-item-team-member', [
  'isResponsiblePerson',
  'user',
]) {}
