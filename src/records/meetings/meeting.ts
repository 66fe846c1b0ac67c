import { belongsTo, boolean, dateTime, hasMany, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { dayOf } from '@lib/dates/day';
import { PLATFORM_ZONE, type Zone } from '@lib/dates/zone';
import { sortBy } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { isPresent, type Maybe } from '@lib/values/presence';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import type { TeamMemberOption } from '../organizations/organization';

type Attendee = RecordOf<'meeting-attendee'>;

export class Meeting extends record(
  'meeting',
  {
    subject: string,
    description: string,
    startAt: dateTime,
    endAt: dateTime,
    timeZoneId: string<Zone>(),
    /** The zone that somebody has chosen for the meeting. */
    explicitTimeZoneId: string<Zone>(),
    transcript: string,
    summary: string,
    currentUserCanUpdate: boolean({ readOnly: true }),
    updatedAt: dateTime({ readOnly: true }),

    organization: belongsTo('organization', { polymorphic: true, inverse: 'meetings' }),
    organizer: belongsTo('user', { inverse: 'meetingsAsOrganizer' }),
    safetyMeetingJobProductionPlans: hasMany('job-production-plan', { inverse: 'safetyMeeting' }),
    actionItems: hasMany('action-item', { inverse: 'meeting' }),
    meetingAttendees: hasMany('meeting-attendee', { inverse: 'meeting' }),
  },
  {
    is: ['action-item-source', 'attachable', 'commentable'],
  },
) {
  get isCurrentUserOrganizer(): boolean {
    return isPresent(this.organizerId) && this.organizerId === this.use(SessionUser).userId;
  }

  get startOn(): string | undefined {
    return this.startAt ? dayOf(this.startAt, this.goodEnoughTimeZoneId) : undefined;
  }

  get goodEnoughTimeZoneId(): Zone {
    return this.use(NavHierarchy).timeZoneIdFor(this.timeZoneId);
  }

  /** The time zones to choose from: those of the open organizations, and the platform's. */
  get relevantTimeZones(): Zone[] {
    const { branch, customer, trucker } = this.use(NavHierarchy);
    const zones = [branch, customer, trucker].map((organization) => organization?.defaultTimeZoneId);

    return uniq([...zones.filter(isPresent), PLATFORM_ZONE]);
  }

  get isSafetyMeeting(): boolean {
    return this.sortedSafetyMeetingJobProductionPlans.length > 0;
  }

  get sortedSafetyMeetingJobProductionPlans(): RecordOf<'job-production-plan'>[] {
    const plans = this.getValue('safetyMeetingJobProductionPlans') as Maybe<
      RecordOf<'job-production-plan'>[]
    >;
    return sortBy(plans, 'startOn', 'startTime');
  }

  get remoteAttendees(): Attendee[] {
    return this.loadedAttendees.filter(({ isRemoteAttendee }) => isRemoteAttendee);
  }

  get nonPresentAttendees(): Attendee[] {
    return this.loadedAttendees.filter((attendee) => !attendee.isPresent);
  }

  get attendeeUserIds(): string[] {
    return [...this.attendeesByUserId.keys()];
  }

  get attendeesByUserId(): Map<string, Attendee> {
    return new Map(
      this.loadedAttendees.flatMap((attendee) => (attendee.userId ? [[attendee.userId, attendee]] : [])),
    );
  }

  /** The people of the organization. Empty until the organization is loaded with its team members. */
  get attendeeOptions(): readonly TeamMemberOption[] {
    const organization = this.getValue('organization') as Maybe<RecordOf<'organization'>>;
    return organization?.teamMemberOptions ?? [];
  }

  /** The people of the organization who do not attend yet. The server may send their ids as numbers. */
  get availableAttendees(): { id: string; name: string; isAdmin: boolean }[] {
    const attending = this.attendeesByUserId;

    return this.attendeeOptions
      .map(([id, name, role]) => ({ id: String(id), name, isAdmin: role === 'admin' }))
      .filter(({ id }) => !attending.has(id));
  }

  private get loadedAttendees(): Attendee[] {
    return (this.getValue('meetingAttendees') ?? []) as Attendee[];
  }
}
