/*
 * Defines small record classes for one report, each limited to the fields listed. They form a
 * chain from a plan to its meeting, and from there to the organizer and the attendees.
 */
import { belongsTo, hasMany } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

const FOLDER = 'safety-meeting-report';

export class MeetingPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  ['jobName', 'jobNumber', 'startOn'],
  {
    safetyMeeting: belongsTo('meeting', { sync: true }),
  },
) {}

export class PlanMeeting extends lightCopy(FOLDER, 'meeting', ['subject', 'startAt', 'timeZoneId'], {
  organizer: belongsTo('user', { sync: true }),
  meetingAttendees: hasMany('meeting-attendee', { sync: true }),
}) {}

export class MeetingGuest extends lightCopy(FOLDER, 'meeting-attendee', ['userName', 'isPresent', 'user']) {}

export class MeetingUser extends lightCopy(FOLDER, 'user', ['name']) {}
