import { dateTime, string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import type { Zone } from '@lib/dates/zone';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'users-calendar';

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
    'isOnHold',
    'timeZoneId',
    'startAt',
    'jobSiteStartAt',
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
  /** The meeting's day where it takes place, even if the reader is in another time zone. */
  get startOn(): Day | undefined {
    return this.startAt ? dayOf(this.startAt, zoneOf(this)) : undefined;
  }
}

export class CalendarActionItem extends lightCopy(FOLDER, 'action-item', [
  'title',
  'description',
  'dueOn',
  'completedOn',
  'deletedAt',
  'actionItemTeamMembers',
]) {}

export const PlainCopies = lightCopies(FOLDER, {
  user: ['name'],
  laborer: ['nickname', 'user'],
  'job-production-plan-subscription': ['user'],
  'job-production-plan-time-card-approver': ['user'],
  job: ['customer', 'jobProductionPlan'],
  'job-schedule-shift': ['startAt', 'job'],
  'meeting-attendee': ['meeting', 'user'],
  'action-item-team-member': ['isResponsiblePerson', 'user'],
});
